// The tutorial of a new player. The server doesn't learn where the game's tutorial stands: the step that it sends
// follows from what it has answered.
#pragma once
#include "world/row.h"

#include <string_view>

namespace server {

struct Account;
struct Card;
struct Lumar;

struct Tutorial {
    enum Step {
        None = 0, Begun = 101, Recruited = 110, Trained = 150, BoardChanged = 300, FourOpen = 350, MoreOpen = 360,
        BoardFull = 400, Raced = 500, Advancement = 6000
    };
    int step = None;                          // the last one sent
    bool led = false;                         // the account began with it
    int advancements = 0;                     // since the one of advancement was sent; the second ends it for good
    bool advancing = false;
    bool rosterAsked = false;                 // since the login; not stored

    bool leads() const { return step > None && step < Raced; }   // up to the first race
    bool isOver() const { return led && !leads(); }
};
void columns(Row& row, Tutorial& tutorial);

void beginTutorial(Account& account);         // with what its dialogues hand over
void makePupil(Lumar& lumar);                 // the Lumar whom it is about
void comeThird(Card& card, const Account& account);

// What an answer sends; 0: none.
int stepAtLogin(Account& account);
int stepAfterRecruitment(Account& account);
int stepAfterTraining(Account& account, const Lumar& lumar);
int stepAfterNewBoard(Account& account);

// A player who gave up on a lost answer asks the same again, under a new number: whether that may get the same answer.
bool canBeAskedAgain(const Account& account, std::string_view code);
// Any other request but the login's own ends what the first race has left.
void leaveTutorial(Account& account, std::string_view code);

}  // namespace server
