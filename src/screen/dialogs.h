// The dialog boxes above everything: message box, toast, input box, confirm box and gift dialog.
//
// A question and what follows from its answer stand together. Another box in its place, or a scene change, and the
// question is forgotten: then nothing follows.
#pragma once
#include "state/tables.h"
#include "text/txtf.h"

#include <functional>
#include <string>
#include <string_view>

namespace MsgBoxF {

// What a message box is, and its extra buttons.
namespace MsgBox {
enum Mode {
    Notice = 1,
    Question,       // confirm or cancel
    WithButtons,    // up to three extra buttons
    ToTitle,        // a notice that returns to the title
    DeleteAll,      // deletes all stored preferences when confirmed
    Dialogue,       // the first button's type is the speaker: 0 the player, -1 the guide, 2 the selected Lumar
    Bubble          // what the hub's character says
};
// 0: none. Prices show their quantity, or cancel when it is 0; so do types without a name. Stores open
// gMsgbox_DownloadLink.
enum Button { CoinPrice = 3, GoldPrice = 7, SocialPage = 11, AppStore, PlayStore, StoreLink, CardPrice = 22 };
}  // namespace MsgBox

void Start_MsgBox(std::string_view message, int mode, int buttonType1 = 0, int buttonQty1 = 0, int buttonType2 = 0,
                  int buttonQty2 = 0, int buttonType3 = 0, int buttonQty3 = 0);
// A keyed message in a notice, and what follows once it is closed.
void notice(std::string_view key, TxtF::Fields fields = {}, std::function<void()> closed = {});
// Confirm or cancel.
void ask(std::string_view message, std::function<void()> yes, std::function<void()> no = {});
// The same with what it takes on the button.
void askPrice(std::string_view message, MsgBox::Button kind, int price, std::function<void()> yes);
// Right behind the opening of any other message box: gets 0 when it is closed or cancelled, 1 for confirm or the first
// button, 2, 3. With the flag, a forgotten question counts as answered with 0.
void whenAnswered(std::function<void(int button)> answer, bool alsoWhenForgotten = false);
void answerMsgBox(int button);          // closes the box as a tap on that button does
void CloseMsgBox();                     // forgets what it asked
inline bool gShowMsgBox = false;
inline int gMsgBoxMode = 0;
inline std::string gMessage;
inline std::string gMsgbox_DownloadLink;

// Toast: one line that closes itself after about three and a half seconds.
void Start_SmallMsgBox(std::string_view message, int left = 615, int top = 502);
void CloseSmallMsgBox();
inline bool gShowSmallMsgBox = false;

// Input box.
namespace InputBox {
enum Mode {
    Recovery = 1,      // id, password
    PlayerName, LumarName, GroupName,
    FirstPassword, ChangePassword,
    PlayerMail,        // to a player whose id and name are known
    Notice, MemberId, ShortText, Mail,
    GoldToCredits, GoldToCoin, GoldTransfer,
    LumarTransfer,     // its receiver
    LeaderPayment,
    FoalTransfer
};
}  // namespace InputBox
void Start_InputBox(int mode, std::string_view text1, std::string_view text2, std::string_view text3);   // names as shown
void explainInput(std::string_view what);          // right behind the opening: a line about what will follow
void whenEntered(std::function<void()> entered);   // the same: what follows once the player has confirmed valid texts
void whenConfirmed(std::function<void()> confirmed);   // the same, but the box stays: what it holds is checked further
void CloseInputBox();
inline bool gShowInputBox = false;
inline int gInputBoxMode = 0;
inline Table<std::string, 4> gInputBoxText;   // slots 1 to 3; they keep their values after the box has closed

// 1 valid; 0 after a notice that names the rule.
int CheckUserIDValid(std::string_view id);
int CheckPWDValid(std::string_view password);
int CheckUserNameValid(std::string_view name);
int CheckHorseNameValid(std::string_view name);
int CheckGroupNameValid(std::string_view name);
int CheckMailValid(std::string_view text);

// Confirm box: a question with a title, "" for the usual one. Gift dialog: "item~quantity~", up to 8 times.
void Start_ConfirmBox(std::string_view message, std::string_view title, std::function<void()> yes = {});
void CloseConfirmBox();
inline bool gShowConfirmBox = false;
void Start_GiftBox(std::string_view giftList);
void CloseGiftBox();
inline bool gShowGiftBox = false;

bool CheckShowBox();                    // any of them is shown
void Draw_MessageBox(float elapsed);    // the frame dispatcher's call, once per pass
void forgetQuestions();                 // a scene change: what asks the screen that goes is closed
void CloseAll();                        // the entry scene's start: nothing shown, nothing waiting

}  // namespace MsgBoxF
