// The selected Lumar's story: five chapters side by side, or the ten races of the current one.
#include "race/race_list_views.h"

#include "gui/draw.h"
#include "gui/textures.h"
#include "race/parts.h"
#include "race/race_list.h"
#include "race/requests.h"
#include "screen/dialogs.h"
#include "screen/widgets/item.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/race.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/roster.h"
#include "state/rules.h"
#include "text/txtf.h"

using namespace PubF;
using Draw2F::DrawTex1, Draw2F::DrawText1;
using MainScrF::gSelectHorseNo;

namespace RaceListF {
namespace {

constexpr int chapterStep = 580, raceStep = 565;
constexpr Color locked{0.3f, 0.3f, 0.3f, 1}, dimmed{1, 1, 1, 0.5f}, plain{1, 1, 1, 1};
constexpr Color turf{0.6f, 0.9f, 0.62f, 1}, dirt{0.95f, 0.8f, 0.6f, 1};   // light below the black numbers

void drawTinted(const Texture& texture, const Color& color, float left, float top, float width, float height) {
    engine::gui::setColor(color);
    DrawTex1(texture, left, top, width, height);
    engine::gui::setColor(plain);
}

int starsFor(int chapter) { return chapter + 4; }

std::string outOf(const std::string& label, int done, int all) {
    return label + "(" + CStr(done) + "/" + CStr(all) + ")";
}

}  // namespace

void StoryView::draw() {
    const Story story = storyOf(gSelectHorseNo);
    season.draw(1268, 73, seasonPicture);
    if (gHORNew[gSelectHorseNo] != 2) return drawOldVersion();
    if (moveToCurrent || chaptersShown != gShowStoryTitle) {
        moveToCurrent = false;
        chaptersShown = gShowStoryTitle;
        chapters.position.x = float(chapterStep * (story.chapter - 2));
        races.position.x = float(raceStep * (story.finished - 1));
    }
    if (gShowStoryTitle) drawChapters(story);
    else drawRaces(story);
}

void StoryView::drawChapters(const Story& story) {
    chapters.beginAcross(chapterStep * storyChapters);
    for (int chapter = 1; chapter <= storyChapters; ++chapter) {
        const int left = chapterStep * (chapter - 1);
        if (chapters.showsAcross(left, chapterStep + 13)) drawChapter(story, chapter, left);
    }
    chapters.end();
}

void StoryView::drawChapter(const Story& story, int chapter, int left) {
    const float x = float(left);
    const bool current = chapter == story.chapter, done = chapter < story.chapter;
    const bool next =
        chapter == story.chapter + 1 && story.complete() && gHORGrade[gSelectHorseNo] >= starsFor(chapter);
    const bool shut = !current && !done && !next, failed = current && story.over() && story.missed;

    Texture& poster = chapterPictures[std::size_t(chapter)];
    if (!poster) poster = ownPicture("SingleMode/base_stage0" + CStr(chapter));
    drawTinted(poster, shut || failed ? locked : plain, x + 38, 115, float(poster.width()), float(poster.height()));
    DrawTex1(Texbase_tab_topMenu_idle, x + 36, 465, 522, 160);
    if (current) openChapter.draw(left + 150, 630, story.complete() ? resultPicture : confirmPicture);
    if (next) nextChapter.draw(left + 150, 630, confirmPicture);
    if (shut) DrawTex1(Texicon_biglock, x + 218, 200);

    const bool succeeded = done || (current && !failed && story.complete());
    if (succeeded) DrawTex1(Texicon_storysuccess, x + 65, 440);
    if (failed) DrawTex1(Texicon_storyfail, x + 65, 440);
    DrawTex1(chapterTitle, x, 0);
    Draw2F::drawFitted(TxtF::StoryModeTitle[chapter], x + 40, 0, 513, 132, {1.2f}, gDefaultWhite, Draw2F::Middle);
    if (shut) {
        DrawText1(TxtF::StoryModeOpenCondition[chapter], x + 70, 490, 470, 90, {0.9f}, gDefaultWhite,
                  Draw2F::MiddleLeft, true);
    } else if (!succeeded && !failed) {
        const int finished = current ? story.finished : 0, retries = current ? story.retries : 0;
        DrawText1(outOf(TxtF::StoryModeTitle_Finish, finished, chapterRaces), x + 70, 490, 470, 45, {}, gDefaultWhite,
                  Draw2F::MiddleLeft);
        DrawText1(outOf(TxtF::StoryModeTitle_Retry, retries, getStoryRetry(chapter)), x + 70, 535, 470, 45, {},
                  gDefaultWhite, Draw2F::MiddleLeft);
    }
}

void StoryView::drawRaces(const Story& story) {
    DrawTex1(namePlate, 618, 164, 400, 50);
    Draw2F::drawFitted(TxtF::StoryModeTitle[story.chapter], 655, 164, 340, 50, {1}, gDefaultWhite, Draw2F::MiddleLeft);
    races.beginAcross(raceStep * chapterRaces);
    for (int number = 1; number <= chapterRaces; ++number) {
        const int left = raceStep * (number - 1);
        if (races.showsAcross(left, raceStep)) drawRace(story, number, left);
    }
    races.end();
    drawGift(story);
    back.draw(1810, 962, 100, 100, Texbtn_back1);
}

void StoryView::drawRace(const Story& story, int number, int left) {
    const StoryRace race = storyRace(gSelectHorseNo, number);
    const float x = float(left);
    drawTinted(raceShadow, dimmed, x + 25, 35, 530, 685);
    DrawTex1(raceGround, x, 0);
    if (!race) return;                               // what can't be read isn't offered
    const int group = race.group, n = race.race;
    if (!race.title) DrawTex1(RaceF::classCup(group, n), x + 192, -25);
    drawTinted(TexRB_no[number], RaceF::gRaceGround[group][n] == 1 ? turf : dirt, x + 110, 35, 100, 100);
    DrawFlag(RaceF::gRaceFlag[group][n], x, 10, 110, 110);

    Title& title = titles[std::size_t(number)];
    if (title.group != group || title.race != n || title.title != race.title) {
        title = {group, n, race.title, race.title ? storyTitle(race.title) : raceTitle(group, n)};
    }
    title.shown.draw(x + 30, 130, 505, 100);

    const ListedRace listed{0, group, n};
    drawGoing(listed, x + 120, 250, 230, 47, 1.1f);
    DrawRaceInfoTrack(x + 400, 245, group, n);
    DrawTex1(Texbar_1st, x + 85, 310, 200, 40);
    DrawTex1(Texicon_gcoin, x + 140, 297, 70, 70);
    DrawText1(CStr(race.firstPrize()), x + 200, 307, 200, 42, {}, gDefaultBlack, Draw2F::MiddleLeft);
    DrawTex1(Texbar_2nd, x + 305, 310, 200, 40);
    DrawTex1(Texicon_gcoin, x + 380, 297, 70, 70);
    DrawText1(CStr(race.secondPrize()), x + 440, 307, 200, 42, {}, gDefaultBlack, Draw2F::MiddleLeft);

    const std::string* const goals[] = {&TxtF::StoryModeDetail_Condition1, &TxtF::StoryModeDetail_Condition2,
                                        &TxtF::StoryModeDetail_Condition3, &TxtF::StoryModeDetail_Condition4,
                                        &TxtF::StoryModeDetail_Condition5};
    if (race.goal >= 1 && race.goal <= 5) {
        DrawTex1(tick, x + 60, 360);
        Draw2F::drawFitted(*goals[race.goal - 1], x + 120, 360, 400, 56, {0.95f}, gDefaultBlack, Draw2F::MiddleLeft);
    }

    if (number <= story.finished) {
        DrawTex1(tick, x + 60, 420);
        DrawText1(TxtF::StoryModeDetail_Result, x + 120, 420, 420, 56, {}, gDefaultBlack, Draw2F::MiddleLeft);
        DrawTex1(Texicon_ranking[getResultNo(Mid(story.places, number, 1))], x + 103, 512);
    } else if (number == story.finished + 1 && !story.missed) {
        enter.draw(left + 278, 570, 256, 160, enterPicture);
        drawCosts(race.credits(), race.actionPoints(), x + 278, 570);
    } else if (number == story.finished + 1 && !story.over()) {
        constexpr int timer = 15;
        retry.draw(left + 278, 570, 256, 160, retryPicture);
        DrawTex1(Texitem[timer], x + 290, 605, 105, 109);
        Draw2F::drawFitted("(1/" + CStr(gUserItem[timer]) + ")", x + 380, 638, 150, 42, {}, gDefaultWhite,
                           Draw2F::MiddleLeft, 10);
    }
}

void StoryView::drawGift(const Story& story) {
    constexpr int step = 110, first = 1070, most = 6;
    Draw2F::drawFitted(TxtF::StoryModeTitle_Gift, 620, 980, 440, 70, {1}, gDefaultWhite, Draw2F::MiddleLeft);
    const Fields items = getData2(story.gift, "/");
    const int count = std::min(ArrayInt(items, 0), most);
    for (int i = 0; i < count; ++i) {
        Draw_Item(first + i * step, 962, ArrayInt(items, 1 + 2 * i), 0, ArrayInt(items, 2 + 2 * i), 2);
    }
    if (story.complete() && count > 0) DrawTex1(claimed, 1154, 980);
}

void StoryView::release() {
    if (season.tapped(SoundF::AudClick)) gRaceListType = View::Registration;
    if (openChapter.tapped(SoundF::AudClick)) gShowStoryTitle = false;
    if (nextChapter.tapped(SoundF::AudClick)) PrepareOpenNextStory();
    if (back.tapped(SoundF::AudClick)) gShowStoryTitle = true;
    if (enter.tapped(SoundF::AudClick)) {
        const int lumar = gSelectHorseNo;
        const StoryRace next = storyRace(lumar, storyOf(lumar).finished + 1);
        if (gNewUser != 0 || CheckFullTraining(gHORTrainList[lumar])) return PrepareSingleRegister(next);
        MsgBoxF::ask(TxtF::getMsg("RaceRegister_FinishTrain"), [next] { PrepareSingleRegister(next); });
    }
    if (retry.tapped(SoundF::AudClick)) PrepareStoryModeRetry();
}

}  // namespace RaceListF
