// The named texts themselves, and the filler that puts them, fields and colours into a template.
#include "text/fill.h"

#include "state/account.h"
#include "state/prices.h"
#include "state/records.h"
#include "state/region.h"

#include <algorithm>

namespace TxtF {

#define C(field, tag) std::string field;
#define S(field) std::string field;
#define A(field, size) Texts<size> field;
#include "text/names.inc"

static constexpr Named colors[] = {
#define C(field, tag) {tag, &field, 1},
#include "text/names.inc"
};
static constexpr Named named[] = {
#define S(field) {#field, &field, 1},
#define A(field, size) {#field, field.v, size},
#include "text/names.inc"
};

std::span<const Named> namedTexts() { return named; }

// What templates may read of the game's state.
static constexpr struct {
    std::string_view name;
    const int* value;
} numbers[] = {
    {"PubF.gRanchAddBornSpaceGold", &PubF::gRanchAddBornSpaceGold},
    {"PubF.gURG_MaxHorse", &PubF::gURG_MaxHorse},
    {"PubF.gIOSFuncDisable", &PubF::gIOSFuncDisable},
};

namespace {

template <class Rows>
const auto* findRow(const Rows& rows, std::string_view name) {
    const auto row = std::ranges::find(rows, name, [](const auto& r) { return r.name; });
    return row == std::end(rows) ? nullptr : &*row;
}

bool isDigit(char c) { return c >= '0' && c <= '9'; }

struct Filler {
    std::string_view text;
    std::span<const Field> fields;
    std::size_t at = 0;
    std::string out = {};

    std::string_view upTo(char end) {
        const std::size_t stop = std::min(text.find(end, at), text.size());
        const std::string_view part = text.substr(at, stop - at);
        at = std::min(stop + 1, text.size());
        return part;
    }

    std::string_view field(std::string_view number) const {
        const std::int64_t index = PubF::toInt64(number);
        return index >= 1 && index <= std::ssize(fields) ? std::string_view(fields[index - 1].text) : "";
    }

    std::string value(std::string_view name) const {
        if (name.empty()) return "";
        if (isDigit(name[0])) return std::string(field(name));
        if (const auto* color = findRow(colors, name)) return *color->texts;
        if (const auto* number = findRow(numbers, name)) return std::to_string(*number->value);
        // "Map_Region[2]", "User_Item[#1]", or a name alone, which is element 0.
        const std::size_t bracket = std::min(name.find('['), name.size());
        std::string_view index = name.substr(std::min(bracket + 1, name.size()));
        index = index.substr(0, index.find(']'));
        if (index.starts_with('#')) index = field(index.substr(1));
        const std::int64_t element = PubF::toInt64(index);
        const auto* texts = findRow(named, name.substr(0, bracket));
        return texts && element >= 0 && element < texts->size ? texts->texts[element] : "";
    }

    // "4": field 4 isn't empty. "1>0", "5=2", "PubF.gX!=1": compares a number.
    bool holds(std::string_view condition) const {
        const std::size_t sign = condition.find_first_of("!=>");
        const std::string left = value(condition.substr(0, sign));
        if (sign == std::string_view::npos) return !left.empty();
        const double number = PubF::Val(left);
        const std::size_t right = std::min(condition.find_first_not_of("!=>", sign), condition.size());
        const double limit = PubF::Val(condition.substr(right));
        switch (condition[sign]) {
            case '!': return number != limit;
            case '=': return number == limit;
            default: return number > limit;
        }
    }

    // Fills up to the end of the text, or of one alternative of a choice. What isn't chosen is passed without writing.
    void run(bool write, bool inChoice) {
        while (at < text.size() && !(inChoice && (text[at] == '|' || text[at] == '}'))) {
            const char c = text[at++];
            if (c != '{') {
                if (write) out += c;
            } else if (at < text.size() && text[at] == '?') {
                ++at;
                const bool first = holds(upTo(':'));
                run(write && first, true);
                if (at < text.size() && text[at] == '|') {
                    ++at;
                    run(write && !first, true);
                }
                ++at;
            } else {
                const std::string_view name = upTo('}');
                if (write) out += value(name);
            }
        }
    }
};

}  // namespace

std::string fill(std::string_view text, std::span<const Field> fields) {
    Filler filler{text, fields};
    filler.run(true, false);
    return std::move(filler.out);
}

}  // namespace TxtF
