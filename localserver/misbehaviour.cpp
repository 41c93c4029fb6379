// Reads and hands out misbehaviours.
#include "misbehaviour.h"

#include "answers.h"

#include <algorithm>
#include <iterator>
#include <sstream>

namespace server {
namespace {

// Lines of text become entries that add() appends to one list, and take() hands out copies of
// those that stand for a code, using them up as it goes. A line is checked to its end before it is
// stored, so a refused one leaves the list as it was.
bool isNumber(const std::string& word) { return word.find_first_not_of("0123456789") == word.npos; }

}  // namespace

bool Misbehaviours::add(std::string_view line) {
    constexpr std::string_view withValue[] = {"refuse", "status", "delay", "field"};
    constexpr std::string_view alone[] = {"close", "silent", "drop", "pieces", "plain", "wrong-key", "old-deadline",
                                          "wrong-code", "damaged", "cut", "billion", "long", "empty", "numbered"};
    std::istringstream in{std::string(line)};
    const std::vector<std::string> words{std::istream_iterator<std::string>(in), {}};
    if (words.size() < 2 || (words[0] != "all" && !findTransaction(words[0]))) return false;
    Misbehaviour added{words[0], words[1], {}};
    std::size_t next = 2;
    // "field" takes two words where the others here take one: "all field 2 abc times 3" first
    // reads 2 as the field, then "abc" as the value, and leaves next at "times".
    if (std::ranges::find(withValue, added.kind) != std::end(withValue)) {
        if (words.size() < 3) return false;
        added.value = words[next++];
        if ((added.kind == "delay" || added.kind == "field") && !isNumber(added.value)) return false;
        if (added.kind == "field") {
            if (words.size() < 4) return false;
            added.field = std::size_t(std::atoi(added.value.c_str()));
            added.value = words[next++];
        }
    } else if (std::ranges::find(alone, added.kind) == std::end(alone)) {
        return false;
    }
    if (next + 2 == words.size() && words[next] == "times" && isNumber(words[next + 1])) {
        added.times = std::atoi(words[next + 1].c_str());
        next += 2;
    }
    // A word left over spoils the line, as in "all close 5".
    if (next != words.size()) return false;
    all.push_back(added);
    return true;
}

std::vector<Misbehaviour> Misbehaviours::take(std::string_view code) {
    std::vector<Misbehaviour> taken;
    for (Misbehaviour& each : all) {
        // Used-up entries stay in the list with 0 and are passed over here; -1 isn't counted down,
        // so it lasts.
        if ((each.code != code && each.code != "all") || each.times == 0) continue;
        // Copied before the count goes down: "times 1" is handed out with 1 and stays behind with
        // 0.
        taken.push_back(each);
        if (each.times > 0) --each.times;
    }
    return taken;
}

}  // namespace server
