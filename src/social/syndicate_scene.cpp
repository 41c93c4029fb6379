// The syndicate screen.
#include "social/syndicate_scene.h"

#include "gui/draw.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "screen/screen.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/topbar.h"
#include "social/ranking_view.h"
#include "social/syndicate.h"
#include "social/syndicate_views.h"
#include "state/records.h"
#include "state/region.h"
#include "text/txtf.h"

#include <utility>

using namespace PubF;

namespace UserGroupF {
namespace {

// Shows one of several views of a syndicate and passes touches to the one shown. gUserGroupInfo
// names the view; draw() and MouseUp() both branch on it, so a view needs a case in each. Init()
// picks the first view by whether the player has a syndicate, and taps then either change the view
// directly or start a request whose reply changes it. Values for a request are left in globals
// before it is raised, and the lists are drawn straight from the record tables, so a reply shows
// at the next drawing.
struct Scene : Screen {
    Texture panel;
    popup::Button back;
    LabelledButton create, invite;
    LabelledButton memberList, requestList, recruiting, notice, payment, ranking, help, quit;
    ListView toJoin, requests;
    MemberView memberView;
    HelpView helpView;

    Scene() { hasBackKey = true; }

    void Init() override {
        panel = ownPicture("RaceCard/bar");
        EffectF::Init_AllEffect(0, 0, 0);
        // A quit left over from an earlier visit would otherwise send the player back at the first
        // whenIdle().
        gConfirmQuitGroupProcess = false;
        gUserGroupInfo = gGRPID != 0 ? Own : ToJoin;
        // The members are wanted on the first page too: drawRecords() finds the portrait of
        // another leader among them.
        if (gGRPID != 0) PrepareMemberList(true);
    }

    void draw() override {
        // Background first, then the bar and the back button, then the panel, and the view on top
        // of it.
        Draw2F::DrawTex1(Texcom_bg, 0, 0);
        Draw_TopBar(2, true);
        back.draw(17, 73, Texbtn_back);
        Draw2F::DrawTex1(panel, 63, 165);
        switch (gUserGroupInfo) {
        case ToJoin: return drawToJoin();
        case Own: return drawOwn();
        case Requests: return drawRequests();
        case Members: return memberView.draw();
        case Ranking: return syndicateRanking.draw();
        case Help: return helpView.draw();
        default: break;                      // the competitions have nothing to see yet
        }
    }

    void drawToJoin() {
        write(TxtF::Group_List, 200, 90, 1000, 1.2f);
        create.draw(1490, 72, 350, "+ " + TxtF::User_GroupName, Texbtn_yellow1);
        // Seven columns for the seven cells written below, in the same order. The flag isn't
        // counted, as it shares the column of the name.
        const ListColumn columns[] = {{TxtF::User_GroupName, 460}, {TxtF::Group_Grade[Leader], 330}, {"Lv.", 100},
                                      {TxtF::Group_Member, 160}, {"", 140, &Texicon_int}, {"", 140, &Texicon_gi},
                                      {TxtF::Group_InviteRequest, 360}};
        // One less than the table's size, as row 0 is no entry.
        toJoin.begin({85, 180, 1750, 860}, columns, tables::size(syndicatesToJoin) - 1);
        while (const int row = toJoin.next()) {
            toJoin.bar().flag(gGroupList_Region[row]).text(gGroupList_Name[row]).text(gGroupList_UserName[row]);
            toJoin.number(gGroupList_Level[row]).text(CStr(gGroupList_Member[row]) + "/" + CStr(gGroupList_MaxMember[row]));
            toJoin.number(gGroupList_INT[row]).number(gGroupList_G1[row]);
            // releaseToJoin() tests this button under the same row number.
            toJoin.button(ButGroupList_Invite[row], Texbtn_yellow1, TxtF::Group_InviteRequest);
        }
        toJoin.end("Group_NoneRecruits");
    }

