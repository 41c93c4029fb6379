// Accounts and their ledger.
#include "world/world.h"

#include "file.h"
#include "world/chance.h"
#include "world/life.h"

#include <algorithm>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <set>
#include <sys/file.h>
#include <utility>

namespace server {
namespace {

std::string twinOf(const std::string& file) { return file + ".twin"; }

}  // namespace

// One account stands from the start, so that everybody can try a recovery.
World::World() { create(123'456'789, "Old Friend", {}).recoveryPassword.set("lucky777"); }

bool World::keepIn(const std::string& path) {
    // The lock dies with this process.
    const int lock = ::open((path + ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (lock >= 0 && ::flock(lock, LOCK_EX | LOCK_NB) != 0) {
        std::cerr << "localserver: another local server keeps its players in " << path << std::endl;
        return false;
    }
    file = path;
    for (const std::string& copy : {path, twinOf(path)}) {
        if (!std::filesystem::exists(copy)) continue;
        if (read(copy)) break;
        if (!putAside(copy)) return false;                 // whoever plays then would overwrite it
    }
    kept = {accounts, chat, syndicates};
    return true;
}

bool World::read(const std::string& copy) {
    std::ifstream in(copy);
    std::string text{std::istreambuf_iterator<char>(in), {}};
    std::map<std::int64_t, Account> known;
    if (!in || !takeChecksum(text) || !readAccounts(text, known)) return false;
    for (auto& [id, account] : known) accounts[id] = std::move(account);
    chat.readRooms(text);
    syndicates.read(text);
    return true;
}

// Under the first free name beside it.
bool World::putAside(const std::string& copy) {
    std::string aside;
    for (int number = 1; number == 1 || std::filesystem::exists(aside); ++number)
        aside = copy + ".damaged" + std::to_string(number);
    std::error_code error;
    std::filesystem::rename(copy, aside, error);
    std::cerr << "localserver: " << copy << " is damaged" << (error ? " and can't be" : ",") << " put aside as " << aside
              << std::endl;
    return !error;
}

bool World::save() {
    if (file.empty()) return true;
    std::string text = writeAccounts(accounts);
    const bool readable = !text.empty();      // else the last file that was stays
    text += chat.writeRooms() + syndicates.write();
    if (text == saved) return true;
    const std::string whole = withChecksum(text);
    // The twin first: should it be all that there is room for, the file that the next start reads still agrees with `kept`.
    if (readable && replaceFile(twinOf(file), whole) && replaceFile(file, whole)) {
        saved = std::move(text);
        kept = {accounts, chat, syndicates};
        return true;
    }
    std::cerr << "localserver: can't write " << file << std::endl;
    std::tie(accounts, chat, syndicates) = kept;
    return false;
}

Account* World::find(std::int64_t id) {
    const auto found = accounts.find(id);
    return found == accounts.end() ? nullptr : &found->second;
}

Account* World::findByName(std::string_view name) {
    for (auto& [id, account] : accounts) {
        if (account.name == name) return &account;
    }
    return nullptr;
}

Account* World::findByLoginCode(std::string_view code) {
    for (auto& [id, account] : accounts) {
        if (!account.loginCode.empty() && account.loginCode == code) return &account;
    }
    return nullptr;
}

Account& World::create(std::int64_t id, std::string_view name, std::string_view password) {
    // Drawn, not counted: the next id in turn may belong to a player of an earlier run who hasn't come back yet.
    while (id == 0 || accounts.contains(id)) id = between(110'000'000, largestId);
    Account& account = accounts[id];
    account.id = id;
    account.name = name;
    account.addPassword(password.empty() ? letters(10) : std::string(password));
    for (const auto& [item, quantity] :
         {std::pair{1, 30}, {3, 12}, {4, 8}, {6, 40}, {8, 10}, {9, 10}, {10, 10}, {12, 3}, {15, 5}, {26, 22}, {32, 120}}) {
        account.items[std::size_t(item)] = quantity;
    }
    for (int i = 0; i < newStable; ++i) addLumar(account, int(id % 60) + i);
    promiseWinners(account.stable);
    for (const Lumar& lumar : account.stable) account.takeOver(lumar);
    return account;
}

Account& World::welcome(std::string_view name) {
    const int usual = std::exchange(newStable, tutorial ? 0 : newStable);
    Account& account = create(0, name, {});
    newStable = usual;
    if (tutorial) beginTutorial(account);
    return account;
}

Lumar& World::addLumar(Account& account, int number) { return addLumar(account, makeLumar(account.id, number)); }

Lumar& World::addLumar(Account& account, Lumar lumar) {
    if (lumar.id == 0) lumar.id = account.newLumarId();    // from the ranch she brings hers
    lumar.story = makeStory(lumar, 1);
    return account.stable.emplace_back(std::move(lumar));
}

bool World::passStories(int races) {
    if (races < 0 || races > storyRaces) return false;
    for (auto& [id, account] : accounts) {
        for (Lumar& lumar : account.stable) {
            lumar.story.passed = races;
            lumar.story.places.assign(std::size_t(races), placeCode(1));
            lumar.story.missed = false;
            for (int race = races; race < storyRaces; ++race) lumar.story.setGoal(race, 9);
        }
    }
    return true;
}

Rarity World::nextRarity(int ticket) {
    if (nextRecruits.empty()) return drawRarity(ticket);
    const Rarity rarity = nextRecruits.front();
    nextRecruits.erase(nextRecruits.begin());
    return rarity;
}

void World::renewLogin(Account& account) {
    account.loginCode = letters(12);
    account.lastNumber = 0;
    account.lastRequest.clear();
    account.settled.clear();
}

// All that a clock which was further ahead has left: who is entered in a race of that time is free again, the season that
// runs now counts, and no wait lasts as long as it would.
void World::forgetFuture(Account& account, std::time_t now) {
    const Race last = upcoming(tomorrow(now)) + farthestEntry;
    for (Run& run : account.runs) {
        shorten(run.collected, now);
        if (run.collected || run.race <= last) continue;
        if (Lumar* lumar = account.lumar(run.lumar)) lumar->entered = 0;
        book(account, Credits, terms(run.race).fee, "race entry returned");
    }
    const auto isBeyond = [last](const auto& each) { return each.race > last; };
    std::erase_if(account.runs, isBeyond);
    std::erase_if(account.results, isBeyond);
    if (account.block > blockOf(last)) account.block = 0;
    for (Lumar& lumar : account.stable) {
        if (lumar.career.block > blockOf(last)) lumar.career.block = 0;
        shorten(lumar.boardFrom, now);
    }
    account.actionsFull = std::min(account.actionsFull, upcoming(now) + mostActionPoints);
    for (std::time_t& from : account.advertFrom) shorten(from, now);
    for (Breeder& foal : account.breeders) shorten(foal.grownFrom, now);
    for (Acquaintance& asked : account.acquaintances) shorten(asked.answer, now);
    account.post.nextLetter = std::min(account.post.nextLetter, now + letterPause);
    for (Letter& letter : account.letters) letter.date = std::min(letter.date, now);
}

// Entries close, and races are run. They count in the rankings from then on, whether or not their players have looked.
void World::runRaces(std::time_t now) {
    for (auto& [id, account] : accounts) {
        forgetFuture(account, now);
        for (Run& run : account.runs) {
            if (run.closed || now < closesAt(run.race)) continue;
            run.closed = true;
            if (const Lumar* lumar = account.lumar(run.lumar)) run.runner = *lumar;
        }
    }
    for (auto& [id, account] : accounts) {
        for (Run& run : account.runs) {
            if (run.place > 0 || now < startOf(run.race)) continue;
            const Card card = cardOf(accounts, run.region, run.race);
            const auto own = std::ranges::find(card.runners, run.lumar, [](const Runner& r) { return r.lumar.id; });
            run.place = own == card.runners.end() ? int(card.runners.size()) : own->place;
            account.results.push_back({run.race, run.lumar, run.place});
        }
    }
}

// Old races go once all players who ran in them have looked and could watch: whoever is the last still sees the others.
void World::forgetRaces(std::time_t now) {
    std::set<std::pair<int, Race>> awaited;                // with their region
    for (const auto& [id, account] : accounts) {
        for (const Run& run : account.runs) {
            if (!run.collected || now <= run.collected + daysOfReplays * day) awaited.emplace(run.region, run.race);
        }
    }
    for (auto& [id, account] : accounts) {
        std::erase_if(account.runs, [&](const Run& run) {
            return now > forgottenAt(run.race) && !awaited.contains({run.region, run.race});
        });
        forgetEntries(account, now);
    }
}

void World::goOn(std::time_t now) {
    runRaces(now);                                         // first: prizes and letters follow from them
    syndicates.goOn(*this, now);
    for (auto& [id, account] : accounts) {
        settleEntries(*this, account, now);
        followFriends(account, now);
        followSeason(account, blockOf(upcoming(now)));
        // Its Lumar began with a career as short as it teaches.
        if (account.tutorial.isOver()) std::ranges::for_each(account.stable, completeCareer);
        for (std::set<int>* races : {&account.bets, &account.settledBets})
            std::erase_if(*races, [&](int race) { return race < Account::oldestBet(now); });
        constexpr std::time_t year = 366 * day;
        if (std::erase_if(account.results, [&](const Result& result) { return startOf(result.race) < now - year; })) {
            std::erase_if(account.former, [&results = account.results](const Lumar& her) {
                return std::ranges::count(results, her.id, &Result::lumar) == 0;
            });
        }
    }
    forgetRaces(now);
}

bool World::book(Account& account, Balance kind, std::int64_t amount, std::string_view why) {
    std::int64_t& balance = account.balance[kind];
    if (balance + amount < 0) return false;
    balance += amount;
    ledger.push_back({account.id, kind, amount, balance, std::string(why)});
    if (ledger.size() > lastBookings) ledger.pop_front();
    return true;
}

void World::printLedger() const {
    constexpr const char* kinds[] = {"gold", "credits", "coin"};
    for (const Entry& entry : ledger) {
        std::cout << "ledger " << entry.account << ' ' << kinds[entry.kind] << ' ' << entry.amount << " = "
                  << entry.after << ' ' << entry.why << '\n';
    }
    for (const auto& [id, account] : accounts) {
        std::cout << "holds " << id << " credits " << account.balance[Credits] << " coin " << account.balance[Coin]
                  << " lumars " << account.stable.size() << " spaces " << account.stableSpaces;
        for (std::size_t item = 1; item < account.items.size(); ++item) {
            if (account.items[item]) std::cout << " item" << item << ' ' << account.items[item];
        }
        std::cout << " gold " << account.balance[Gold] << " ranch " << countOnRanch(account, account.region) << " legends "
                  << account.legends.size() << " stud " << account.breeders.size() << " stud-spaces " << account.stud.spaces
                  << " cards " << account.stud.cards << '\n';
    }
}

}  // namespace server
