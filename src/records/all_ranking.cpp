// How the player's ranks have changed.
#include "records/all_ranking.h"

#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "records/race_events.h"
#include "screen/popup.h"
#include "screen/widgets/ability.h"
#include "state/records.h"
#include "text/txtf.h"

#include <array>

using namespace PubF;

namespace AllRankingF {
namespace {

using Draw2F::DrawTex1;
using engine::Color;

// The table's order is the order on the panel; `event` is the index into the rank tables.
struct Row {
    int event;
    std::string_view icon;
    const Texture* title;
};
constexpr Row rows[] = {
    {4, "Ranking/icon_gichamp", &Texranking_title2},
    {5, "Ranking/icon_seasoncomp", &Texranking_title1},
    {2, "Ranking/icon_giichamp", &Texranking_title3},
    {3, "Ranking/icon_champoflumar", &Texranking_title5},
};

popup::Panel panel("AllRanking", gShowAllRanking);
Texture bar;
// Shares its index with `rows`: icons[i] belongs to rows[i].
std::array<Texture, std::size(rows)> icons;

void drawRank(int left, int top, int before, int now) {
    // 0 means no rank, so it can't be compared like a number. From 0 to 12 is better, from 5 to 9
    // is worse; from 5 to 5, or from 5 to 0, is neither and shows a grey dash without an arrow.
    const bool better = now >= 1 && (now < before || before == 0), worse = now > before && before != 0;
    const std::string text = TxtF::AllRanking_Rank + (better || worse ? " " + CStr(now) : " - ");
    const Color color = better ? Color{0, 0, 1, 1} : worse ? Color{1, 0, 0, 1} : Color{0.5f, 0.5f, 0.5f, 1};
    Draw2F::drawFitted(text, float(left + 1050), float(top + 60), 225, 52, {1.3f}, color, Draw2F::MiddleLeft);
    if (better || worse) Draw_UpDownArrow(left + 1280, top + 50, before, now);
}

}  // namespace

// Loads the pictures before the panel opens, as drawing uses them straight away.
void Start_AllRanking() {
    bar = ownPicture("Ranking/base_currentrankingbar");
    for (std::size_t i = 0; i < icons.size(); ++i) icons[i] = ownPicture(rows[i].icon);
    panel.open();
}

void Draw_AllRanking(float) {
    if (!gShowAllRanking) return;
    if (panel.beginLarge()) {
        DrawTex1(Texwinner_bar, 614, 125);
        Draw2F::drawFitted(TxtF::AllRanking_Title, 614, 125, 692, 76, {1.1f}, {1, 1, 1, 1}, Draw2F::Middle, 192);
        int top = 220;
        constexpr int left = 230;
        // Both counters advance together: the bars begin at 220, 385, 550 and 715.
        for (std::size_t i = 0; i < icons.size(); ++i, top += 165) {
            DrawTex1(bar, left, float(top));
            DrawTex1(icons[i], left - 20, float(top + 10));
            DrawTex1(*rows[i].title, left + 150, float(top + 44));
            // The old rank goes in first, then the present one; swapped, every rise would look
            // like a fall.
            const int event = rows[i].event;
            drawRank(left, top, RecordF::gRaceEvents_OldRankNo[event], RecordF::gRaceEvents_RankNo[event]);
        }
    }
    // The result isn't needed, as the rows have nothing to tap.
    panel.takesTouch();
}

}  // namespace AllRankingF