    // The player's own: who and what it is at the left, its records and funds beside it, and below them what can be done.
    void drawOwn() {
        DrawFlag(gGroupInfo_Region, 110, 190, 80, 80);
        write(gGroupInfo_Name, 210, 200, 640, 1.4f, gold);
        // The labels are references to lasting texts, but the values are strings of their own,
        // because several are put together here and would be gone after the statement.
        const std::pair<const std::string&, std::string> facts[] = {
            {TxtF::Group_Leader, gGroupInfo_UserName},
            {TxtF::Group_MemberGrade, TxtF::Group_Grade[gGRPPosition]},
            {TxtF::Group_Member, CStr(gGroupInfo_Member) + " / " + CStr(gGroupInfo_MaxMember)},
            {TxtF::Group_CreateDate, gGroupInfo_CreateDate},
            {TxtF::Group_WorldRank, gGroupInfo_WorldRank > 0 ? CStr(gGroupInfo_WorldRank) : "-"},
        };
        write("Lv." + CStr(gGroupInfo_Level), 110, 290, 300, 1.1f);
        int top = 350;
        // Five lines of 54 from 350 end at 620, just above the notice at 640. A sixth would run
        // into it.
        for (const auto& [label, value] : facts) {
            write(label, 110, top, 290, 0.95f, pale);
            write(value, 420, top, 430, 1);
            top += 54;
        }
        write(TxtF::Group_PrivateNotice, 110, 640, 740, 0.95f, pale);
        // An empty notice shows as a dash, so the heading doesn't stand over nothing.
        const std::string memo = gGroupInfo_PrivateNotice.empty() ? "-" : gGroupInfo_PrivateNotice;
        // The text size is worked out for the same 740 by 120 box that the text is drawn in;
        // change both together.
        Draw2F::DrawText1(memo, 110, 695, 740, 120, Draw2F::fittedLines(memo, 740, 120, {0.95f, Draw2F::Plain}, 0.6f),
                          {1, 1, 1, 1}, Draw2F::UpperLeft, true);
        drawRecords();
        drawActions();
    }

    void drawRecords() {
        // One kind of result, with its count for the syndicate's whole time and for the season.
        struct Line {
            const Texture& badge;
            std::int64_t all, season;
        };
        const Line lines[] = {
            {Texicon_int, gGroupInfo_INT, gGroupInfo_CurINT},      {Texicon_gi, gGroupInfo_G1, gGroupInfo_CurG1},
            {Texicon_gii, gGroupInfo_G2, gGroupInfo_CurG2},        {Texicon_giii, gGroupInfo_G3, gGroupInfo_CurG3},
            {Texicon_w, gGroupInfo_First, gGroupInfo_CurFirst},    {Texicon_2nd, gGroupInfo_Second, gGroupInfo_CurSecond},
            {Texicon_3th, gGroupInfo_Third, gGroupInfo_CurThird},  {Texicon_x, gGroupInfo_Lost, gGroupInfo_CurLost},
        };
        write(TxtF::Group_Record, 1010, 195, 190, 0.95f, pale, Draw2F::Middle);
        write(TxtF::Group_CurRecord, 1210, 195, 190, 0.95f, pale, Draw2F::Middle);
        int top = 255;
        // Eight lines of 54 from 255 end at 687, and the season's points follow at 697.
        for (const Line& each : lines) {
            Draw2F::DrawTex8(each.badge, 920, float(top), 80, 50, 68, 38);
            write(CStr(each.all), 1010, top, 190, 1, {1, 1, 1, 1}, Draw2F::Middle);
            write(CStr(each.season), 1210, top, 190, 1, {1, 1, 1, 1}, Draw2F::Middle);
            top += 54;
        }
        write(TxtF::Group_CurPoint, 920, top + 10, 270, 0.95f, pale);
        write(CStr(gGroupInfo_CurPoint), 1210, top + 10, 190, 1, gold, Draw2F::Middle);

        write(TxtF::Group_Asset, 1470, 195, 360, 0.95f, pale);
        // Back to the top for the funds, which have the third column to themselves.
        top = 255;
        for (const auto& [badge, amount] : {std::pair(&Texicon_pcoin, gGroupInfo_Gold), {&Texicon_gem, gGroupInfo_Coin},
                                            {&Texicon_gcoin, gGroupInfo_Credits}}) {
            Draw2F::DrawTex8(*badge, 1470, float(top), 60, 60, 56, 56);
            write(CStr(amount), 1545, top + 4, 280, 1.1f);
            top += 74;
        }
        // Who leads: the player herself, or another once the members are known.
        const int row = memberRow(gGroupInfo_UserID);
        const bool isOwn = gGroupInfo_UserID == gUserID;
        // The player's own portrait needs no member list, so isOwn is asked first. For another
        // leader the row must be found: row 0 means the members aren't there yet, and then nothing
        // is drawn.
        if (isOwn || row > 0) DrawUserGirl(1, 1480, 485, isOwn ? gGirlNo : toInt(gGroupMember_FBID[row]));
    }

