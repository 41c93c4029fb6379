// The dialog boxes above everything: message box, toast, input box, and the questions they ask on their own behalf.
//
// A screen opens one, sets a waiting flag of its own, and reads the result in its CheckMsgBoxResult step once that is no
// longer -1. The result keeps its value until the next opening.
#pragma once
#include "state/tables.h"

#include <cstdint>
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
void CloseMsgBox();
inline bool gShowMsgBox = false;
inline int gMsgBoxMode = 0;
inline int gMsgBoxResult = 0;           // -1 open, 0 closed or cancelled, 1 confirmed or button 1, 2 and 3 the others
inline std::string gMessage;
inline std::string gMsgbox_DownloadLink;

// Toast: one line that closes itself after about three and a half seconds.
void Start_SmallMsgBox(std::string_view message, int left = 615, int top = 502);
void CloseSmallMsgBox();
inline bool gShowSmallMsgBox = false;

// Input box. Modes: 1 recovery (id, password), 2 player's name, 3 Lumar's name, 4 syndicate's name, 5 first password,
// 6 password change, 7 and 11 mail, 8 notice, 9 member id, 10 short text, 12 and 13 gold exchange, 14 gold transfer,
// 15 and 17 receiver of a transfer, 16 a leader's payment.
void Start_InputBox(int mode, std::string_view text1, std::string_view text2, std::string_view text3);
void CloseInputBox();
inline bool gShowInputBox = false;
inline int gInputBoxMode = 0;
inline int gInputBoxResult = 0;         // -1 open, 0 closed, 1 confirmed
inline Table<std::string, 4> gInputBoxText;   // slots 1 to 3; they keep their values after the box has closed

// 1 valid; 0 after a notice that names the rule.
int CheckUserIDValid(std::string_view id);
int CheckPWDValid(std::string_view password);
int CheckUserNameValid(std::string_view name);
int CheckHorseNameValid(std::string_view name);
int CheckGroupNameValid(std::string_view name);
int CheckMailValid(std::string_view text);

// A Lumar or foal goes to the player named by RanchF::gTransferToUserID, once everything has been checked.
void PrepareTransferHorse();
void PrepareTransferBornHorse();

// Notices that a balance is too low, above the panel where the player gets more.
void NoCredits();
void NoCoin();
void NoGold();

// Parameters of the transactions that the boxes start themselves.
inline int gGetCreditsType = 0;
inline std::int64_t gGoldChangeTotal = 0, gGoldTransferUserID = 0, gGoldTransferTotal = 0;
inline std::string gGoldTransferPWD;
inline bool gConfirmGoldChange = false, gConfirmGoldTransfer = false, gConfirmTransferOpen = false;

// Confirm box, whose mode and buttons are always the same, and gift dialog: "item~quantity~", up to 8 times.
void Start_ConfirmBox(std::string_view message, std::string_view title, int mode = 2, int buttonType1 = 0,
                      int buttonQty1 = 0, int buttonType2 = 0, int buttonQty2 = 0);
void CloseConfirmBox();
inline bool gShowConfirmBox = false;
inline int gConfirmBoxResult = 0;
void Start_GiftBox(std::string_view giftList);
void CloseGiftBox();
inline bool gShowGiftBox = false;

bool CheckShowBox();                    // any of them is shown
void Draw_MessageBox(float elapsed);    // the frame dispatcher's call, once per pass
void CloseAll();                        // the entry scene's start: nothing shown, nothing waiting

}  // namespace MsgBoxF
