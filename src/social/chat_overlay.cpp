// The chat overlay: people or room picker on the left, the lines on the right, the input line below them.
#include "gui/caption.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/links.h"
#include "screen/popup.h"
#include "social/chat.h"
#include "social/chat_people.h"
#include "social/friends.h"
#include "social/list_view.h"
#include "social/ranking_view.h"
#include "social/syndicate.h"
#include "state/account.h"
#include "state/dates.h"
#include "state/frame.h"
#include "state/language.h"
#include "state/region.h"
#include "text/txtf.h"

#include <algorithm>
#include <array>

using namespace PubF;

namespace ChatF {
namespace {

using Draw2F::DrawTex1, Draw2F::DrawText1;
using std::string, std::string_view;

// Draws the chat, handles its touches and asks for new lines and people. Draw_Chat runs once per
// pass: it counts the clocks down, draws either a record view or the chat itself, then handles
// taps and last of all polls. Both conversations have a TalkView, which measures lines once and
// draws those in view, while gSeletChatType decides which one is shown. Scrolling and typing push
// the next fetch back, and polling stops while the lines move.
constexpr int ownLeft = 705, otherLeft = 10, bubbleWidth = 650, textWidth = 600;
constexpr Draw2F::Font textFont{0.9f}, headFont{0.75f};
constexpr Color grey{0.6f, 0.6f, 0.6f, 1};

popup::Panel panel{"Chat", gShowChat};
popup::Button close, social, tutorial, sendLine, deleteAll, newest;
popup::Slide memberSlide{-468, 0}, talkSlide{gScreenWidth, 0};
bool scrolling = false;                       // the lines move

struct Pictures {
    Texture members, talk, textBox, send, newest, del, tutorial, arrows[2];
    std::array<Texture, 3> head, body, bottom;
} pictures;

void loadPictures() {
    pictures.members = ownPicture("Chat/base_chatroombox");
    pictures.talk = ownPicture("Chat/base_chatRoom");
    pictures.textBox = ownPicture("Chat/base_textBox");
    loadPeoplePictures();
    pictures.send = ownPicture("Chat/btn_send");
    pictures.newest = ownPicture("Chat/CH_btm_lastest_msg");
    pictures.del = ownPicture("Mail/btn_del");
    pictures.tutorial = ownPicture("Lang/btn_tutor");
    pictures.arrows[0] = ownPicture("Chat/CH_say_box_other_arrow");
    pictures.arrows[1] = ownPicture("Chat/CH_say_box_other_arrow_1");
    for (std::size_t i = 0; i < 3; ++i) {
        // The pictures are numbered from 1 and the arrays from 0.
        const string piece = CStr(i + 1);
        pictures.head[i] = ownPicture("Chat/CH_say_box_other_head_" + piece);
        pictures.body[i] = ownPicture("Chat/CH_say_box_other_body_" + piece);
        pictures.bottom[i] = ownPicture("Chat/CH_say_box_other_bottom_" + piece);
    }
}

// The lines. Each is measured once; then only those in view cost anything.

struct TalkView {
    Talk& talk;
    popup::ScrollView list{{500, 250, 1370, 700}};
    // Rows before laidOut have a valid top and height. The language is kept because the measures
    // hold just for the one they were made in, and height is that of all the lines together.
    int laidOut = 1, language = 0, height = 0;