    // Whoever may not do something doesn't see its button.
    void drawActions() {
        constexpr int width = 415;
        int place = 0;
        // Four to a line, counting those drawn: place 5 gives x = 95 + 437 = 532 and y = 845 + 100
        // = 945. A leader with other members sees eight buttons, which fill both lines; a plain
        // member sees four, which fill one.
        const auto next = [&](LabelledButton& button, const std::string& label, const Texture& picture) {
            button.draw(95 + place % 4 * (width + 22), 845 + place / 4 * 100, width, label, picture);
            ++place;
        };
        // Compares positions by rank, so their numbers must stay in order of rank.
        const bool leads = gGRPPosition >= SubLeader;
        next(memberList, TxtF::Group_Member, Texbtn_yellow1);
        if (leads) next(requestList, TxtF::Group_RequestTrainer + " " + CStr(gGroupInfo_InviteMember), Texbtn_yellow1);
        next(ranking, TxtF::Record_Group_NoofG1, Texbtn_blue1);
        next(help, TxtF::Group_Help_Title, Texbtn_blue1);
        if (leads) {
            // The state chooses both the words and the colour: the flag is an argument of the
            // message.
            next(recruiting, TxtF::getMsg("Group_Recruiting", {gGroupInfo_InviteOpen}),
                 gGroupInfo_InviteOpen ? Texbtn_yellow1 : Texbtn_blue1);
        }
        if (leads) next(notice, TxtF::Group_PrivateNotice, Texbtn_blue1);
        // Paying out needs somebody besides the leader, so a count of 1 hides the button.
        if (gGRPPosition == Leader && gGroupInfo_Member > 1) next(payment, TxtF::Group_LeaderPaid, Texbtn_blue1);
        next(quit, TxtF::getMsg("Group_Leave"), Texbtn_red);
    }

    void drawRequests() {
        write(TxtF::Group_RequestTrainer, 200, 90, 1000, 1.2f);
        invite.draw(1400, 72, 440, TxtF::Group_InviteGRPID, Texbtn_yellow1);
        // Six columns for one name, three figures and two buttons. Portrait and flag stand in the
        // name's column.
        const ListColumn columns[] = {{TxtF::User_Name, 640}, {"", 160, &Texicon_int}, {"", 160, &Texicon_gi},
                                      {"", 160, &Texicon_gii}, {TxtF::Friend_ConfirmInvite, 290},
                                      {TxtF::Friend_RejectInvite, 290}};
        requests.begin({85, 180, 1750, 860}, columns, tables::size(joinRequests) - 1);
        while (const int row = requests.next()) {
            requests.bar().portrait(gGroupRequest_FBID[row]).flag(gGroupRequest_Region[row]).text(gGroupRequest_UserName[row]);
            requests.number(gGroupRequest_INT[row]).number(gGroupRequest_G1[row]).number(gGroupRequest_G2[row]);
            // Both buttons are kept per row; releaseRequests() tests them in this order.
            requests.button(ButGroupRequest_Accept[row], Texbtn_yellow1, TxtF::Friend_ConfirmInvite);
            requests.button(ButGroupRequest_Delete[row], Texbtn_red, TxtF::Friend_RejectInvite);
        }
        requests.end("List_NoRequests");
    }

