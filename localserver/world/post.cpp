// Letters and gifts, and who sends them.
#include "world/post.h"

#include "world/chance.h"
#include "world/letters.h"
#include "world/owners.h"
#include "world/rankings.h"

#include <algorithm>

namespace server {
namespace {

constexpr std::time_t hour = 3600, writerLasts = 15 * day;
constexpr std::time_t letterLasts = 366 * day, giftLasts = 30 * day;

// By language, 1 to 5.
constexpr const char* welcomes[] = {"", "歡迎禮物", "A welcome gift", "欢迎礼物", "ウェルカムギフト", "Regalo de bienvenida"};

// Never given twice, though letters and gifts go.
std::int64_t nextId(const World& world, Account& account) {
    std::int64_t last = 0;
    for (const auto& [id, each] : world.all()) {
        last = std::max(last, each.post.lastId);
        // Files of older servers don't tell the last id.
        if (!each.letters.empty()) last = std::max(last, each.letters.back().id);
        if (!each.gifts.empty()) last = std::max(last, each.gifts.back().id);
    }
    return account.post.lastId = last + 1;
}

void welcome(World& world, Account& account, std::time_t now) {
    Letter letter;
    letter.date = now;
    letter.title = keyedMessage("Welcome_Email_Title");
    letter.body = keyedMessage("Welcome_Email_Detail");
    addLetter(world, account, letter);
    Gift gift;
    gift.date = now;
    gift.until = now + giftLasts;
    gift.message = welcomes[account.language];
    gift.sender = "Galvory";
    const auto give = [&](std::int64_t credits, std::int64_t coin, const char* items) {
        gift.credits = credits;
        gift.coin = coin;
        gift.items = items;
        addGift(world, account, gift);
    };
    give(1000, 0, "0~");
    give(0, 20, "1~12~2~");
    give(300, 0, "2~8~3~9~1~");
}

// {lumar} is the player's best one.
std::string filled(std::string_view body, const Account& account) {
    constexpr std::string_view field = "{lumar}";
    std::string text(body);
    const auto at = text.find(field);
    if (at == text.npos) return text;
    return text.replace(at, field.size(), std::ranges::max_element(account.stable, {}, &Lumar::level)->name);
}

// A text has one writer for half a month, then the next. It doesn't come again before, so nobody repeats herself for
// months.
void ownerWrites(World& world, Account& account, std::size_t number, std::time_t now) {
    const LetterText& text = lettersIn(account.language)[number];
    std::vector<const Owner*> writers;                     // players read those who share their language
    for (const Owner& owner : owners()) {
        if (owner.language == account.language) writers.push_back(&owner);
    }
    const Owner& owner = *writers[(number + std::size_t(now / writerLasts)) % writers.size()];
    addLetter(world, account,
              {0, now, Letter::Personal, owner.id, owner.name, std::string(text.title), filled(text.body, account)});
}

// Congratulations are for those who have just won, and what comes is what hasn't come for longest.
void someoneWrites(World& world, Account& account, std::time_t now) {
    const bool won = std::ranges::any_of(account.results, [now](const Result& result) {
        return result.place == 1 && startOf(result.race) > now - day;
    });
    const auto texts = lettersIn(account.language);
    std::vector<std::pair<std::time_t, std::size_t>> fitting;
    for (std::size_t number = 0; number < texts.size(); ++number) {
        if (texts[number].toWinner && !won) continue;
        const auto last =
            std::ranges::find(account.letters.rbegin(), account.letters.rend(), texts[number].title, &Letter::title);
        fitting.emplace_back(last == account.letters.rend() ? 0 : last->date, number);
    }
    if (!account.stable.empty()) ownerWrites(world, account, longestAway(fitting), now);
}

// How the editions that are paid are remembered: by event and number.
constexpr int keyOf(int event, std::int64_t edition) { return event * 100'000 + int(edition); }

// The reward of a rank, and a letter that tells of it.
void award(World& world, Account& account, const Edition& ended, int rank, const Reward& reward, std::time_t now) {
    Gift gift;
    gift.date = now;                          // the event may have ended long ago
    gift.until = now + giftLasts;
    gift.credits = reward.credits;
    gift.coin = reward.coin;
    if (reward.item) gift.items = "1~" + std::to_string(reward.item) + "~" + std::to_string(reward.quantity) + "~";
    gift.event = 1000 + ended.event;
    addGift(world, account, gift);

    constexpr const char* keys[] = {"", "", "UserG2Champ_Title", "HorseChamp_Title", "UserG1Champ_Title", "UserChamp_Title"};
    Letter letter;
    letter.date = ended.to;
    letter.title = letter.body = keyedMessage(keys[ended.event], {std::to_string(rank)});
    addLetter(world, account, letter);
}

// Each rank of the player, who may have several Lumars in the list. Once, whichever way the clock is set.
void pay(World& world, Account& account, const Edition& ended, std::time_t now) {
    const int key = keyOf(ended.event, ended.number);
    const auto inIt = [&](const Result& result) { return result.race >= ended.first() && result.race < ended.end(); };
    if (account.post.paid.contains(key) || std::ranges::none_of(account.results, inIt)) return;
    int rank = 0;
    for (const Standing& each : eventStandings(world, ended, ended.to)) {
        const Reward* reward = rewardOf(ended.event, ++rank);
        if (!reward || each.user != account.id) continue;
        award(world, account, ended, rank, *reward, now);
        account.post.paid.insert(key);
    }
}

}  // namespace

void columns(Row& row, Letter& l) { row(l.id, l.date, l.kind, l.sender, l.senderName, l.title, l.body, l.read); }
void columns(Row& row, Gift& g) {
    row(g.id, g.date, g.until, g.credits, g.coin, g.items, g.event, g.message, g.sender, g.claimed);
}
void columns(Row& row, PostState& s) { row(s.fetched, s.giftsSeen, s.nextLetter, s.editions, s.lastId, s.paid); }

void addLetter(World& world, Account& account, Letter letter) {
    letter.id = nextId(world, account);
    account.letters.push_back(std::move(letter));
}

void addGift(World& world, Account& account, Gift gift) {
    gift.id = nextId(world, account);
    account.gifts.push_back(std::move(gift));
}

void deliver(World& world, Account& account, std::time_t now) {
    PostState& state = account.post;
    if (state.nextLetter == 0) {
        welcome(world, account, now);
        state.nextLetter = now + hour / 2;
    } else if (now >= state.nextLetter) {
        someoneWrites(world, account, now);
        state.nextLetter = now + letterPause - between(0, 12) * hour;
    }
    for (const int event : runningEvents) {
        const std::int64_t current = editionAt(event, now).number;
        std::int64_t& running = state.editions[std::size_t(event)];
        const std::int64_t oldest = std::max<std::int64_t>(current - 366, 0);      // results are kept for a year
        for (std::int64_t each = running ? std::max(running, oldest) : current; each < current; ++each)
            pay(world, account, edition(event, each), now);
        running = current;
        state.paid.erase(state.paid.lower_bound(keyOf(event, 0)), state.paid.lower_bound(keyOf(event, oldest)));
    }
    std::erase_if(account.letters, [&](const Letter& letter) { return letter.date < now - letterLasts; });
    std::erase_if(account.gifts, [&](const Gift& gift) { return gift.until <= now; });
}

void bringLetters(World& world, int count, std::time_t now) {
    for (auto& [id, account] : world.everybody()) {
        if (account.stable.empty()) continue;
        const std::size_t texts = lettersIn(account.language).size();
        for (int i = 0; i < count; ++i) ownerWrites(world, account, std::size_t(i) % texts, now);
    }
}

void bringGifts(World& world, int count, std::time_t now) {
    for (auto& [id, account] : world.everybody()) {
        for (int i = 1; i <= count; ++i) {
            Gift gift;
            gift.date = now;
            gift.until = now + giftLasts;
            gift.credits = 100 * i;
            gift.items = "1~1~" + std::to_string(i) + "~";
            gift.message = "Gift " + std::to_string(i);
            addGift(world, account, gift);
        }
    }
}

int newLetters(const Account& account, int kind) {
    return int(std::ranges::count_if(account.letters, [&](const Letter& letter) {
        return letter.kind == kind && letter.id > account.post.fetched[std::size_t(kind)];
    }));
}

int newGifts(const Account& account, std::time_t now) {
    return int(std::ranges::count_if(account.gifts, [&](const Gift& gift) {
        return !gift.claimed && gift.until > now && gift.id > account.post.giftsSeen;
    }));
}

}  // namespace server