    // A line of the same sender in the same minute goes on below the one before, without a head of its own.
    bool joins(int row) const {
        return row > 1 && talk.sender[row] == talk.sender[row - 1] &&
               string_view(talk.date[row]).substr(0, 12) == string_view(talk.date[row - 1]).substr(0, 12);
    }
    int headHeight(int row) const {
        return joins(row) ? 10 : 30 + std::max(Draw2F::measureText(talk.name[row], 370, headFont, false).height, 32);
    }
    void layOut();
    void drawLine(int row) const;
    void draw(int left);
} roomView{roomTalk}, syndicateView{syndicateTalk};

void TalkView::layOut() {
    // Starts over when the language has changed or the list has become shorter than what was
    // measured. Otherwise just the rows added since the last pass are measured.
    if (language != gLang || laidOut > talk.text.size()) laidOut = 1;
    language = gLang;
    // Row 0 is unused, so a size of 1 means that there are no lines.
    if (talk.text.size() <= 1) height = 0;
    for (; laidOut < talk.text.size(); ++laidOut) {
        const int row = laidOut;
        int top = row > 1 ? talk.top[row - 1] + talk.height[row - 1] + 20 : 0;
        // Takes back the gap, so the box touches the one above. If row 1 has a head of 62 and a
        // text 30 high, it is 122 high; row 2 begins at 142 with a head of its own and at 122 when
        // it joins.
        if (joins(row)) top -= 20;
        talk.top[row] = top;
        talk.height[row] = headHeight(row) + 30 + Draw2F::measureText(talk.text[row], textWidth, textFont, true).height;
        height = top + talk.height[row] + 20;
    }
}

void DrawBlackBox(bool own, int left, int top, int width, int height, const Color& tint) {
    engine::gui::setColor(tint);
    Draw2F::Draw_Box(left, top, width, height, pictures.head, pictures.body, pictures.bottom, {});
    // The player's own lines have the arrow on the right edge, the others on the left; own also
    // picks the picture, as 0 or 1.
    DrawTex1(pictures.arrows[own], float(own ? left + width - 2 : left - 14), float(top + height - 27));
    // Puts the colour back, so that what is drawn next isn't tinted.
    engine::gui::setColor(gDefaultColor);
}

void TalkView::drawLine(int row) const {
    const bool own = talk.sender[row] == gUserID, system = talk.sender[row] == 0;
    const int top = talk.top[row], boxLeft = own ? ownLeft : otherLeft;
    const Color tint = own ? Color{0.015f, 0.277f, 0.234f, 1} : system ? gDefaultColor : Color{0.15f, 0.15f, 0.15f, 1};
    DrawBlackBox(own, boxLeft, top, bubbleWidth, talk.height[row], tint);
    const float left = float(boxLeft + 25);
    if (!joins(row)) {
        const Color nameColor = own || system ? grey : Color{1, 0.199f, 0.199f, 1};
        const string& name = talk.name[row];
        drawFitted(name, left, float(top + 15), 370, 60, headFont, nameColor, Draw2F::UpperLeft);
        const string& date = talk.date[row];
        // Uses characters 5 to 12 of the date in pairs and leaves out the first four.
        const string when = Mid(date, 5, 2) + "/" + Mid(date, 7, 2) + " " + Mid(date, 9, 2) + ":" + Mid(date, 11, 2);
        // Begins 392 in and is 208 wide, so it ends at 600, the width of the text below.
        DrawText1(when, left + 392, float(top + 15), 208, 60, {0.7f, Draw2F::Plain}, grey, Draw2F::UpperRight);
    }
    DrawText1(talk.text[row], left, float(top + headHeight(row)), textWidth, float(talk.height[row]), textFont,
              system ? Color{0, 0, 0, 1} : gDefaultWhite, Draw2F::UpperLeft, true);
}

void TalkView::draw(int left) {
    layOut();
    const int contentHeight = height + 70;    // with room below the last line
    list.area.x = float(left + 500);
    // The wish to see the last line is used up here, so the player can scroll away again
    // afterwards.
    if (std::exchange(talk.toEnd, false)) list.position.y = float(contentHeight);
    const float before = list.position.y;
    list.begin(contentHeight);
    const float end = list.position.y + list.area.height;
    int row = 1;
    while (row < talk.text.size() && float(talk.top[row] + talk.height[row]) < list.position.y) ++row;
    // Rows that end above the view were skipped, and the first that begins below it stops the
    // loop. This needs tops that rise from row to row.
    for (; row < talk.text.size() && float(talk.top[row]) < end; ++row) drawLine(row);
    list.end();
    // Whoever reads or writes isn't interrupted.
    scrolling = list.position.y != before;
    // Only ever puts the fetch off: 1200 becomes 5000, while 8000 stays.
    if (scrolling) gInputRefreshInterval = std::max(gInputRefreshInterval, 5000.0f);
    // Offered once more than 100 of the content lies below the view.
    if (float(contentHeight) > end + 100) newest.draw(left + 1750, 800, 140, 80, pictures.newest);
}

void drawInput(int left) {
    // While the player has to wait, the time left takes the place of the input field. Seconds are
    // cut, so 3900 ms show as 3.
    if (gInputInterval > 0) {
        const string& before = TxtF::Chat_AllowSpeak1;
        const string seconds = CStr(int(gInputInterval / 1000)) + TxtF::Chat_AllowSpeak2;
        return Draw2F::drawFitted(before.empty() ? seconds : before + " " + seconds, float(left + 526), 979, 1100, 50,
                                  {1, Draw2F::Plain}, gDefaultWhite, Draw2F::MiddleLeft);
    }
    const string text = Draw2F::InputText1(gInputText, left + 530, 971, 1112, 62, {1}, 100, gDefaultWhite,
                                           Draw2F::MiddleLeft, false);
    // Compared before the new text is stored, as this is how typing is noticed.
    if (text != gInputText) gInputRefreshInterval = std::max(gInputRefreshInterval, 5000.0f);
    gInputText = text;
}

// The other kinds of the chat, above it.

struct Tab {
    popup::Button button;
    void draw(int place, const string& caption, bool chosen) {
        constexpr int width = 236, height = 84;
        // Each tab is 246 further on: place 2 begins at 20 + 2 * 246 = 512.
        const int left = 20 + place * (width + 10);
        button.draw(left, 66, width, height, chosen ? Texbtn_yellow1 : Texbtn_blue1);
        ButtonF::drawCaption(caption, float(left), 62, width, height, 0.85f);
    }
};
bool allKinds = false;
Tab roomTab, friendsTab, syndicateTab, moreTab, mailTab;

void drawTabs() {
    roomTab.draw(0, TxtF::Chat_RoomNo, gSeletChatType == Room);
    friendsTab.draw(1, TxtF::User_Friend, gSeletChatType == Friends);
    syndicateTab.draw(2, TxtF::User_GroupName, gSeletChatType == Syndicate);
    // The syndicate's chat has neither the mail tab nor the last one.
    if (gSeletChatType == Syndicate) return;
    mailTab.draw(3, TxtF::Mail_NewMail, gShowMailOn);
    if (gSeletChatType == Room) moreTab.draw(4, TxtF::Ranking_Title, false);
    else moreTab.draw(4, TxtF::User_Friend + " +" + CStr(gUserAddFriend), false);
}

void releaseTabs() {
    if (roomTab.button.tapped(SoundF::AudClose)) gSeletChatType = Room;
    if (friendsTab.button.tapped(SoundF::AudClose)) FriendF::Prepare_FriendList();
    if (mailTab.button.tapped(SoundF::AudClose)) gShowMailOn = !gShowMailOn;
    if (syndicateTab.button.tapped(SoundF::AudClose)) {
        // Without a syndicate the player is told so and the kind of chat stays as it was.
        if (gGRPID < 1) return MsgBoxF::notice("Group_NoAttend");
        UserGroupF::PrepareMemberList(true);
        gSeletChatType = Syndicate;
    }
    if (moreTab.button.tapped(SoundF::AudClose)) {
        // The last tab has two meanings, just as drawTabs labels it: requests beside the friends,
        // the room's records otherwise.
        gShowRecord = gSeletChatType == Friends ? FriendRequests : TopTrainers;
        gShowRecordCur = 1;
        if (gShowRecord == TopTrainers) roomRecord.open();
    }
}

// Who would like to be a friend, over the chat.
struct RequestView {
    popup::Button cross;
    ListView list;

