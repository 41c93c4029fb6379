// The input box, and the checks of what is typed into it.
#include "gui/label.h"
#include "screen/dialog_box.h"
#include "screen/dialogs.h"
#include "screen/sound.h"
#include "state/account.h"
#include "state/language.h"
#include "state/records.h"
#include "text/jockeys.h"
#include "text/txtf.h"

#include <algorithm>
#include <utility>

namespace MsgBoxF {
namespace {

using namespace InputBox;

// What a box of the plain form asks for, from top to bottom.
struct Row {
    const std::string* label;
    int slot;
    int maxLength;         // 0: shown only
    bool secret = false;   // a password: shows as stars
    const engine::Texture* badge = nullptr;   // before the label
};
struct Form {
    int mode;
    const std::string* title;
    int labelLeft, fieldLeft, top;   // of the first row; the next ones follow 100 units apart
    // The confirm button waits for text in so many slots. With Never it is grey until all hold some, but can be tapped.
    enum { None, All, Any, Never } waits;
    Row rows[3];
    const std::string* note = nullptr;   // below the rows
};
const Form forms[] = {
    {Recovery, &TxtF::User_Recover, 580, 800, 430, Form::Never,
     {{&TxtF::User_ID, 1, 11}, {&TxtF::User_Password, 2, 10, true}}},    // the id's nine digits in three groups
    {FirstPassword, &TxtF::User_SetPassword, 560, 810, 430, Form::All,
     {{&TxtF::User_InputNewPassword, 1, 10, true}, {&TxtF::User_InputNewPassword2, 2, 10, true}}},
    {ChangePassword, &TxtF::User_ChangePassword, 560, 820, 380, Form::All,
     {{&TxtF::User_InputOldPassword, 1, 10, true},
      {&TxtF::User_InputNewPassword, 2, 10, true},
      {&TxtF::User_InputNewPassword2, 3, 10, true}}},
    {PlayerMail, &TxtF::Mail_NewMail, 560, 820, 380, Form::All,
     {{&TxtF::User_ID, 1, 0}, {&TxtF::User_Name, 2, 0}, {&TxtF::Mail_Detail, 3, 100}}},
    {Mail, &TxtF::Mail_NewMail, 560, 820, 380, Form::All,
     {{&TxtF::User_ID, 1, 0}, {&TxtF::User_Name, 2, 0}, {&TxtF::Mail_Detail, 3, 100}}},
    {Notice, &TxtF::Group_PrivateNotice, 560, 820, 480, Form::None, {{&TxtF::Group_InputNotice, 1, 100}}},
    {MemberId, &TxtF::Group_InviteGRPID, 560, 820, 480, Form::All, {{&TxtF::User_ID, 1, 9}}},
    {ShortText, &TxtF::Input_ClickToEdit, 560, 820, 480, Form::All, {{&TxtF::Input_ClickToEdit, 1, 15}}},
    {GoldToCredits, &TxtF::User_Credits, 560, 820, 480, Form::All, {{&TxtF::Group_UpGold, 1, 5}}},
    {GoldToCoin, &TxtF::User_Coin, 560, 820, 480, Form::All, {{&TxtF::Group_UpGold, 1, 5}}},
    {GoldTransfer, &TxtF::Group_Paid, 560, 820, 380, Form::All,
     {{&TxtF::Group_UpGold, 1, 5}, {&TxtF::User_ID, 2, 9}, {&TxtF::User_Password, 3, 10, true}}},
    {LumarTransfer, &TxtF::Group_PaidTo, 560, 820, 480, Form::All, {{&TxtF::User_ID, 1, 9}}},
    {FoalTransfer, &TxtF::Group_PaidTo, 560, 820, 480, Form::All, {{&TxtF::User_ID, 1, 9}}},
    {LeaderPayment, &TxtF::Group_LeaderPaid, 560, 820, 350, Form::Any,
     {{&TxtF::Group_Gold, 1, 7, false, &PubF::Texicon_pcoin},
      {&TxtF::Group_Coin, 2, 7, false, &PubF::Texicon_gem},
      {&TxtF::Group_Credits, 3, 7, false, &PubF::Texicon_gcoin}},
     &TxtF::Group_LeaderPaidCondition},
};

std::string& slot(int number) { return gInputBoxText[number]; }

std::string nameBefore;        // the name that the box was opened with
std::string explanation;       // below the rows, where the form has no note of its own

void field(int number, int left, int top, int width, int maxLength, bool secret = false) {
    std::string& text = slot(number);
    text = Draw2F::InputText1(text, left, top, width, 70, {1, 1}, maxLength, PubF::gDefaultWhite, Draw2F::MiddleLeft, false,
                              secret);
}

// The tick: grey until the slots are filled.
void drawTick(int left, int top, bool filled, bool clickable) {
    confirm.draw(left, top, filled ? PubF::Texbtn_tick_on : PubF::Texbtn_tick_off);
    if (!clickable) confirm.hide();
}

void drawNameBox() {
    if (!inputBox.grow(PubF::TexInputName, 379, 191)) return;
    close.draw(1390, 263, PubF::Texbtn_tick_close);
    const std::string& label = gInputBoxMode == PlayerName  ? TxtF::User_Name
                               : gInputBoxMode == LumarName ? TxtF::Horse_InputName
                                                            : TxtF::Group_Name;
    Draw2F::DrawText1(label, 604, 600, 450, 50, {0.9f}, {0.2f, 0.2f, 0.2f, 1}, Draw2F::MiddleLeft);
    field(1, 600, 648, 540, 20);
    Draw2F::drawFitted(explanation, 604, 735, 520, 50, {0.8f, Draw2F::Plain}, {0.2f, 0.2f, 0.2f, 1}, Draw2F::MiddleLeft);
    if (gInputBoxMode == PlayerName && (PubF::gLang == 1 || PubF::gLang == 3)) {
        randomName.draw(1134, 642, PubF::Texbtn_random);
    }
    drawTick(1133, 925, !slot(1).empty(), true);
}

void drawForm(const Form& form) {
    if (!inputBox.growSheet(190)) return;
    Draw2F::DrawText1(*form.title, 450, 240, 600, 60, {1.1f}, {0, 0, 0, 1}, Draw2F::MiddleLeft);
    bool all = true, any = false;
    int top = form.top;
    for (const Row& row : form.rows) {
        if (!row.label) break;
        Draw2F::drawFitted(*row.label, float(form.labelLeft), float(top), float(form.fieldLeft - form.labelLeft - 15), 70,
                           {0.9f}, {0, 0, 0, 1}, Draw2F::MiddleLeft);
        if (row.badge) Draw2F::DrawTex8(*row.badge, float(form.labelLeft - 75), float(top), 70, 70, 76, 76);
        if (row.maxLength) field(row.slot, form.fieldLeft, top, 500, row.maxLength, row.secret);
        else Draw2F::DrawText1(slot(row.slot), float(form.fieldLeft + 20), float(top), 480, 70, {1, Draw2F::Plain},
                               {0, 0, 0, 1}, Draw2F::MiddleLeft);
        all = all && !slot(row.slot).empty();
        any = any || !slot(row.slot).empty();
        top += 100;
    }
    if (const std::string& note = form.note ? *form.note : explanation; !note.empty()) {
        Draw2F::DrawText1(note, float(form.labelLeft), float(top + 5), 660, 130,
                          Draw2F::fittedLines(note, 660, 130, {0.8f, Draw2F::Plain}, 0.5f), {0.2f, 0.2f, 0.2f, 1},
                          Draw2F::UpperLeft, true);
    }
    const bool filled = form.waits == Form::Any ? any : all || form.waits == Form::None;
    drawTick(1250, 700, filled, filled || form.waits == Form::Never);
}

bool stays = false;            // whoever has asked checks the texts further

void enter() {
    if (stays) return inputBox.tell(1);
    const Box::Answer then = inputBox.take();
    CloseInputBox();
    then(1);
}

constexpr std::string_view blanks[] = {" ", "\u3000"};         // a Japanese keyboard has a wide one

// Players copy their id as the profile shows it, in three groups. The blanks don't count.
void joinGroups(std::string& id) {
    for (const std::string_view blank : blanks) {
        for (std::size_t at; (at = id.find(blank)) != id.npos;) id.erase(at, blank.size());
    }
}

// A phone's keyboard likes to leave a blank behind a word.
void trim(std::string& name) {
    const auto cut = [&](std::string_view blank) {
        const bool leads = name.starts_with(blank), ends = name.ends_with(blank);
        if (leads || ends) name.erase(leads ? 0 : name.size() - blank.size(), blank.size());
        return leads || ends;
    };
    while (std::ranges::any_of(blanks, cut)) {}
}

void confirmInput() {
    if (gInputBoxMode >= PlayerName && gInputBoxMode <= GroupName) trim(slot(1));
    switch (gInputBoxMode) {
    case Recovery:
        joinGroups(slot(1));
        if (CheckUserIDValid(slot(1)) && CheckPWDValid(slot(2))) enter();
        break;
    case PlayerName:
        if (CheckUserNameValid(slot(1))) enter();
        break;
    case LumarName:
        if (slot(1) == nameBefore) CloseInputBox();      // nothing to change, and it can be changed only once
        else if (CheckHorseNameValid(slot(1))) enter();
        break;
    case GroupName:
        if (CheckGroupNameValid(slot(1))) enter();
        break;
    case FirstPassword:
        if (CheckPWDValid(slot(1)) && CheckPWDValid(slot(2))) enter();
        break;
    case ChangePassword:
        if (CheckPWDValid(slot(1)) && CheckPWDValid(slot(2)) && CheckPWDValid(slot(3))) enter();
        break;
    case PlayerMail:
    case Mail:
        if (!CheckMailValid(slot(3))) break;
        slot(3) = PubF::Left(slot(3), 100);
        enter();
        break;
    case Notice:
        if (!CheckMailValid(slot(1))) break;
        slot(1) = PubF::Left(slot(1), 100);
        enter();
        break;
    case MemberId:
        if (CheckUserIDValid(slot(1))) enter();
        break;
    case ShortText:
        slot(1) = PubF::Left(slot(1), PubF::CheckisEnglish(slot(1)) ? 15 : 8);
        enter();
        break;
    case GoldTransfer:
        if (CheckUserIDValid(slot(2)) && CheckPWDValid(slot(3))) enter();
        break;
    case GoldToCredits:
    case GoldToCoin:
    case LumarTransfer:
    case FoalTransfer:
    case LeaderPayment: return enter();
    default: break;
    }
}

// The name rules are the same for players, Lumars and syndicates but for the longest Chinese name.
int checkName(std::string_view name, std::string_view kind, int longestChinese) {
    const int length = PubF::Len(name);
    int refusal = 0;
    if (name.empty()) {
        refusal = 1;
    } else if (!PubF::CheckInvalidChar(name)) {
        refusal = 2;
    } else if (PubF::CheckisEnglish(name)) {
        if (length < 4 || length > 20) refusal = 3;
    } else if (PubF::gLang == 1 || PubF::gLang == 3) {
        if (length < 2 || length > longestChinese) refusal = 4;
    } else if (PubF::gLang == 4) {
        if (length < 2 || length > 10) refusal = 5;
    } else {
        refusal = 6;
    }
    if (refusal) notice(std::string(kind) + "_Invalid_" + std::to_string(refusal));
    return refusal == 0;
}

int refuse(std::string_view key) {
    notice(key);
    return 0;
}

}  // namespace

void Start_InputBox(int mode, std::string_view text1, std::string_view text2, std::string_view text3) {
    inputBox.open();
    stays = false;
    gInputBoxMode = mode;
    const bool asksId = mode == Recovery || mode == PlayerMail || mode == Mail || mode == MemberId;
    const bool empty = mode >= GoldToCredits;
    const bool second = mode == Recovery || mode == FirstPassword || mode == ChangePassword || mode == PlayerMail ||
                        mode == Mail || mode == ShortText;
    slot(1) = empty || (asksId && PubF::Len(text1) != 9) ? std::string() : PubF::asWritten(text1);
    slot(2) = second ? text2 : std::string_view();
    slot(3) = mode == ChangePassword ? text3 : std::string_view();
    nameBefore = slot(1);
    trim(nameBefore);                  // as it is once it has been confirmed
    explanation.clear();
}

void explainInput(std::string_view what) { explanation = what; }

void CloseInputBox() {
    gInputBoxMode = 0;
    inputBox.close();
    engine::gui::dropFocus();
}

void drawInputBox() {
    Draw2F::Draw_Dark_BG();
    if (gInputBoxMode >= PlayerName && gInputBoxMode <= GroupName) return drawNameBox();
    for (const Form& form : forms) {
        if (form.mode == gInputBoxMode) return drawForm(form);
    }
}

void releaseInputBox() {
    if (close.tapped(SoundF::AudClose)) CloseInputBox();
    if (confirm.tapped(SoundF::AudSelect)) confirmInput();
    if (randomName.tapped(SoundF::AudSelect)) slot(1) = JockeyF::RandomName();
}

int CheckUserIDValid(std::string_view id) {
    return PubF::Len(id) == 9 && PubF::CheckMemberID(id) ? 1 : refuse("User_IDError");
}
int CheckPWDValid(std::string_view password) { return PubF::CheckPassword(password) ? 1 : refuse("User_InputPasswordError"); }
int CheckMailValid(std::string_view text) { return PubF::CheckInvalidChar(text) ? 1 : refuse("InputCode_Invalid"); }
int CheckUserNameValid(std::string_view name) { return checkName(name, "UserName", 5); }
int CheckHorseNameValid(std::string_view name) { return checkName(name, "HorseName", 4); }
int CheckGroupNameValid(std::string_view name) { return checkName(name, "GroupName", 4); }

void whenEntered(std::function<void()> entered) {
    inputBox.whenAnswered([entered = std::move(entered)](int) { entered(); });
}
void whenConfirmed(std::function<void()> confirmed) {
    whenEntered(std::move(confirmed));
    stays = true;
}

}  // namespace MsgBoxF
