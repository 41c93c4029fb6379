// The chat overlay: members or room picker on the left, the lines on the right, the input line below them.
#include "gui/caption.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/links.h"
#include "screen/popup.h"
#include "screen/widgets/lumar.h"
#include "social/chat.h"
#include "state/account.h"
#include "state/dates.h"
#include "state/frame.h"
#include "state/language.h"
#include "text/txtf.h"

#include <algorithm>
#include <array>
#include <ranges>

using namespace PubF;

namespace ChatF {
namespace {

using Draw2F::DrawTex1, Draw2F::DrawText1;
using std::string, std::string_view;

constexpr int rowStep = 130;                  // of members and rooms
constexpr int ownLeft = 705, otherLeft = 10, bubbleWidth = 650, textWidth = 600;
constexpr Draw2F::Font textFont{0.9f, 0.9f}, headFont{0.75f, 0.75f};
constexpr Color grey{0.6f, 0.6f, 0.6f, 1};

popup::Panel panel{"Chat", gShowChat};
popup::Button close, social, tutorial, changeRoom, sendLine, deleteAll, newest;
popup::ScrollView members{{52, 270, 380, 690}}, talk{{500, 250, 1370, 700}};
int memberAnchor = -1, talkAnchor = -1;
bool scrolling = false;                       // the lines move

struct Pictures {
    Texture members, talk, textBox, row, room, send, newest, del, tutorial, arrows[2];
    std::array<Texture, 3> head, body, bottom;
} pictures;

void loadPictures() {
    pictures.members = ownPicture("Chat/base_chatroombox");
    pictures.talk = ownPicture("Chat/base_chatRoom");
    pictures.textBox = ownPicture("Chat/base_textBox");
    pictures.row = ownPicture("Chat/base_menber_chatRoom");
    pictures.room = ownPicture("Chat/btn_room");
    pictures.send = ownPicture("Chat/btn_send");
    pictures.newest = ownPicture("Chat/CH_btm_lastest_msg");
    pictures.del = ownPicture("Mail/btn_del");
    pictures.tutorial = ownPicture("Lang/btn_tutor");
    pictures.arrows[0] = ownPicture("Chat/CH_say_box_other_arrow");
    pictures.arrows[1] = ownPicture("Chat/CH_say_box_other_arrow_1");
    for (std::size_t i = 0; i < 3; ++i) {
        const string piece = CStr(i + 1);
        pictures.head[i] = ownPicture("Chat/CH_say_box_other_head_" + piece);
        pictures.body[i] = ownPicture("Chat/CH_say_box_other_body_" + piece);
        pictures.bottom[i] = ownPicture("Chat/CH_say_box_other_bottom_" + piece);
    }
}

// In white, in the middle of the height and smaller where it would be too wide.
void write(string_view text, int left, int top, int width, float size = 1, int alignment = Draw2F::MiddleLeft) {
    const Draw2F::Font font = Draw2F::fitted(text, float(width), {size, size, 11});
    DrawText1(text, float(left), float(top), float(width), 50, font, gDefaultWhite, alignment);
}

// The lines. Each is measured once; then only those in view cost anything.

int laidOutLines = 1, laidOutLanguage = 0, talkHeight = 0;

// A line of the same sender in the same minute goes on below the one before, without a head of its own.
bool joins(int row) {
    return row > 1 && gMsgUSR_ID[row] == gMsgUSR_ID[row - 1] &&
           string_view(gMsgDateTime[row]).substr(0, 12) == string_view(gMsgDateTime[row - 1]).substr(0, 12);
}

int headHeight(int row) {
    return joins(row) ? 10 : 30 + std::max(Draw2F::measureText(gMsgUSR_Name[row], 370, headFont, false).height, 32);
}

void layOut() {
    if (laidOutLanguage != gLang || laidOutLines > gMsgText.size()) laidOutLines = 1;
    laidOutLanguage = gLang;
    if (gMsgText.size() <= 1) talkHeight = 0;
    for (; laidOutLines < gMsgText.size(); ++laidOutLines) {
        const int row = laidOutLines;
        int top = row > 1 ? gMsgTop[row - 1] + gMsgHeight[row - 1] + 20 : 0;
        if (joins(row)) top -= 20;
        gMsgTop[row] = top;
        gMsgHeight[row] = headHeight(row) + 30 + Draw2F::measureText(gMsgText[row], textWidth, textFont, true).height;
        talkHeight = top + gMsgHeight[row] + 20;
    }
}

void DrawBlackBox(bool own, int left, int top, int width, int height, const Color& tint) {
    engine::gui::setColor(tint);
    Draw2F::Draw_Box(left, top, width, height, pictures.head, pictures.body, pictures.bottom, {});
    DrawTex1(pictures.arrows[own], float(own ? left + width - 2 : left - 14), float(top + height - 27));
    engine::gui::setColor(gDefaultColor);
}

void DrawMsgBox(int row) {
    const bool own = gMsgUSR_ID[row] == gUserID, system = gMsgUSR_ID[row] == 0;
    const int top = gMsgTop[row], boxLeft = own ? ownLeft : otherLeft;
    const Color tint = own ? Color{0.015f, 0.277f, 0.234f, 1} : system ? gDefaultColor : Color{0.15f, 0.15f, 0.15f, 1};
    DrawBlackBox(own, boxLeft, top, bubbleWidth, gMsgHeight[row], tint);
    const float left = float(boxLeft + 25);
    if (!joins(row)) {
        const Color nameColor = own || system ? grey : Color{1, 0.45f, 0.45f, 1};
        const string& name = gMsgUSR_Name[row];
        DrawText1(name, left, float(top + 15), 370, 60, Draw2F::fitted(name, 370, headFont), nameColor,
                  Draw2F::UpperLeft);
        const string& date = gMsgDateTime[row];
        const string when = Mid(date, 5, 2) + "/" + Mid(date, 7, 2) + " " + Mid(date, 9, 2) + ":" + Mid(date, 11, 2);
        DrawText1(when, left + 392, float(top + 15), 208, 60, {0.7f, 0.7f, 11}, grey, Draw2F::UpperRight);
    }
    DrawText1(gMsgText[row], left, float(top + headHeight(row)), textWidth, float(gMsgHeight[row]), textFont,
              system ? Color{0, 0, 0, 1} : gDefaultWhite, Draw2F::UpperLeft, true);
}

void drawTalk(int left) {
    constexpr int room = 70;                  // below the last line
    const int heightBefore = talkHeight;
    const bool atEnd = talk.position.y + talk.area.height >= float(heightBefore + room - 1);
    layOut();
    const int contentHeight = talkHeight + room;
    talk.area.x = float(left + 500);
    // Whoever has read to the end sees new lines as they come.
    const bool follows = atEnd && talkHeight > heightBefore;
    if (std::exchange(gMsgMoveBottom, false) || follows) talk.position.y = float(contentHeight);
    const float before = talk.position.y;
    talk.begin(contentHeight);
    const auto rows = std::views::iota(1, std::max(gMsgText.size(), 1));
    const auto above = [](int row) { return float(gMsgTop[row] + gMsgHeight[row]) < talk.position.y; };
    const float end = talk.position.y + talk.area.height;
    for (auto row = std::ranges::partition_point(rows, above); row != rows.end() && float(gMsgTop[*row]) < end; ++row)
        DrawMsgBox(*row);
    talk.end();
    // Whoever reads or writes isn't interrupted.
    scrolling = talk.position.y != before;
    if (scrolling) gInputRefreshInterval = std::max(gInputRefreshInterval, 5000.0f);
    if (float(contentHeight) > end + 100) newest.draw(left + 1750, 800, 140, 80, pictures.newest);
}

void drawInput(int left) {
    if (gInputInterval > 0) {
        const string& before = TxtF::Chat_AllowSpeak1;
        const string seconds = CStr(int(gInputInterval / 1000)) + TxtF::Chat_AllowSpeak2;
        return write(before.empty() ? seconds : before + " " + seconds, left + 526, 979, 1100);
    }
    const string text = Draw2F::InputText1(gInputText, left + 530, 971, 1112, 62, {1, 1}, 100, gDefaultWhite,
                                           Draw2F::MiddleLeft, false);
    if (text != gInputText) gInputRefreshInterval = std::max(gInputRefreshInterval, 5000.0f);
    gInputText = text;
}

// The left side.

void drawCrowd(int users, int mood, int left, int top) {
    DrawMood(mood, float(left), float(top), 50, 50);
    write("x " + CStr(std::max(users, 0)), left + 60, top, 100, 0.8f);
}

void drawRooms(int left, int top) {
    using namespace RoomListF;
    write(TxtF::Chat_SelectRoom, left + 75, top + 210, 330);
    const int count = tables::size(rooms);
    members.begin(10 + rowStep * std::max(count - 1, 0));
    for (int row = 1; row < count; ++row) {
        const int y = 10 + rowStep * (row - 1);
        if (!members.shows(y, rowStep)) continue;
        DrawTex1(pictures.row, 15, float(y));
        write(CStr(gRoomList_No[row]), 35, y + 8, 120);
        drawCrowd(gRoomList_NoofUser[row], 2 * std::clamp(gRoomList_NoofUser[row], 0, 51), 35, y + 62);
        popup::Button enter;
        enter.draw(180, y + 22, 170, 80, Texbtn_yellow1);
        ButtonF::drawCaption(TxtF::Chat_RoomEnter, 180, float(y + 22), 170, 80, 0.9f);
        ButRoomList_Enter[row] = enter.rect;
    }
    members.end();
}

void drawMembers(int left, int top) {
    const int count = std::max(tables::size(roomUsers) - 1, 0);
    drawCrowd(count, 100, left + 75, top + 205);
    if (gUserRoomNo > 0) {
        const string room = TxtF::Chat_RoomNo + " " + CStr(gUserRoomNo);
        write(room, left + 220, top + 205, 190, 1, Draw2F::MiddleRight);
    }
    members.begin(10 + rowStep * count);
    for (int row = 1; row <= count; ++row) {
        const int y = 10 + rowStep * (row - 1);
        if (!members.shows(y, rowStep)) continue;
        DrawTex1(pictures.row, 15, float(y));
        DrawUserGirl(3, 20, y + 15, toInt(gRoom_FBID[row]));
        write(gRoom_UserName[row], 130, y + 66, 235, 0.9f);
        int x = 130;
        for (const auto& [wins, badge] : {std::pair(gRoom_INT[row], &Texicon_int), {gRoom_G1[row], &Texicon_gi}}) {
            if (wins == 0) continue;
            DrawTex1(*badge, float(x), float(y + 20), 54, 30);
            write(CStr(wins), x + 58, y + 10, 58, 0.72f);
            x += 118;
        }
    }
    members.end();
}

// Polling: one request at a time, behind whatever the player does, and none for 10 s after one that has failed.

bool due(string_view date) { return date < DateToStr(localNow()); }

void poll() {
    static bool askedForLines = false;       // both may be due again and again
    if (gUserRoomNo < 1 || gPollPause > 0 || scrolling || NetProcessF::gInBackground) return;
    const bool newLines = gRoomFirstLoadData || gInputRefreshInterval <= 0, newMembers = due(gGetRoomUserRefreshTime);
    if (!newLines && !newMembers) return;
    askedForLines = newLines && !(newMembers && askedForLines);
    NetProcessF::raiseInBackground(askedForLines ? "MSG2" : "MSG3");
}

// Touch.

void openTutorial() {
    constexpr string_view pages[] = {"en", "tw", "en", "cn", "jp", "en"};
    const string_view page = gLang >= 1 && gLang <= 5 ? pages[gLang] : pages[0];
    EtceteraF::ShowWeb(LangF::gTutorialLink + "/tutorial/" + string(page));
}

void toggleRooms() {
    if (gShowSelectRoom) gShowSelectRoom = false;
    else if (due(RoomListF::gUserGetRoomRefreshTime)) NetProcessF::raise("U19");
    else gShowSelectRoom = true;
}

void enterRoom() {
    using namespace RoomListF;
    for (int row = 1; row < tables::size(rooms); ++row) {
        if (!popup::tapped(ButRoomList_Enter[row], SoundF::AudSelect)) continue;
        gRoomList_SelectRoomNo = gRoomList_No[row];
        return NetProcessF::raise("U20");
    }
}

void release() {
    if (close.tapped(SoundF::AudClose)) {
        Draw2F::ClearDrawChannel(memberAnchor);
        Draw2F::ClearDrawChannel(talkAnchor);
        return panel.close();
    }
    if (social.tapped(SoundF::AudClose)) FacebookF::OpenFacebook(LangF::gFacebookLink, LangF::gFacebookAppLink);
    if (tutorial.tapped(SoundF::AudClose)) openTutorial();
    if (changeRoom.tapped(SoundF::AudClose)) toggleRooms();
    if (gShowSelectRoom) enterRoom();
    if (newest.tapped(SoundF::AudCoin)) gMsgMoveBottom = true;
    const bool maySpeak = gUserRoomNo > 0 && gInputInterval <= 0 && !gInputText.empty();
    if (maySpeak && sendLine.tapped(SoundF::AudCoin)) {
        gSentText = gInputText;
        NetProcessF::raise("MSG1");
    }
    if (deleteAll.tapped(SoundF::AudCoin)) MsgBoxF::ask(TxtF::getMsg("Chat_DeleteMsg"), deleteHistory);
}

}  // namespace

void Start_Chat() {
    loadPictures();
    Reset_ChatRoom();
    panel.open();
}

void Draw_Chat(float elapsed) {
    if (!gShowChat) return;
    for (float* clock : {&gInputInterval, &gInputRefreshInterval, &gPollPause})
        *clock = std::max(*clock - elapsed, 0.0f);

    panel.begin();
    Draw2F::Draw_Dark_BG();
    social.draw(1266, 66, Texbtn_Facebook);
    tutorial.draw(1574, 66, pictures.tutorial);

    memberAnchor = Draw2F::DrawTex4({}, 0, 0, 6, 1, -468, 0, 0.6f);
    const int left = Draw2F::gDraw_Left[memberAnchor], top = Draw2F::gDraw_Top[memberAnchor];
    DrawTex1(pictures.members, float(left + 20), float(top + 165));
    members.area.x = float(left + 52);
    changeRoom.draw(left + 330, top + 987, pictures.room);
    if (gShowSelectRoom) drawRooms(left, top);
    else drawMembers(left, top);

    talkAnchor = Draw2F::DrawTex4({}, 0, 0, 6, 2, gScreenWidth, 0, 0.6f);
    const int right = Draw2F::gDraw_Left[talkAnchor];
    DrawTex1(pictures.talk, float(right + 445), 165);
    DrawTex1(pictures.textBox, float(right + 500), 960, 1172, 84);
    if (gRoomArrNo > 0 && !gRoomMsgStr[gRoomArrNo].empty()) deleteAll.draw(right + 1785, 956, 100, 100, pictures.del);
    sendLine.draw(right + 1690, 973, pictures.send);
    drawInput(right);
    drawTalk(right);
    close.place(left + 1800, top + 150, 100, 110);
    ButtonF::ButtonDown1(left + 1840, top + 204, Texbtn_close, {}, close.pressed(), ButtonF::Plain);

    if (!panel.takesTouch()) return;
    release();
    if (gShowChat && popup::hasTouch("Chat")) poll();
}

}  // namespace ChatF