    void draw() {
        const ListColumn columns[] = {{TxtF::User_Name, 570}, {"", 130, &Texicon_int}, {"", 130, &Texicon_gi},
                                      {"", 130, &Texicon_gii}, {TxtF::Friend_ConfirmInvite, 230},
                                      {TxtF::Friend_RejectInvite, 230}};
        using namespace FriendF;
        DrawTex1(pictures.talk, 180, 120, 1560, 900);
        popup::drawClose(cross, 1650, 150);
        list.begin({220, 190, 1480, 790}, columns, tables::size(friendRequests) - 1);
        // Rows count from 1, so a 0 ends the list.
        while (const int row = list.next()) {
            list.bar().portrait(gFriendRequest_FBID[row]).text(gFriendRequest_Name[row]);
            list.number(gFriendRequest_INT[row]).number(gFriendRequest_G1[row]).number(gFriendRequest_G2[row]);
            list.button(ButFriendRequestAccept[row], Texbtn_yellow1, TxtF::Friend_ConfirmInvite);
            list.button(ButFriendRequestDelete[row], Texbtn_red, TxtF::Friend_RejectInvite);
        }
        list.end("List_NoRequests");
    }

    void release() {
        using namespace FriendF;
        if (cross.tapped(SoundF::AudClose)) gShowRecord = NoRecord;
        for (int row = 1; row < tables::size(friendRequests); ++row) {
            const string user = CStr(gFriendRequest_UserID[row]);
            if (popup::tapped(ButFriendRequestAccept[row], SoundF::AudSelect)) {
                gConfirmFriend_UserID = user;
                // Leaves after the first tap found, so one pass raises no more than one request.
                return NetProcessF::raise("F05");
            }
            if (popup::tapped(ButFriendRequestDelete[row], SoundF::AudSelect)) {
                gDeleteFriend_UserID = user;
                gDeleteFriend_RequestFriend = true;
                // Nothing is deleted yet: PrepareDeleteFriend is handed over with the question,
                // and the user and the flag are set beforehand.
                return MsgBoxF::ask(TxtF::getMsg("Friend_RequestDelete", {gFriendRequest_Name[row]}), PrepareDeleteFriend);
            }
        }
    }
} requestView;

// Polling: one request at a time, behind whatever the player does, and none for 10 s after one that has failed.

bool due(string_view date) { return date < DateToStr(localNow()); }

// What brings the lines that are shown, and who is there.
struct Poll {
    string_view lines, people;
    // Date strings are compared as text, and an empty one comes before any other. Clearing a
    // refresh time therefore makes its people due at once.
    bool peopleDue;
};
Poll pollOf(int kind) {
    // A size of 1 means an empty list, and then there is nobody to ask about.
    if (kind == Syndicate) return {"MSG8", "MSG9", tables::size(UserGroupF::members) > 1 && due(gGetGroupOnlineRefreshTime)};
    // The friends stand beside the room's lines, so these are fetched by the same request as for
    // the room.
    if (kind == Friends) return {"MSG2", "MSG6", tables::size(FriendF::friends) > 1 && due(gGetFriendOnlineRefreshTime)};
    return {"MSG2", "MSG3", due(gGetRoomUserRefreshTime)};
}

void poll() {
    static bool askedForLines = false;       // both may be due again and again
    const Talk& talk = shownTalk();
    if (talk.current < 1 || gPollPause > 0 || scrolling || NetProcessF::gInBackground) return;
    const Poll next = pollOf(gSeletChatType);
    const bool newLines = talk.anew || gInputRefreshInterval <= 0;
    if (!newLines && !next.peopleDue) return;
    // Takes turns when both are due: after lines come people, then lines again, so neither keeps
    // the other waiting for good. If just one is due, it is asked for whatever came before.
    askedForLines = newLines && !(next.peopleDue && askedForLines);
    NetProcessF::raiseInBackground(askedForLines ? next.lines : next.people);
}

// Touch.

void openTutorial() {
    constexpr string_view pages[] = {"en", "tw", "en", "cn", "jp", "en"};
    // Any language outside 1 to 5 gets the page at index 0.
    const string_view page = gLang >= 1 && gLang <= 5 ? pages[gLang] : pages[0];
    EtceteraF::ShowWeb(LangF::gTutorialLink + "/tutorial/" + string(page));
}

void release() {
    if (close.tapped(SoundF::AudClose)) {
        // Both slides are reset on closing, and nothing else tapped in the same pass is handled.
        memberSlide.restart();
        talkSlide.restart();
        return panel.close();
    }
    if (social.tapped(SoundF::AudClose)) FacebookF::OpenFacebook(LangF::gFacebookLink, LangF::gFacebookAppLink);
    if (tutorial.tapped(SoundF::AudClose)) openTutorial();
    releaseTabs();
    releasePeople();
    // Taken after the tabs were handled, so the rest acts on the conversation that is now chosen.
    Talk& talk = shownTalk();
    if (newest.tapped(SoundF::AudCoin)) talk.toEnd = true;
    const bool maySpeak = talk.current > 0 && gInputInterval <= 0 && !gInputText.empty();
    if (maySpeak && sendLine.tapped(SoundF::AudCoin)) {
        // The line is copied; the input field itself isn't emptied here.
        gSentText = gInputText;
        NetProcessF::raise(gSeletChatType == Syndicate ? "MSG7" : "MSG1");
    }
    // The reference leads to one of the two lasting Talk objects, so it still holds when the
    // answer comes. The conversation shown at the time of the question is the one deleted, even if
    // the tab has changed since.
    if (deleteAll.tapped(SoundF::AudCoin)) MsgBoxF::ask(TxtF::getMsg("Chat_DeleteMsg"), [&talk] { deleteHistory(talk); });
}

void open(bool all, int kind) {
    loadPictures();
    allKinds = all;
    gSeletChatType = kind;
    gShowRecord = NoRecord;
    gShowMailOn = false;
    // Must come after the kind is set, because it turns Syndicate back into Room for a player who
    // has none.
    Reset_ChatRoom();
    panel.open();
}

}  // namespace

void Start_Chat() { open(false, Room); }

void Start_AllChats(bool lisGroup) {
    // The syndicate is opened only for a player who belongs to one; otherwise the room is shown.
    const bool syndicate = lisGroup && gGRPID != 0;
    if (syndicate) UserGroupF::PrepareMemberList(true);
    open(true, syndicate ? Syndicate : Room);
}

void Draw_Chat(float elapsed) {
    if (!gShowChat) return;
    // The clocks stop at 0 and run only while the chat is shown, so a wait goes on where it was
    // when the chat is opened again.
    for (float* clock : {&gInputInterval, &gInputRefreshInterval, &gPollPause})
        *clock = std::max(*clock - elapsed, 0.0f);

    panel.begin();
    Draw2F::Draw_Dark_BG();
    // A record view takes the whole pass: the chat below is neither drawn nor touched, and nothing
    // is polled.
    if (gShowRecord != NoRecord) {
        if (gShowRecord == FriendRequests) requestView.draw();
        else roomRecord.draw();
        if (!panel.takesTouch()) return;
        return gShowRecord == FriendRequests ? requestView.release() : roomRecord.release();
    }
    if (allKinds) drawTabs();
    social.draw(1266, 66, Texbtn_Facebook);
    tutorial.draw(1574, 66, pictures.tutorial);

    memberSlide.move();
    const int left = memberSlide.x, top = memberSlide.y;
    DrawTex1(pictures.members, float(left + 20), float(top + 165));
    drawPeople(left, top, allKinds);

    talkSlide.move();
    const int right = talkSlide.x;
    const Talk& talk = shownTalk();
    DrawTex1(pictures.talk, float(right + 445), 165);
    DrawTex1(pictures.textBox, float(right + 500), 960, 1172, 84);
    // Depends on the text kept for the place, not on the rows shown, so it is also offered before
    // these have been rebuilt.
    if (talk.current > 0 && !talk.records[talk.current].empty()) deleteAll.draw(right + 1785, 956, 100, 100, pictures.del);
    sendLine.draw(right + 1690, 973, pictures.send);
    drawInput(right);
    (gSeletChatType == Syndicate ? syndicateView : roomView).draw(right);
    // The touch area and the picture are placed apart, but both follow the slide of the people's
    // side.
    close.place(left + 1800, top + 150, 100, 110);
    ButtonF::ButtonDown1(left + 1840, top + 204, Texbtn_close, {}, close.pressed(), ButtonF::Plain);

    if (!panel.takesTouch()) return;
    release();
    // Asks again whether the chat is shown, since release may have closed it. Polling comes last,
    // so that the player's own requests are raised first.
    if (gShowChat && popup::hasTouch("Chat")) poll();
}

}  // namespace ChatF
