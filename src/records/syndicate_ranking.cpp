// The ranking of all syndicates by their GI wins, which the syndicate screen shows.
#include "records/social_views.h"

#include "gui/draw.h"
#include "gui/textures.h"
#include "records/cards.h"
#include "records/rankings.h"
#include "social/list_view.h"
#include "social/syndicate_views.h"
#include "state/records.h"
#include "text/txtf.h"

using namespace PubF;

namespace UserGroupF {
namespace {

ListView list;
List<But> ButRecordGroupNoofG1_Select;
int selected = 1;
int askedAt = 0;                             // how many rows there were when more were asked for

void drawSelected() {
    constexpr int left = 1330;
    if (selected < 1 || selected > rankingGroupNoofG1.rows()) return;
    write(gRecordGroupNoofG1_GRPName[selected], left, 190, 500, 1.1f, gold);
    int place = 0;
    for (const auto& [badge, figures] :
         {std::pair(&Texicon_int, &gRecordGroupNoofG1_INT), {&Texicon_gi, &gRecordGroupNoofG1_G1},
          {&Texicon_gii, &gRecordGroupNoofG1_G2}, {&Texicon_giii, &gRecordGroupNoofG1_G3},
          {&Texicon_w, &gRecordGroupNoofG1_First}, {&Texicon_2nd, &gRecordGroupNoofG1_Second},
          {&Texicon_3th, &gRecordGroupNoofG1_Third}, {&Texicon_x, &gRecordGroupNoofG1_Lost},
          {&Texicon_pcoin, &gRecordGroupNoofG1_Gold}, {&Texicon_gem, &gRecordGroupNoofG1_Coin},
          {&Texicon_gcoin, &gRecordGroupNoofG1_Credits}}) {
        const int y = 270 + 62 * place;
        Draw2F::DrawTex8(*badge, left, float(y), 76, 50, place < 8 ? 66 : 48, place < 8 ? 36 : 48);
        write(CStr((*figures)[selected]), left + 100, y, 380, 1);
        ++place;
    }
}

}  // namespace

void openRanking() {
    list.toStart();
    selected = 1;
    askedAt = 0;
    Load_RecordGroupNoofG1(true);
    gUserGroupInfo = Ranking;
}

void drawRanking() {
    write(TxtF::Record_Group_NoofG1, 200, 90, 1000, 1.2f);
    const ListColumn columns[] = {{TxtF::Race_ResultNo, 90}, {TxtF::User_GroupName, 430}, {TxtF::Group_Grade[Leader], 290},
                                  {"Lv.", 90}, {TxtF::Group_Member, 140}, {"", 130, &Texicon_gi}};
    ButRecordGroupNoofG1_Select.resize(rankingGroupNoofG1.rows() + 1);
    constexpr engine::Rect area{85, 180, 1210, 860};
    list.begin(area, columns, rankingGroupNoofG1.rows());
    while (const int row = list.next()) {
        const bool isOwn = gGRPID != 0 && gRecordGroupNoofG1_GRPID[row] == gGRPID;
        list.bar(row == selected ? ListView::Selected : ListView::Plain, isOwn).number(gRecordGroupNoofG1_Count[row]);
        list.flag(gRecordGroupNoofG1_Region[row]).text(gRecordGroupNoofG1_GRPName[row]);
        list.text(gRecordGroupNoofG1_UserName[row]).number(gRecordGroupNoofG1_Level[row]);
        list.text(CStr(gRecordGroupNoofG1_Member[row]) + "/" + CStr(gRecordGroupNoofG1_MaxMember[row]));
        list.number(gRecordGroupNoofG1_G1[row]);
        list.select(ButRecordGroupNoofG1_Select[row]);
    }
    list.end();
    if (rankingGroupNoofG1.rows() == 0) RecordF::drawWhyEmpty(rankingGroupNoofG1, area);
    drawSelected();
}

void releaseRanking() {
    const int rows = rankingGroupNoofG1.rows();
    for (int row = 1; row <= rows; ++row)
        if (popup::tapped(ButRecordGroupNoofG1_Select[row], SoundF::AudClose)) selected = row;
    // The next page once the end has come into sight; one that failed isn't asked for again and again.
    if (rankingGroupNoofG1.start == 0 || rows == askedAt || !list.atEnd()) return;
    askedAt = rows;
    Load_RecordGroupNoofG1(false);
}

}  // namespace UserGroupF
