#include "social/chat_people.h"

#include "gui/caption.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "screen/widgets/lumar.h"
#include "social/chat.h"
#include "social/friends.h"
#include "social/mail.h"
#include "social/syndicate.h"
#include "state/account.h"
#include "state/dates.h"
#include "state/frame.h"
#include "text/txtf.h"

#include <algorithm>

using namespace PubF;

namespace ChatF {
namespace {

using Draw2F::DrawTex1;
using std::string;

constexpr int rowStep = 130;                 // of people and rooms

popup::Button changeRoom;
popup::ScrollView view{{52, 270, 380, 690}};

struct Pictures {
    Texture row, room, mail, add, remove;
} pictures;

void drawCrowd(int users, int mood, int left, int top) {
    DrawMood(mood, float(left), float(top), 50, 50);
    Draw2F::drawFitted("x " + CStr(std::max(users, 0)), float(left + 60), float(top), 100, 50, {0.8f, Draw2F::Plain},
                       gDefaultWhite, Draw2F::MiddleLeft);
}

void drawRooms(int left, int top) {
    using namespace RoomListF;
    Draw2F::drawFitted(TxtF::Chat_SelectRoom, float(left + 75), float(top + 210), 330, 50, {1, Draw2F::Plain}, gDefaultWhite,
                       Draw2F::MiddleLeft);
    const int count = tables::size(rooms);
    view.begin(10 + rowStep * std::max(count - 1, 0));
    for (int row = 1; row < count; ++row) {
        const int y = 10 + rowStep * (row - 1);
        if (!view.shows(y, rowStep)) continue;
        DrawTex1(pictures.row, 15, float(y));
        Draw2F::drawFitted(CStr(gRoomList_No[row]), 35, float(y + 8), 120, 50, {1, Draw2F::Plain}, gDefaultWhite,
                           Draw2F::MiddleLeft);
        drawCrowd(gRoomList_NoofUser[row], 2 * std::clamp(gRoomList_NoofUser[row], 0, 51), 35, y + 62);
        popup::Button enter;
        enter.draw(180, y + 22, 170, 80, Texbtn_yellow1);
        ButtonF::drawCaption(TxtF::Chat_RoomEnter, 180, float(y + 22), 170, 66, 0.9f);
        ButRoomList_Enter[row] = enter.rect;
    }
    view.end();
}

// The columns of the list that the chat's kind shows.
struct People {
    const List<std::int64_t>& id;
    const List<string>&name, &portrait;
    const List<std::int64_t>&INT, &G1;
    const List<int>* online;                 // none: all are
    List<But>& button;
    int count() const { return std::max(id.size() - 1, 0); }
};

People shownPeople() {
    if (gSeletChatType == Friends) {
        using namespace FriendF;
        return {gFriend_UserID, gFriend_Name, gFriend_FBID, gFriend_INT, gFriend_G1, &gFriend_Online, ButFriendDelete};
    }
    if (gSeletChatType == Syndicate) {
        using namespace UserGroupF;
        return {gGroupMember_UserID, gGroupMember_UserName, gGroupMember_FBID, gGroupMember_UserINT, gGroupMember_UserG1,
                &gGroupMember_Online, ButGroupMember_Mail};
    }
    return {gRoom_UserID, gRoom_UserName, gRoom_FBID, gRoom_INT, gRoom_G1, nullptr, ButRoom_AddFriend};
}

bool writesLetters() { return gShowMailOn || gSeletChatType == Syndicate; }

void drawHead(int count, int left, int top) {
    drawCrowd(count, 100, left + 75, top + 205);
    const auto title = [&](std::string_view text) {
        Draw2F::drawFitted(text, float(left + 220), float(top + 205), 190, 50, {1, Draw2F::Plain}, gDefaultWhite,
                           Draw2F::MiddleRight);
    };
    if (gSeletChatType == Friends) title(TxtF::User_Friend);
    else if (gSeletChatType == Syndicate) title(TxtF::User_GroupName);
    else if (gUserRoomNo > 0) title(TxtF::Chat_RoomNo + " " + CStr(gUserRoomNo));
}

void drawList(int left, int top, bool withButtons) {
    constexpr Color away{0.6f, 0.6f, 0.6f, 1};
    const People people = shownPeople();
    drawHead(people.count(), left, top);
    view.begin(10 + rowStep * people.count());
    for (int row = 1; row <= people.count(); ++row) {
        const int y = 10 + rowStep * (row - 1);
        if (!view.shows(y, rowStep)) continue;
        DrawTex1(pictures.row, 15, float(y));
        DrawUserGirl(3, 20, y + 15, toInt(people.portrait[row]));
        const bool isOwn = people.id[row] == gUserID, hasButton = withButtons && !isOwn;
        const bool isAway = !isOwn && people.online && (*people.online)[row] == 0;
        Draw2F::drawFitted(people.name[row], 130, float(y + 66), float(hasButton ? 165 : 235), 50, {0.9f, Draw2F::Plain},
                           isAway ? away : gDefaultWhite, Draw2F::MiddleLeft);
        int x = 130;
        for (const auto& [wins, badge] : {std::pair(people.INT[row], &Texicon_int), {people.G1[row], &Texicon_gi}}) {
            if (wins == 0) continue;
            DrawTex1(*badge, float(x), float(y + 20), 54, 30);
            Draw2F::drawFitted(CStr(wins), float(x + 58), float(y + 10), 58, 50, {0.72f, Draw2F::Plain}, gDefaultWhite,
                               Draw2F::MiddleLeft);
            x += 118;
        }
        if (!hasButton) continue;
        popup::Button button;
        const Texture& picture = writesLetters() ? pictures.mail : gSeletChatType == Friends ? pictures.remove : pictures.add;
        button.place(295, y + 55, 80, 70);
        ButtonF::ButtonDown1(308, y + 60, 56, 56, picture, {}, button.pressed(), ButtonF::Plain);
        people.button[row] = button.rect;
    }
    view.end();
}

// The list of rooms may stay open in its own tab while another one is shown.
bool choosesRoom() { return gShowSelectRoom && gSeletChatType == Room; }

void toggleRooms() {
    if (gShowSelectRoom) gShowSelectRoom = false;
    else if (RoomListF::gUserGetRoomRefreshTime < DateToStr(localNow())) NetProcessF::raise("U19");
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

void act(const string& user, const string& name) {
    if (writesLetters()) return MailF::write(user, name);
    if (gSeletChatType == Friends) {
        FriendF::gDeleteFriend_UserID = user;
        FriendF::gDeleteFriend_RequestFriend = false;
        return MsgBoxF::ask(TxtF::getMsg("Friend_Delete", {name}), FriendF::PrepareDeleteFriend);
    }
    FriendF::gAddFriend_UserID = user;
    MsgBoxF::ask(TxtF::getMsg("RaceResult_AddFriend", {name}), FriendF::Prepare_FriendRequest);
}

}  // namespace

void loadPeoplePictures() {
    pictures.row = ownPicture("Chat/base_menber_chatRoom");
    pictures.room = ownPicture("Chat/btn_room");
    pictures.mail = ownPicture("Main/icon_mailbox");
    pictures.add = Texcurrecny_add;
    pictures.remove = ownPicture("Mail/btn_del");
}

void drawPeople(int left, int top, bool withButtons) {
    view.area.x = float(left + 52);
    if (gSeletChatType == Room) changeRoom.draw(left + 330, top + 987, pictures.room);
    if (choosesRoom()) drawRooms(left, top);
    else drawList(left, top, withButtons);
}

void releasePeople() {
    if (changeRoom.tapped(SoundF::AudClose)) toggleRooms();
    if (choosesRoom()) return enterRoom();
    const People people = shownPeople();
    for (int row = 1; row <= people.count(); ++row) {
        if (popup::tapped(people.button[row], SoundF::AudClick)) return act(CStr(people.id[row]), people.name[row]);
    }
}

}  // namespace ChatF
