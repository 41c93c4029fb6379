// The members of the syndicate, and the help on what they may do.
#include "gui/caption.h"
#include "gui/draw.h"
#include "gui/textures.h"
#include "screen/widgets/lumar.h"
#include "social/mail.h"
#include "social/syndicate_views.h"
#include "state/frame.h"
#include "state/records.h"
#include "text/txtf.h"

#include <algorithm>
#include <span>

using namespace PubF;

namespace UserGroupF {
namespace {

using Figures = const List<std::int64_t>*;

// What a record shows of a member: four columns in the list, and all of it beside the selected one.
struct Shown {
    // Holds one column of figures and the picture that heads it. Either big or small is set in
    // each table entry below, and of() depends on that: with big null it reads small without a
    // further test.
    const Texture* badge;
    Figures big;
    const List<int>* small = nullptr;        // of the season
    // The int of the season's columns widens to 64 bits here, so the drawing code needs no second
    // path.
    std::int64_t of(int member) const { return big ? (*big)[member] : (*small)[member]; }
};
const Shown raceResults[] = {
    {&Texicon_int, &gGroupMember_INT},   {&Texicon_gi, &gGroupMember_G1},      {&Texicon_gii, &gGroupMember_G2},
    {&Texicon_giii, &gGroupMember_G3},   {&Texicon_w, &gGroupMember_First},    {&Texicon_2nd, &gGroupMember_Second},
    {&Texicon_3th, &gGroupMember_Third}, {&Texicon_x, &gGroupMember_Lost}};
// The order matters. The first three are what the member paid in and are the ones the list shows;
// the last three are what was paid out. drawSelected() splits the six into two columns of three,
// under "earn" and "take".
const Shown contributions[] = {
    {&Texicon_pcoin, &gGroupMember_GoldIn},  {&Texicon_gem, &gGroupMember_CoinIn},  {&Texicon_gcoin, &gGroupMember_CreditsIn},
    {&Texicon_pcoin, &gGroupMember_GoldOut}, {&Texicon_gem, &gGroupMember_CoinOut}, {&Texicon_gcoin, &gGroupMember_CreditsOut}};
// Four entries are the least a record other than the contributions may have, since
// MemberView::draw() reads record[0] to record[3].
const Shown ownersRecord[] = {{&Texicon_int, &gGroupMember_UserINT}, {&Texicon_gi, &gGroupMember_UserG1},
                              {&Texicon_gii, &gGroupMember_UserG2}, {&Texicon_giii, &gGroupMember_UserG3}};
const Shown thisSeason[] = {
    {&Texicon_point, nullptr, &gGroupMember_CurPoint}, {&Texicon_gi, nullptr, &gGroupMember_CurG1},
    {&Texicon_gii, nullptr, &gGroupMember_CurG2},      {&Texicon_giii, nullptr, &gGroupMember_CurG3},
    {&Texicon_w, nullptr, &gGroupMember_CurFirst},     {&Texicon_2nd, nullptr, &gGroupMember_CurSecond},
    {&Texicon_3th, nullptr, &gGroupMember_CurThird},   {&Texicon_x, nullptr, &gGroupMember_CurLost}};
const Shown competition[] = {
    {&Texicon_point, &gGroupMember_Point_Champ}, {&Texicon_gi, &gGroupMember_G1_Champ},
    {&Texicon_gii, &gGroupMember_G2_Champ},      {&Texicon_giii, &gGroupMember_G3_Champ},
    {&Texicon_w, &gGroupMember_First_Champ},     {&Texicon_2nd, &gGroupMember_Second_Champ},
    {&Texicon_3th, &gGroupMember_Third_Champ},   {&Texicon_x, &gGroupMember_Lost_Champ}};

// Both the list and the panel of the selected member take their figures from here, so they show
// the same record. An unknown value falls back to the race results.
std::span<const Shown> shownRecord() {
    switch (gField_Group_Record) {
    case Contributions: return contributions;
    case OwnersRecord: return ownersRecord;
    case ThisSeason: return thisSeason;
    case Competition: return competition;
    default: return raceResults;
    }
}

const std::string& recordTitle() {
    const std::string* titles[] = {&TxtF::Group_Title1, &TxtF::Group_Title2, &TxtF::Group_Title3, &TxtF::Group_Title4,
                                   &TxtF::Group_Title5};
    // The records count from one and the array from zero, hence the minus one. The clamp keeps the
    // index inside the five titles whatever the field holds.
    return *titles[std::clamp(gField_Group_Record, int(RaceResults), int(Competition)) - 1];
}

// The selection is kept as a user id and turned into a row here, so it survives sorting and
// deletion. If that user isn't in the list, row 1 stands in. With nobody listed, size 1 gives
// min(0, 1) = 0, which draw() takes as no selection.
int selectedMember() {
    const int row = memberRow(gSelectGroupMember);
    return row ? row : std::min(tables::size(members) - 1, 1);
}

// The label is a reference to the text itself, so a text that is loaded or changed after this
// table was built is still the one drawn.
struct ActionButton {
    Action action;
    const std::string& label;
    void (*ask)(int member);
};
// An entry's place here is also its button's place in MemberView::actions: drawSelected() and
// release() use one index for both. Keep the two equally long when adding an action. Two entries
// ask for the position Senior, one as a rise and one as a descent; isOpen() decides which of them
// appears.
const ActionButton actionButtons[] = {
    {Action::ChangeLeader, TxtF::Group_ChangeLeader, askForNewLeader},
    {Action::Remove, TxtF::Group_Delete, askToRemove},
    {Action::UpSubLeader, TxtF::Group_UpSubLeader, [](int member) { askForPosition(member, SubLeader); }},
    {Action::UpSenior, TxtF::Group_UpSenior, [](int member) { askForPosition(member, Senior); }},
    {Action::DownSenior, TxtF::Group_DownSenior, [](int member) { askForPosition(member, Senior); }},
    {Action::DownNormal, TxtF::Group_DownNormal, [](int member) { askForPosition(member, PlainMember); }},
};

constexpr int records = 3;                   // of the syndicate: GI wins, all results, the competition

void turn(int by) {
    // Steps round the records from 1 to Competition. Adding Competition before the remainder keeps
    // the number from going negative: one step back from 1 gives (1 - 1 - 1 + Competition) %
    // Competition + 1, which is Competition, and one step on from there gives 1.
    gField_Group_Record = (gField_Group_Record - 1 + by + Competition) % Competition + 1;
    SortGroupMemberList();
}

}  // namespace

void LabelledButton::draw(int left, int top, int width, std::string_view label, const Texture& picture) {
    constexpr int height = 90;
    button.draw(left, top, width, height, picture);
    // The caption sits three units higher than the picture, though it gets the same height.
    ButtonF::drawCaption(label, float(left), float(top - 3), float(width), height, 0.95f);
}

void write(std::string_view text, int left, int top, int width, float size, const Color& color,
           Draw2F::Alignment alignment) {
    // The text is fitted to the width given and a fixed height of 50, so a long name can't run
    // into its neighbour. The syndicate scene writes its lines with this too.
    Draw2F::drawFitted(text, float(left), float(top), float(width), 50, {size, Draw2F::Plain}, color, alignment);
}

void MemberView::draw() {
    constexpr int middle = 885;
    previous.draw(middle - 260, 180, Texbtn_arrow_l);
    write(recordTitle(), middle - 200, 183, 400, 1.05f, gold, Draw2F::Middle);
    next.draw(middle + 212, 180, Texbtn_arrow_r);

    const std::span<const Shown> record = shownRecord();
    // The last four headings have no words; their badges come from the record shown and are filled
    // in below.
    ListColumn columns[] = {{TxtF::Group_MemberGrade, 190}, {TxtF::User_Name, 440},
                            {"", 125}, {"", 125}, {"", 125}, {"", 125}};
    // The contributions fill three columns, the paid-in amounts, and the span handed to the list
    // then ends after five columns instead of six. The paid-out amounts appear beside the selected
    // member.
    const std::size_t figures = gField_Group_Record == Contributions ? 3 : 4;
    for (std::size_t i = 0; i < figures; ++i) columns[2 + i].badge = record[i].badge;
    // Row 0 of the table is no member, so the count is one less than its size, and next() can
    // return 0 to end the loop.
    list.begin({85, 240, 1170, 800}, std::span(columns).first(2 + figures), tables::size(members) - 1);
    const int selected = selectedMember();
    while (const int row = list.next()) {
        const bool isOwn = gGroupMember_UserID[row] == gUserID;
        list.bar(row == selected ? ListView::Selected : ListView::Plain, isOwn);
        list.text(TxtF::Group_Grade[gGroupMember_Position[row]]);
        // The portrait has no column of its own: it shares the one of the name that follows. The
        // cells must come in the order of the columns above.
        list.portrait(gGroupMember_FBID[row]).text(gGroupMember_UserName[row]);
        for (std::size_t i = 0; i < figures; ++i) list.number(record[i].of(row));
        // release() later tests this same button for the row.
        list.select(ButGroupMember_Select[row]);
    }
    list.end();
    if (selected > 0) drawSelected(selected);
    if (gGRPPosition == Leader) drawDeletion();
}

void MemberView::drawSelected(int member) {
    constexpr int left = 1290, width = 540;
    DrawUserGirl(2, left, 180, toInt(gGroupMember_FBID[member]));
    write(gGroupMember_UserName[member], left + 150, 190, 380, 1.1f);
    DrawFlag(gGroupMember_Region[member], left + 150, 245, 56, 56);
    write(TxtF::Group_Grade[gGroupMember_Position[member]], left + 220, 248, 310, 0.95f, gold);

    int place = 0;
    const std::span<const Shown> record = shownRecord();
    const bool money = gField_Group_Record == Contributions;
    if (money) {
        write(TxtF::Group_Earn, left, 325, 250, 0.85f, pale);
        write(TxtF::Group_Take, left + 270, 325, 250, 0.85f, pale);
    }
    for (const Shown& each : record) {
        // Down, then the second column.
        const int column = money ? place / 3 : place / 4, line = money ? place % 3 : place % 4, x = left + 270 * column;
        const int y = (money ? 380 : 330) + 56 * line;
        Draw2F::DrawTex8(*each.badge, float(x), float(y), 70, 50, 62, money || each.badge == &Texicon_point ? 46 : 34);
        write(CStr(each.of(member)), x + 85, y, 170, 0.95f);
        ++place;
    }

    int button = 0;
    // Lays the buttons out two to a line. The count rises with a button that is drawn, so those
    // left out leave no gap: the fourth, button = 3, goes to x = 1290 + 274 = 1564 and y = 575 +
    // 100 = 675.
    const auto next = [&](LabelledButton& each, std::string_view label, const Texture& picture) {
        each.draw(left + button % 2 * (width / 2 + 4), 575 + button / 2 * 100, width / 2 - 4, label, picture);
        ++button;
    };
    // Nobody gets a button to write to herself.
    if (gGroupMember_UserID[member] != gUserID) next(mail, TxtF::Mail_NewMail, Texbtn_blue1);
    for (std::size_t i = 0; i < actions.size(); ++i) {
        const ActionButton& each = actionButtons[i];
        // What may be done depends on the action and on the position of the selected member.
        if (!isOpen(each.action, gGroupMember_Position[member])) continue;
        next(actions[i], each.label, each.action == Action::Remove ? Texbtn_red : Texbtn_yellow1);
    }
}

// The leader may delete the syndicate's records: the left button names one after the other.
void MemberView::drawDeletion() {
    // The number goes into the message as its argument and is also shown as a count, such as
    // "2/3".
    const std::string name = TxtF::getMsg("Group_RecordName", {record}) + " " + CStr(record) + "/" + CStr(records);
    nextRecord.draw(1290, 940, 350, name, Texbtn_blue1);
    deleteRecord.draw(1648, 940, 182, TxtF::Mail_Delete, Texbtn_red);
}

void MemberView::release() {
    if (previous.tapped(SoundF::AudClick)) turn(-1);
    if (next.tapped(SoundF::AudClick)) turn(1);
    // Looked up after the arrows were handled, because turn() sorts the list and a row taken
    // before it could then belong to someone else. The ask functions are given this row.
    const int member = selectedMember();
    for (std::size_t i = 0; i < actions.size(); ++i)
        if (actions[i].tapped(SoundF::AudSelect)) return actionButtons[i].ask(member);
    if (mail.tapped(SoundF::AudSelect)) MailF::write(CStr(gGroupMember_UserID[member]), gGroupMember_UserName[member]);
    // Runs 1, 2, 3 and back to 1. The number shown is the one deleteRecord asks about.
    if (nextRecord.tapped(SoundF::AudSelect)) record = record % records + 1;
    if (deleteRecord.tapped(SoundF::AudSelect)) askToDeleteRecord(record);
    // Starts at 1 to leave out row 0. The user id is stored, not the row, which is what
    // selectedMember() expects.
    for (int row = 1; row < tables::size(members); ++row)
        if (popup::tapped(ButGroupMember_Select[row], SoundF::AudClose)) gSelectGroupMember = gGroupMember_UserID[row];
}

// Help.

namespace {
// The position buttons stand in this order, and release() uses the same index to find which
// position was chosen.
constexpr int helped[] = {Leader, SubLeader, Senior, PlainMember};
}

void HelpView::draw() {
    constexpr int left = 150, right = 1020, width = 790;
    constexpr Color ink{0.2f, 0.12f, 0.06f, 1};
    Draw2F::DrawTex1(Texbase_ipad, 63, 165, 1794, 898);
    write(TxtF::Group_Help_Title, left, 195, width, 1.2f, ink);
    for (std::size_t i = 0; i < positions.size(); ++i) {
        const Texture& picture = helped[i] == shown ? Texbtn_yellow1 : Texbtn_blue1;
        positions[i].draw(left + 202 * int(i), 260, 195, TxtF::Group_Grade[helped[i]], picture);
    }

    // Writes a block of texts downwards and returns where it ended. Each step is the height the
    // text really took plus 12, so texts that wrap push the next ones down. Empty ones are passed
    // over and leave no space.
    const auto lines = [&](int x, int top, const auto& texts) {
        for (const std::string& line : texts.v) {
            if (line.empty()) continue;
            top += 12 + Draw2F::DrawText1(line, float(x), float(top), width, 300, {0.95f, Draw2F::Plain}, ink,
                                          Draw2F::UpperLeft, true).height;
        }
        return top;
    };
    switch (shown) {
    case Leader: lines(left, 375, TxtF::Group_Rule_Pos9); break;
    case SubLeader: lines(left, 375, TxtF::Group_Rule_Pos8); break;
    case Senior: lines(left, 375, TxtF::Group_Rule_Pos1); break;
    default: lines(left, 375, TxtF::Group_Rule_Pos0);
    }
    // What follows in the right column starts below the last bonus text, so its place depends on
    // how long those texts are.
    int top = lines(right, 205, TxtF::Group_Win_Bonus) + 20;

    // The next level: what it takes, and what it brings.
    getGroupNewLevel(gGroupInfo_Level);
    // getGroupNewLevel() has just set the gGroupUp values. With no GI wins asked for, there is no
    // next level to describe and the column ends here.
    if (gGroupUp_NoofG1 == 0) return;
    write("Lv." + CStr(gGroupInfo_Level + 1), right, top, 200, 1.1f, ink);
    // The row is moved down inside the call, so the badge and the count after it share the new
    // height.
    write(TxtF::Group_UpCondition, right, top += 55, 330, 0.95f, ink);
    Draw2F::DrawTex8(Texicon_gi, right + 340, float(top), 70, 50, 62, 34);
    // Capped at what is needed: 12 wins where 10 are asked for show as "10 / 10".
    const std::int64_t wins = std::min<std::int64_t>(gGroupInfo_G1, gGroupUp_NoofG1);
    write(CStr(wins) + " / " + CStr(gGroupUp_NoofG1), right + 425, top, 300, 1, ink);
    write(TxtF::Group_UpTitle, right, top += 55, 330, 0.95f, ink);
    write(TxtF::Group_UpMember + " " + CStr(gGroupUp_MaxMember), right + 340, top, 440, 1, ink);
    top += 55;
    int x = right + 340;
    for (const auto& [badge, amount] : {std::pair(&Texicon_gcoin, gGroupUp_Credits), {&Texicon_gem, gGroupUp_Coin},
                                        {&Texicon_pcoin, gGroupUp_Gold}}) {
        // An amount of zero is left out and x stays where it is, so the rest close up: without the
        // first, the second begins at 1020 + 340 = 1360.
        if (amount == 0) continue;
        Draw2F::DrawTex8(*badge, float(x), float(top), 50, 50, 60, 60);
        write(CStr(amount), x + 56, top, 95, 0.95f, ink);
        x += 155;
    }
}

void HelpView::release() {
    for (std::size_t i = 0; i < positions.size(); ++i)
        if (positions[i].tapped(SoundF::AudSelect)) shown = helped[i];
}

}  // namespace UserGroupF
