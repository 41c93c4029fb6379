// Mail, gifts and chat.
#include "answers/blocks.h"
#include "world/owners.h"

#include <algorithm>

namespace server {
namespace {

constexpr std::size_t lettersPerPage = 20;
constexpr int fullBox = 200;                  // letters of players that wait to be read
constexpr std::time_t longAgo = 15 * day;

// Instead of a text that is no longer kept, by language, 1 to 5.
constexpr const char* goneTexts[] = {"", "這封信的內容已經沒有保存了。", "The text of this letter hasn't been kept.",
                                     "这封信的内容已经没有保存了。", "この手紙の本文は、もう残っていません。",
                                     "El texto de esta carta ya no se conserva."};

Record letters(Context& context, const Request& request, Account& account) {
    // What the phone has counts, not what was sent once: it may be another phone.
    auto& fetched = account.post.fetched;
    fetched = {0, request.number("last system mail"), request.number("last personal mail"),
               request.number("last syndicate mail")};
    std::vector<const Letter*> page;
    bool more = false;
    for (const Letter& letter : account.letters) {           // the lowest ids first
        std::int64_t& last = fetched[std::size_t(letter.kind)];
        if (letter.id <= last) continue;
        if (letter.read && letter.date < context.now - longAgo) {      // another phone doesn't begin with a year of them
            last = letter.id;
            continue;
        }
        more = page.size() == lettersPerPage;
        if (more) break;
        page.push_back(&letter);
        last = letter.id;
    }
    Record reply = success().add(more ? 1 : 0);
    for (int kind = 1; kind <= 3; ++kind) reply.add(newLetters(account, kind));
    reply.count(std::int64_t(page.size()));
    for (const Letter* letter : page) {
        reply.add(letter->id, letter->date - context.now, account.region, letter->kind);
        if (letter->kind == Letter::System) reply.add(letter->title);
        else reply.text(letter->title);
        reply.add(1, letter->sender).text(letter->senderName);   // 1: the body is here
    }
    return reply;
}

Record letterBody(Context& context, const Request& request, Account&) {
    for (auto& [id, account] : context.world.everybody()) {
        const auto letter = std::ranges::find(account.letters, request.number("letter"), &Letter::id);
        if (letter == account.letters.end()) continue;
        letter->read = true;
        if (letter->kind == Letter::System) return success().add(letter->body);
        return success().text(letter->body + "\n\n" + letter->senderName);
    }
    return success().text(goneTexts[request.language]);
}

Record sendLetter(Context& context, const Request& request, Account& account) {
    const std::int64_t to = request.number("receiver");
    Account* receiver = context.world.find(to);
    if (!receiver) return findOwner(to) ? success() : refusal(2);
    const auto waits = [](const Letter& letter) {
        return letter.kind == Letter::Personal && !letter.read && !findOwner(letter.sender);
    };
    if (std::ranges::count_if(receiver->letters, waits) >= fullBox) return refusal(1);
    const std::string text = request.text("letter");
    addLetter(context.world, *receiver, {0, context.now, Letter::Personal, account.id, account.name, text, text});
    return success();
}

Record gifts(Context& context, const Request&, Account& account) {
    std::vector<const Gift*> waiting;
    for (const Gift& gift : account.gifts) {
        if (!gift.claimed && gift.until > context.now) waiting.push_back(&gift);
        account.post.giftsSeen = gift.id;
    }
    Record reply = success().count(std::int64_t(waiting.size()));
    for (const Gift* gift : waiting) {
        reply.add(gift->id, gift->date - context.now, gift->until - context.now, gift->credits, gift->coin, gift->items);
        reply.add(gift->event).text(gift->message).text(gift->sender);
    }
    return reply;
}

Record claimGift(Context& context, const Request& request, Account& account) {
    const auto gift = std::ranges::find(account.gifts, request.number("gift"), &Gift::id);
    if (gift == account.gifts.end() || gift->until <= context.now) return refusal(1);
    if (gift->claimed) return refusal(2);
    gift->claimed = true;
    if (gift->credits) context.world.book(account, Credits, gift->credits, "gift");
    if (gift->coin) context.world.book(account, Coin, gift->coin, "gift");
    std::string items = gift->items;                         // the same with "/"
    std::ranges::replace(items, '~', '/');
    account.addItems(items);
    return success().add(account.balance[Credits], account.balance[Coin], gift->credits, gift->coin, gift->items);
}

Record linesBehind(Context& context, const Request& request, Place place) {
    Record reply = success();
    for (const ChatLine& line : context.world.chat.read(context.world, place, request.text("mark"), context.now)) {
        reply.add(line.date, line.sender).text(line.name);
        if (line.sender == 0) reply.add(line.text);
        else reply.text(line.text);
    }
    return reply;
}

Record say(Context& context, const Request& request, Place place) {
    Chat& chat = context.world.chat;
    const std::string mark = request.text("mark"), line = request.text("line");
    const std::int64_t user = request.number("user");
    // Her own line stands behind the last one that she knows when its answer was lost and she sends it again.
    const auto isIt = [&](const ChatLine& each) { return each.date > mark && each.sender == user && each.text == line; };
    if (mark.empty() || std::ranges::none_of(chat.read(context.world, place, mark, context.now), isIt)) {
        chat.say(context.world, place, context.now, user, request.text("name"), line);
    }
    return linesBehind(context, request, place);
}

Record sayInRoom(Context& context, const Request& request, Account&) {
    const std::int64_t room = request.number("room");
    return isRoom(room) ? say(context, request, room) : refusal(1);
}
Record listenInRoom(Context& context, const Request& request, Account&) {
    const std::int64_t room = request.number("room");
    return isRoom(room) ? linesBehind(context, request, room) : refusal(1);
}

Record sayToSyndicate(Context& context, const Request& request, Account&) {
    const Syndicate* syndicate = context.world.syndicates.find(request.number("syndicate"));
    if (!syndicate || !syndicate->member(request.number("user"))) return refusal(1);
    return say(context, request, syndicateChat(syndicate->id));
}
Record listenToSyndicate(Context& context, const Request& request, Account&) {
    const std::int64_t syndicate = request.number("syndicate");
    return context.world.syndicates.find(syndicate) ? linesBehind(context, request, syndicateChat(syndicate)) : refusal(1);
}

// Those of the ids who are online.
Record online(Context& context, const Request& request, Account&) {
    std::string there;
    for (const std::int64_t user : usersIn(request.text("users"))) {
        if (isOnline(context.world, user, context.now)) there += std::to_string(user) + "~";
    }
    return success().add(there);
}

Record roomUsers(Context& context, const Request& request, Account&) {
    const std::int64_t room = request.number("room");
    std::vector<Record> users;
    const auto add = [&](const auto& user, const Figures& figures, int titles) {
        if (user.room != room) return;
        Record& row = users.emplace_back().add(user.id).text(user.name).add(std::to_string(user.portrait));
        row.add(titles, titles).zeros(2).add(titles, figures.wins[International], figures.wins[G1]);
    };
    for (const Owner& owner : owners()) add(owner, lifetimeOf(owner, context.now), owner.topLumars);
    for (const auto& [id, account] : context.world.all()) add(account, account.figures, 0);
    Record reply = success().count(std::int64_t(users.size()));
    for (const Record& user : users) reply.append(user);
    return reply.zeros(5);                                   // for a player who isn't among them
}

constexpr Field room = parameter("room", 1, 9999);
constexpr Field syndicate = parameter("syndicate", 1, largest), users = plain("users", 600);
constexpr Field mark{Field::Digits, "mark", 0, 17};

}  // namespace

const Family messageAnswers = {
    {"M01", Port::Other, letters, "fvldfupkR",
     {parameter("last system mail", 0, largest), parameter("last personal mail", 0, largest),
      parameter("last syndicate mail", 0, largest)}},
    {"M02", Port::Other, letterBody, "vfffldR", {parameter("letter", 1, largest)}},
    {"M03", Port::Other, sendLetter, "vldupkR", {parameter("receiver", 1, largest), written("letter", 400)}},
    {"G01", Port::Game, gifts, "fvldupk"},
    {"G02", Port::Game, claimGift, "ffvldupkRn", {parameter("gift", 1, largest)}},
    {"MSG1", Port::Message, sayInRoom, "R",
     {room, mark, parameter("user", 1, largest), written("name", 80), written("line", 400)}},
    {"MSG2", Port::Message, listenInRoom, "R", {room, mark}},
    {"MSG3A", Port::Message, roomUsers, "R", {room}},
    {"MSG6", Port::Message, online, "R", {room, users}},
    {"MSG7", Port::Message, sayToSyndicate, "R",
     {room, syndicate, mark, parameter("user", 1, largest), written("name", 80), written("line", 400)}},
    {"MSG8", Port::Message, listenToSyndicate, "R", {syndicate, mark}},
    {"MSG9", Port::Message, online, "R", {room, users}},
};

}  // namespace server
