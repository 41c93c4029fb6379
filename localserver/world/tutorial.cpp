// The tutorial's steps.
#include "world/tutorial.h"

#include "world/account.h"
#include "world/advancement.h"
#include "world/chance.h"

#include <algorithm>
#include <array>
#include <utility>

namespace server {
namespace {

constexpr int advancedTicket = 9, drink = 12, neededSpaces = 3;

// She has finished her first chapter, and its reward still waits to be used.
bool canBeAdvanced(const Account& account, const Lumar& lumar) {
    const bool finished = lumar.story.chapter > 1 || lumar.story.passed == storyRaces;
    return account.tutorial.led && account.tutorial.advancements < 2 && lumar.grade == 5 && finished && !lumar.entered &&
           account.items[std::size_t(fourStarFragments(lumar.region))] >= rewardedFragments && account.items[6] >= rewardedItem6 &&
           int(account.stable.size()) + neededSpaces <= account.stableSpaces;
}

}  // namespace

void columns(Row& row, Tutorial& t) { row(t.step, t.led, t.advancements, t.advancing); }

void beginTutorial(Account& account) {
    account.tutorial = {.step = Tutorial::Begun, .led = true};
    account.items = {};
    account.items[advancedTicket] = 10;
    account.items[drink] = 5;
}

void makePupil(Lumar& lumar) {
    constexpr int cells = 16;
    lumar.growthBoards = 10;                  // as she explains it
    lumar.careerRaces = 30;
    lumar.board = "1";                        // the first training opens a cell of speed
    while (lumar.board.size() < cells) lumar.board += char(between('1', '5'));
    std::swap(lumar.board[0], lumar.board[std::size_t(between(0, cells - 1))]);
    // The first race is passed with a third place, and isn't the second one too.
    std::string& races = lumar.story.races;
    constexpr std::size_t race = Story::digits;
    for (std::size_t at = 2 * race; races.compare(0, 3, races, race, 3) == 0 && at < races.size(); at += race) {
        std::swap_ranges(races.begin() + race, races.begin() + 2 * race, races.begin() + std::ptrdiff_t(at));
    }
    lumar.story.setGoal(0, 3);
}

void comeThird(Card& card, const Account& account) {
    const auto own = std::ranges::find(card.runners, account.id, &Runner::owner);
    const auto third = std::ranges::find(card.runners, 3, &Runner::place);
    if (own == card.runners.end() || third == card.runners.end()) return;
    std::swap(own->place, third->place);
    std::swap(own->margin, third->margin);
}

int stepAtLogin(Account& account) {
    account.tutorial.advancing = false;       // another Lumar may be selected now
    account.tutorial.rosterAsked = false;
    return account.tutorial.step;
}

int stepAfterRecruitment(Account& account) {
    Tutorial& tutorial = account.tutorial;
    if (tutorial.step == Tutorial::Begun) tutorial.step = Tutorial::Recruited;
    return tutorial.leads() ? tutorial.step : 0;
}

int stepAfterTraining(Account& account, const Lumar& lumar) {
    Tutorial& tutorial = account.tutorial;
    if (!tutorial.leads()) {
        tutorial.advancing = canBeAdvanced(account, lumar);
        return tutorial.advancing ? Tutorial::Advancement : 0;
    }
    const int open = lumar.openCells();
    if (tutorial.step < Tutorial::BoardChanged) tutorial.step = Tutorial::Trained;
    else if (open < 4) tutorial.step = Tutorial::BoardFull - 10 * open;
    else tutorial.step = tutorial.step == Tutorial::BoardChanged ? Tutorial::FourOpen : Tutorial::MoreOpen;
    return tutorial.step;
}

int stepAfterNewBoard(Account& account) {
    if (!account.tutorial.leads()) return 0;
    return account.tutorial.step = Tutorial::BoardChanged;
}

bool canBeAskedAgain(const Account& account, std::string_view code) {
    return code == "H12" || (code == "B02" && account.tutorial.step == Tutorial::Recruited) ||
           (code == "W02" && account.tutorial.step == Tutorial::Raced);
}

void leaveTutorial(Account& account, std::string_view code) {
    constexpr std::array<std::string_view, 3> ownOfLogin{"R09", "H01", "U09"};
    // A login asks for the roster once, the last dialogue does it again.
    const bool allSaid = code == "H01" && std::exchange(account.tutorial.rosterAsked, true);
    const bool plays = std::ranges::count(ownOfLogin, code) == 0;
    if (account.tutorial.step == Tutorial::Raced && (allSaid || plays)) account.tutorial.step = 0;
}

}  // namespace server
