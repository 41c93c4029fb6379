// Rankings as cards.
#include "records/cards.h"

#include "engine/log.h"
#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "records/race_events.h"
#include "records/rankings.h"
#include "records/record.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/race.h"
#include "state/waiting.h"
#include "text/txtf.h"

#include <algorithm>
#include <array>
#include <utility>

using namespace PubF;

namespace RecordF {
namespace {

using Draw2F::DrawTex1, Draw2F::DrawText1, Draw2F::fitted, Draw2F::Middle, Draw2F::MiddleLeft;
using engine::Color;
using Names = const List<std::string>*;
using Numbers = const List<std::int64_t>*;
using Levels = const List<int>*;

constexpr Color black{0, 0, 0, 1}, white{1, 1, 1, 1}, blue{0, 0, 1, 1};
constexpr Color paleBlue{0.5f, 0.85f, 1, 1};  // on the dark badge of a rank
// Card n begins at 130 * n - 10 in the list: the first at -10, the fourth at 380. Drawing, the
// choice of the first visible card and the test for the list's end all count with `step`.
constexpr int step = 130, above = -10;       // from card to card, and where the first begins

Texture partitions, shade, playersBar;
// The index is the row for the podium, so the order in loadCardPictures() has to stay: other,
// first, second, third.
std::array<Texture, 4> bars;                 // of the first three, and 0 of all others

// Pointers to whole columns, each indexed by row. A null pointer means that the ranking has no
// such column.
struct Results {
    Numbers Point = nullptr, INT = nullptr, G1 = nullptr, G2 = nullptr, G3 = nullptr;
    Numbers First = nullptr, Second = nullptr, Third = nullptr, Lost = nullptr;
};
// Gives null both for None and for a column that the ranking lacks. There is no default case, so a
// compiler that warns about unhandled enumerators can point out a new column.
Numbers listOf(const Results& results, RecordColumn column) {
    switch (column) {
        case RecordColumn::None: break;
        case RecordColumn::Score: return results.Point;
        case RecordColumn::INT: return results.INT;
        case RecordColumn::GI: return results.G1;
        case RecordColumn::GII: return results.G2;
        case RecordColumn::GIII: return results.G3;
        case RecordColumn::First: return results.First;
        case RecordColumn::Second: return results.Second;
        case RecordColumn::Third: return results.Third;
        case RecordColumn::Lost: return results.Lost;
    }
    return nullptr;
}

// Describes how one ranking is shown. It points to the lists instead of holding values, so the
// table can stay constant while replies refill them. One row number is valid in all the lists of
// an entry, which therefore have to be filled together.
struct Cards {
    const Ranking* ranking;
    int header;                              // the type of its header
    const Texture* title = nullptr;          // none: no title and no line about the event
    Names owners;
    Names portraits = nullptr;               // the owner's, as text or as a number;
    Levels girls = nullptr;
    Names lumars = nullptr;                  // or that of the Lumar
    Levels grade = nullptr, cardClass = nullptr, advanced = nullptr, region = nullptr, picture = nullptr;
    Results results;
    Numbers inSeason = nullptr;              // the points of the season that runs
    Levels ranks = nullptr;                  // where the last row may be far behind the one before
};

// The macros paste a list's prefix to its column names. They expand to designated initialisers,
// which C++ wants in the order of the members, so moving a field in Cards or Results means moving
// it here too.
#define OWNERS(P) .owners = &P##UserName, .portraits = &P##FBID
// Sets no portraits: drawPortrait() takes the Lumar's look from `picture` and the four lists
// beside it.
#define LUMARS(P, name)                                                                                                 \
    .owners = &P##UserName, .lumars = &P##name, .grade = &P##Grade, .cardClass = &P##GradePer, .advanced = &P##Up,      \
    .region = &P##Region, .picture = &P##PicNo
#define RACES(P)                                                                                                        \
    .G1 = &P##G1, .G2 = &P##G2, .G3 = &P##G3, .First = &P##First, .Second = &P##Second, .Third = &P##Third,             \
    .Lost = &P##Lost

// An entry is found by the address of its ranking. A ranking without an entry can't be drawn as
// cards; `title` also decides whether rewards may replace the figures.
const Cards all[] = {
    {.ranking = &rankingUserChampG1, .header = 4, .title = &Texranking_title2, OWNERS(gRecordUserChampG1_),
     .results = {RACES(gRecordUserChampG1_)}},
    {.ranking = &rankingUserChampG1History, .header = 4, .title = &Texranking_title2, OWNERS(gRecordUserChampG1History_),
     .results = {RACES(gRecordUserChampG1History_)}},
    {.ranking = &rankingUserChamp, .header = 5, .title = &Texranking_title1, OWNERS(gRecordUserChamp_),
     .results = {.Point = &gRecordUserChamp_Point, RACES(gRecordUserChamp_)}, .inSeason = &gRecordUserChamp_CurPoint},
    {.ranking = &rankingUserChampHistory, .header = 5, .title = &Texranking_title1, OWNERS(gRecordUserChampHistory_),
     .results = {.Point = &gRecordUserChampHistory_Point, RACES(gRecordUserChampHistory_)}},
    {.ranking = &rankingNewUserChampG1, .header = 3, .title = &Texranking_title3, OWNERS(gRecordNewUserChampG1_),
     .results = {RACES(gRecordNewUserChampG1_)}, .ranks = &gRecordNewUserChampG1_Count},
    {.ranking = &rankingNewUserChampG1History, .header = 3, .title = &Texranking_title3,
     OWNERS(gRecordNewUserChampG1History_), .results = {RACES(gRecordNewUserChampG1History_)}},
    {.ranking = &rankingNewHorseChampG1, .header = 3, .title = &Texranking_title5,
     LUMARS(gRecordNewHorseChampG1_, HORName), .results = {RACES(gRecordNewHorseChampG1_)}},
    {.ranking = &rankingNewHorseChampG1History, .header = 3, .title = &Texranking_title5,
     LUMARS(gRecordNewHorseChampG1History_, HORName), .results = {RACES(gRecordNewHorseChampG1History_)}},
    {.ranking = &UserInfoF::rankingUserWorldRank, .header = 1, .owners = &UserInfoF::gRecordUserWorldRank_UserName,
     .girls = &UserInfoF::gRecordUserWorldRank_GirlNo,
     .results = {.INT = &UserInfoF::gRecordUserWorldRank_INT, .G1 = &UserInfoF::gRecordUserWorldRank_G1,
                 .G2 = &UserInfoF::gRecordUserWorldRank_G2, .G3 = &UserInfoF::gRecordUserWorldRank_G3}},
    {.ranking = &UserInfoF::rankingUserRegionRank, .header = 1, OWNERS(UserInfoF::gRecordUserRegionRank_),
     .results = {.INT = &UserInfoF::gRecordUserRegionRank_INT, .G1 = &UserInfoF::gRecordUserRegionRank_G1,
                 .G2 = &UserInfoF::gRecordUserRegionRank_G2, .G3 = &UserInfoF::gRecordUserRegionRank_G3}},
    {.ranking = &ChatF::rankingTopTrainerCur, .header = 5, OWNERS(ChatF::gRecordTopTrainerCur_),
     .results = {.Point = &ChatF::gRecordTopTrainerCur_Point, RACES(ChatF::gRecordTopTrainerCur_)}},
    {.ranking = &ChatF::rankingTopTrainerPrev, .header = 5, OWNERS(ChatF::gRecordTopTrainerPrev_),
     .results = {.Point = &ChatF::gRecordTopTrainerPrev_Point, RACES(ChatF::gRecordTopTrainerPrev_)}},
    {.ranking = &ChatF::rankingTopHorseCur, .header = 5, LUMARS(ChatF::gRecordTopHorseCur_, HorseName),
     .results = {.Point = &ChatF::gRecordTopHorseCur_Point, RACES(ChatF::gRecordTopHorseCur_)}},
    {.ranking = &ChatF::rankingTopHorsePrev, .header = 5, OWNERS(ChatF::gRecordTopHorsePrev_),
     .lumars = &ChatF::gRecordTopHorsePrev_HorseName,
     .results = {.Point = &ChatF::gRecordTopHorsePrev_Point, RACES(ChatF::gRecordTopHorsePrev_)}},
};

// Compares addresses, not contents, so it has to get the ranking object itself and not a copy.
// Null when the table has no entry.
const Cards* cardsOf(const Ranking& ranking) {
    const auto found = std::ranges::find(all, &ranking, &Cards::ranking);
    return found == std::end(all) ? nullptr : found;
}

// The rankings of the world and the region count whole careers.
bool isOfCareers(const Cards& cards) { return cards.ranking->rank != nullptr; }
// The rankings of careers don't mark the player's row, even when it is among those shown.
bool isOwn(const Cards& cards, int row) { return (*cards.ranking->users)[row] == gUserID && !isOfCareers(cards); }
// A row's number is its rank unless the ranking brings a list of its own, which can put, say, rank
// 250 in row 101.
int rankOf(const Cards& cards, int row) { return cards.ranks ? (*cards.ranks)[row] : row; }

// Figures.

void drawFigure(std::string_view text, int left, int top, const Color& color = black, float size = 1.1f) {
    drawFitted(text, float(left), float(top), 140, 50, {size, Draw2F::Plain}, color, Middle, 4);
}

// A figure below each icon of the header: `draw` gets the column and its left.
void drawColumns(const Cards& cards, int left, int top, auto&& draw) {
    // One offset for each column shown, counted from the card's left edge; the number of them has
    // to fit recordColumnsShown.
    constexpr int figureLeft[recordColumnsShown] = {705, 861, 1018, 1169};
    DrawTex1(partitions, float(left + 675), float(top + 50));
    const auto columns = recordColumns(cards.header);
    // A None column leaves its place blank and the later ones stay below their icons, since the
    // offset goes by index.
    for (std::size_t i = 0; i < columns.size(); ++i) {
        if (columns[i] != RecordColumn::None) draw(columns[i], left + figureLeft[i]);
    }
}

void drawResults(const Cards& cards, int row, int left, int top) {
    drawColumns(cards, left, top, [&](RecordColumn column, int x) {
        const Numbers list = listOf(cards.results, column);
        // The header asks for a column that the table above doesn't give. It is logged and shown
        // as a dash, so one wrong entry doesn't stop the drawing.
        if (!list) {
            engine::mistake("a ranking lacks a column of its header:", cards.ranking->code);
            return drawFigure("-", x, top + 57);
        }
        const std::int64_t value = (*list)[row];
        // Just the score can have a second number. With 40 points in the season and 300 in all, a
        // blue 40 stands 15 above the usual line and (300) stands 15 below it; with 0 in the
        // season, 300 stands alone on the line.
        const std::int64_t inSeason = cards.inSeason && column == RecordColumn::Score ? (*cards.inSeason)[row] : 0;
        if (inSeason == 0) return drawFigure(CStr(value), x, top + 57);
        drawFigure(CStr(inSeason), x, top + 42, blue, 0.9f);         // the season's points above those of all
        drawFigure("(" + CStr(value) + ")", x, top + 72, black, 0.7f);
    });
}

// A card.

void drawPortrait(const Cards& cards, int row, int left, int top) {
    // `picture` stands for the whole look: an entry that sets it has to set grade, cardClass,
    // advanced and region too, as LUMARS does. Without it the owner's portrait is drawn, from
    // `girls` if there is one, otherwise from the text in `portraits`, so one of the two has to be
    // set.
    if (cards.picture) {
        const LumarLook look{.name = {}, .picture = (*cards.picture)[row], .grade = (*cards.grade)[row],
                             .cardClass = (*cards.cardClass)[row], .advanced = (*cards.advanced)[row],
                             .region = (*cards.region)[row]};
        DrawSmallGirl(left, top, look, 2);
    } else {
        DrawUserGirl(2, left, top, cards.girls ? (*cards.girls)[row] : toInt((*cards.portraits)[row]));
    }
}

void drawName(std::string_view name, int left, int top, float size, const Color& color) {
    drawFitted(name, float(left), float(top), 360, 40, {size}, color, MiddleLeft);
}

void drawCard(const Cards& cards, int row, int top) {
    const bool past = cards.ranking->isPast(), own = isOwn(cards, row);
    // Past rankings have no podium, as their rows are former winners and not ranks. They get the
    // plain bar and no number.
    const bool onPodium = !past && row <= 3;
    DrawTex1(bars[std::size_t(onPodium ? row : 0)], 0, float(top));
    // The first three get no number either: their own bars tell the place.
    if (!past && !onPodium) {
        const std::string rank = CStr(rankOf(cards, row));
        drawFitted(rank, 17, float(top + 28), 76, 114, {1, Draw2F::Plain}, own ? paleBlue : white, Middle);
    }
    drawPortrait(cards, row, 130, top + 20);
    const Color& ownersColor = own ? blue : black;
    // With Lumars the card has two lines, the Lumar above its owner; the player's own name is blue
    // in either layout.
    if (cards.lumars) {
        const bool closer = past || !cards.title;              // among past winners and in the room's window
        drawName((*cards.lumars)[row], 290, top + (closer ? 35 : 38), past ? 0.8f : 1, black);
        drawName((*cards.owners)[row], 305, top + (closer ? 85 : 92), past ? 0.75f : 1, ownersColor);
    } else {
        drawName((*cards.owners)[row], 280, top + 45, 1, ownersColor);
    }
    // Rewards replace the figures just for running events, since an entry without a title has no
    // event whose rewards could be shown. The rank goes in, not the row, so a last row far behind
    // gets the reward of its true rank.
    const bool rewarded = gShowGiftList && !past && cards.title;
    if (rewarded) Draw_GiftList(rankOf(cards, row), 705, top + 23);
    else drawResults(cards, row, 0, top);
}

// The player's career totals for the columns that the career rankings show; any other column gives
// 0.
std::int64_t ownWins(RecordColumn column) {
    using enum RecordColumn;
    return column == INT ? gUserINT : column == GI ? gUserG1 : column == GII ? gUserG2 : column == GIII ? gUserG3 : 0;
}

// The player's own bar, below the list.
void drawPlayer(const Cards& cards) {
    const Ranking& ranking = *cards.ranking;
    // Career rankings carry the player's rank themselves; for events it comes from the table by
    // event, which is known even when the player's row hasn't been read.
    const std::int64_t rank = isOfCareers(cards) ? *ranking.rank : gRaceEvents_RankNo[ranking.event];
    DrawTex1(shade, 0, 858);
    DrawTex1(playersBar, 30, 920);
    DrawUserGirl(2, 160, 940, gGirlNo);
    drawName(gUserName, 310, 965, 1, black);
    const std::string place = rank < 1 ? "-" : CStr(rank);
    drawFitted(place, 62, 948, 110, 114, {1, Draw2F::Plain}, black, Middle, 10);

    // Taking the bar for a card at (30, 920) lets the same column offsets serve both: the figures
    // come at 920 + 57 = 977.
    constexpr int left = 30, top = 920;      // the bar lies so far from where a card would
    if (isOfCareers(cards)) {
        drawColumns(cards, left, top, [](RecordColumn column, int x) { drawFigure(CStr(ownWins(column)), x, top + 57); });
    } else if (gShowGiftList) {
        Draw_GiftList(int(rank), 780, 945);
    } else if (ranking.ownRow > 0) {
        drawResults(cards, ranking.ownRow, left, top);
    } else {                                 // not ranked, or further down than the list has been read
        // "0" tells that the player has no rank; "-" that there is one, but its figures aren't
        // here.
        drawColumns(cards, left, top, [rank](RecordColumn, int x) { drawFigure(rank < 1 ? "0" : "-", x, top + 57); });
    }
}

// Set by draw() and taken away by askForMore(), so one drawing leads to at most one request.
Ranking* scrolled = nullptr;                 // the list drawn last, which may go on
// These hold the last request: which list, how many rows it had and where it was scrolled to. If
// all three are unchanged, nothing new has happened and no second request goes out.
const Ranking* asked = nullptr;              // the one that was asked for more, and how it stood then
int askedRows = 0;
float askedAt = 0;

}  // namespace

void loadCardPictures() {
    partitions = ownPicture("Record/Score_Partitions");
    shade = ownPicture("Record/Bg_rkfilter");
    playersBar = ownPicture("Record/column_player");
    bars = {ownPicture("Record/column_place"), ownPicture("Record/column_1st"), ownPicture("Record/column_2nd"),
            ownPicture("Record/column_3rd")};
}

// The ranking has to have an entry in `all`, as the result of cardsOf() is used unchecked; draw()
// tests that beforehand.
void drawCards(const Ranking& ranking, popup::ScrollView& view, int spaceBelow, bool scrolls) {
    const Cards& cards = *cardsOf(ranking);
    const int count = int(ranking.places.size()), height = step * count + spaceBelow;
    // Without scrolling the list keeps its position and its clipping but takes no touch.
    if (scrolls) view.begin(height);
    else Draw2F::BeginScroll(view.area, view.position, {0, 0, view.area.width, float(height)});
    // Cards count as 150 high, so the third reaches from 250 to 400. At position 399 the division
    // (399 - 10) / 130 gives 2 and still draws it; at 400 it gives 3. The maximum keeps a position
    // near or above the top from giving a negative index.
    const int first = std::max(int(view.position.y) + above, 0) / step;      // that isn't above the view
    // Cards follow each other downwards, so the first that isn't shown ends the loop and long
    // lists cost no more than short ones.
    for (int place = first; place < count && view.shows(step * place + above, 150); ++place)
        drawCard(cards, ranking.places[std::size_t(place)], step * place + above);
    Draw2F::EndScroll();
    // Drawn after the scrolled part is closed, so the text stays in place.
    if (count == 0) drawWhyEmpty(ranking, view.area);
}

void drawWhyEmpty(const Ranking& ranking, const engine::Rect& area) {
    // While a request runs, the list may still fill, and a message would be too early.
    if (NetProcessF::gNetProcessStart) return;
    popup::drawInstead(TxtF::getMsg(ranking.stamp.block == 0 ? "List_NotLoaded" : "Record_Empty"), area);
}

void draw(Ranking& ranking) {
    const Cards* cards = cardsOf(ranking);
    if (!cards) return Draw2F::Draw_Dark_BG();           // no screen shows this one yet
    // Past rankings and those of Lumars have no bar for the player, so their list can be 800 high
    // instead of 670.
    const bool hasPlayer = !ranking.isPast() && !cards->lumars;
    if (cards->title) {
        DrawTex1(*cards->title, 115, 180);
        Draw_RecordEventPeriod();
    }
    DrawRecordHeader(cards->header, 796, 195);
    gRecordScroll.area = {80, 260, 1490, hasPlayer ? 670.0f : 800.0f};
    // The 90 below the last card is part of the height that askForMore() reckons with; change both
    // together.
    drawCards(ranking, gRecordScroll, 90, gListHasTouch);
    scrolled = &ranking;
    if (hasPlayer) drawPlayer(*cards);
    else DrawTex1(shade, 0, 960);
}

void askForMore() {
    // Emptied at once, so a frame in which no list was drawn asks for nothing.
    Ranking* ranking = std::exchange(scrolled, nullptr);
    if (!ranking || ranking->reply != Ranking::Pages || ranking->start == 0 || ranking->places.empty()) return;
    // With 20 rows the list is 20 * 130 + 90 = 2690 high. In a view 670 high, the next page is
    // asked for from position 2015 on, 5 before the very end.
    const float end = float(step * int(ranking->places.size()) + 90);
    if (gRecordScroll.position.y + gRecordScroll.area.height < end - 5) return;
    // One that has failed is asked for again once the player scrolls.
    if (asked == ranking && askedRows == ranking->rows() && askedAt == gRecordScroll.position.y) return;
    // Moving up by 10 takes a list at its end out of the range that asks, so the player has to
    // scroll down again for another try. A list shorter than the view stays at 0, and there the
    // test above prevents repeats. The position is stored after the move, or that test would
    // compare with a place the list has left.
    gRecordScroll.position.y = std::max(gRecordScroll.position.y - 10, 0.0f);
    asked = ranking;
    askedRows = ranking->rows();
    askedAt = gRecordScroll.position.y;
    load(*ranking, false);
}

}  // namespace RecordF