    // Touch.

    void whenIdle() override {
        // Reads and clears the flag in one step, so one quit leads back once and not again at the
        // next idle moment.
        if (std::exchange(gConfirmQuitGroupProcess, false)) LoadingBoxF::BackScene(1);
    }

    void Back_Process() override {
        // These two are the first pages, from which back leaves the scene.
        if (gUserGroupInfo == ToJoin || gUserGroupInfo == Own) return LoadingBoxF::BackScene(1);
        // The details of a fight lead back to the list of fights. From elsewhere the first page is
        // chosen by the id as it is now, so a player who has lost her syndicate meanwhile comes to
        // the list of those to join.
        gUserGroupInfo = gUserGroupInfo == FightDetail ? int(Fights) : gGRPID != 0 ? int(Own) : int(ToJoin);
    }

    void MouseUp() override {
        // Comes first and returns, so a tap on back can't also reach something in the view.
        if (back.tapped(SoundF::AudClose)) return Back_Process();
        switch (gUserGroupInfo) {
        case ToJoin: return releaseToJoin();
        case Own: return releaseOwn();
        case Requests: return releaseRequests();
        case Members: return memberView.release();
        case Ranking: return syndicateRanking.release();
        case Help: return helpView.release();
        default: break;
        }
    }

    void releaseToJoin() {
        if (create.tapped(SoundF::AudSelect)) return PrepareInputGroupName();
        for (int row = 1; row < tables::size(syndicatesToJoin); ++row) {
            if (!popup::tapped(ButGroupList_Invite[row], SoundF::AudSelect)) continue;
            // N03 sends this id, and its result takes the same id off the list. It is kept as an
            // id because the rows may have moved by the time the reply arrives.
            gGroupAddRequestID = gGroupList_ID[row];
            // Returning ends the walk through the table at the first row tapped.
            return NetProcessF::raise("N03");
        }
    }

    void releaseOwn() {
        if (memberList.tapped(SoundF::AudSelect)) PrepareMemberList(false);
        if (requestList.tapped(SoundF::AudSelect)) PrepareGroupRequestList();
        if (ranking.tapped(SoundF::AudClose)) syndicateRanking.open();
        if (help.tapped(SoundF::AudSelect)) gUserGroupInfo = Help;
        if (notice.tapped(SoundF::AudSelect)) askForNotice();
        if (payment.tapped(SoundF::AudSelect)) askForPayment();
        if (quit.tapped(SoundF::AudSelect)) askToQuit();
        // The type tells Result_GroupChangeInfo() which of the two settings was changed. The new
        // value is the opposite of the present one, 0 becoming 1 and anything else 0, and it is
        // put aside: gGroupInfo_InviteOpen changes when the reply has come.
        if (recruiting.tapped(SoundF::AudSelect)) {
            gGroupChangeInfo_Type = Recruiting;
            gGroupChangeInfo_InviteOpen = gGroupInfo_InviteOpen == 0;
            NetProcessF::raise("N06");
        }
    }

    void releaseRequests() {
        if (invite.tapped(SoundF::AudSelect)) return PrepareInviteFromGRPID();
        for (int row = 1; row < tables::size(joinRequests); ++row) {
            if (popup::tapped(ButGroupRequest_Accept[row], SoundF::AudSelect)) {
                // Accepting goes through PrepareRequestAccept(), while rejecting raises its
                // request at once. In both cases the id is set first, since the request is written
                // from it.
                gGroupRequestAccept_UserID = gGroupRequest_UserID[row];
                return PrepareRequestAccept();
            }
            if (popup::tapped(ButGroupRequest_Delete[row], SoundF::AudSelect)) {
                gGroupRequestDelete_UserID = gGroupRequest_UserID[row];
                return NetProcessF::raise("N07");
            }
        }
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace UserGroupF
