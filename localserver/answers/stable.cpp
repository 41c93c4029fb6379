// The stable: its Lumars and their names.
#include "answers/blocks.h"
#include "world/characters.h"

#include <algorithm>

namespace server {
namespace {

Record roster(Context& context, const Request& request, Account& account) {
    const Page page = pageOf(request, account.stable.size(), 10);
    Record reply = success().add(int(account.stable.size())).count(page.rows()).add(page.next);
    for (std::size_t i = page.first; i < page.last; ++i) addLumar(reply, account.stable[i], context.now);
    return reply;
}

Record rename(Context&, const Request& request, Account& account) {
    Lumar* lumar = account.lumar(request.number("Lumar"));
    const std::string name = request.text("name");
    if (!lumar) return unknownLumar();
    if (name.empty()) return refusal(2);
    if (lumar->renamed) return refusal(1).add(2);
    if (const int reason = refusedName(name, request.language)) {
        return Record().add("NH" + std::to_string(reason));
    }
    lumar->name = name;
    lumar->renamed = 2;
    return success().add(lumar->renamed, 0, count(account, Task::Renaming));   // no tutorial
}

// For a video or a coin.
Record raiseSkill(Context& context, const Request& request, Account& account) {
    Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return unknownLumar();
    int& skill = lumar->skill[std::size_t(request.number("skill") - 1)];
    if (skill >= mostAptitude) return refusal(1);
    if (request.number("video") == 1) {
        if (takeAdvert(context, account, 5)) return refusal(1);
    } else if (!context.world.book(account, Coin, -1, "skill")) {
        return tooLittle(account, Coin);
    }
    skill = std::min(skill + 10, mostAptitude);
    return success().add(account.balance[Coin], skill).zeros(3);   // no mission
}

Record comment(Context&, const Request&, Account&) { return success(); }   // for the game's makers

}  // namespace

const Family stableAnswers = {
    {"H01", Port::Game, roster, "vldupkfR", {pageStart, pageSize}},
    {"H06", Port::Other, comment, "vldR", {lumarId, written("comment", 800)}},
    {"H08", Port::Other, rename, "fvldupknR", {lumarId, written("name", 80)}},
    {"H09", Port::Other, raiseSkill, "fvldupknR", {lumarId, parameter("video", 0, 1), parameter("skill", 1, 8)}},
};

}  // namespace server
