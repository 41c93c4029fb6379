// The result of a race: all runners in their order, and what it has brought the player.
#include "race/race_result.h"

#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "net/reply_records.h"
#include "programme/entry.h"
#include "race/medals_races.h"
#include "race/parts.h"
#include "race/race_card.h"
#include "race/race_list.h"
#include "race/requests.h"
#include "screen/effects.h"
#include "screen/popup.h"
#include "screen/scenes.h"
#include "screen/screen.h"
#include "screen/widgets/ability.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/race.h"
#include "screen/widgets/race_title.h"
#include "screen/widgets/topbar.h"
#include "simulation/card.h"
#include "simulation/rules.h"
#include "social/network.h"
#include "stable/lumar_detail.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/lumar_before.h"
#include "state/random.h"
#include "state/region.h"
#include "store/races.h"
#include "text/txtf.h"

#include <algorithm>
#include <array>

using namespace PubF;
using namespace RaceF;
using namespace MainScrF;
using Draw2F::DrawTex1, Draw2F::DrawText1;

namespace MainScrF {

void takeStory() {
    const int row = gSelectHorseNo;
    gHORStoryMode[row] = gNew_HORStoryMode;
    gHORStoryRaceList[row] = gNew_HORStoryRaceList;
    gHORStoryResult[row] = gNew_HORStoryResult;
}

}  // namespace MainScrF

namespace RaceResultF {
namespace {

constexpr int rowStep = 145;

bool inStory() { return RaceListF::gRegisterStory_Mode != 0; }
bool isMedalsRace() { return RaceCardF::gRaceCardRaceType == 3; }

// With several runners of the player's the worst place counts.
int ownPlace() {
    int own = 0;
    for (int place = 1; place <= RunV::gNoofRacingHorse; ++place) {
        if (gRAC_USR_ID[RunV::gRacRunAIWinner[place]] == gUserID) own = place;
    }
    return own;
}

struct Scene : Screen {
    Texture listPanel = ownPicture("result/result_bar"), otherBar = ownPicture("result/result_bar_other"),
            nameLine = ownPicture("result/result_bar_line");
    std::array<Texture, 4> placeBars{Texture(), ownPicture("result/result_bar_1"), ownPicture("result/result_bar_2"),
                                     ownPicture("result/result_bar_3")};
    Texture bubble = ownPicture("result/bubble"), nameBar = ownPicture("result/winner_namebar"),
            titleBar = ownPicture("result/competition_bar");
    Texture nextPicture = ownPicture("result/btn_next"), replayPicture = ownPicture("result/btn_replay"),
            detailPicture = ownPicture("result/btn_resultpad");
    RaceTitle title;

    popup::Button next{tutorial::Control::AfterResult}, replay, details{tutorial::Control::RaceGains},
        anywhere{tutorial::Control::RaceGains};
    popup::ScrollView list{{47, 155, 814, 922}};
    popup::Slide portrait{710, 0};
    int place = 0;                          // the player's own
    int runner = 0;                         // her row in the roster, for the pad; 0 once she has left
    bool askForResult = false;
    bool itemsWait = false;                 // they are shown after the credits
    bool untold = false;                    // a result that was asked for from elsewhere, until it is on show

    engine::AudioClip music() override { return SoundF::AudBG_racing; }
    void eachFrame() override {
        FacebookF::PrepareFacebookPhoto();
        // The card of a race that was watched tells the weather, and else the timetable does.
        if (gRaceWeather == 0) gRaceWeather = getRaceWeather(gResult_Count, gResult_RacNo).value_or(0);
        // What plays above her pad ends with it.
        if (EffectF::gTraining_Status != 0 && !gShowGirlDetail) EffectF::clear();
        // Whoever closes the game before this is told the next time.
        if (untold && !LoadingBoxF::gShowLoadingBox) {
            untold = false;
            SaveDataF::forgetAsked(gUserRegion, gResult_Count, gResult_RacNo);
        }
    }

    void Init() override {
        gPendingCredits = gPendingCoin = 0;
        gResult_Count = RaceCardF::gRaceCardCount;
        gResult_Group = RaceCardF::gRaceCardGroup;
        gResult_RacNo = RaceCardF::gRaceCardRacNo;
        place = gResult_RunNo = ownPlace();
        untold = gResultFromMainScr;
        runner = gSelectHorseNo;
        title = RaceListF::gRegisterStory_DescNo ? RaceListF::storyTitle(RaceListF::gRegisterStory_DescNo)
                                                 : raceTitle(gResult_Group, gResult_RacNo);
        EffectF::Init_AllEffect(0, 1, 0);
        if (inStory()) {
            takeStory();
        } else if (!gResultFromMainScr) {
            gResultUpdateStatus = 0;           // what came before this race has been missed
            findRunner();
        } else if (gRaceWeather == 0) {
            PrepareRaceInfoNext();
        }
        if (gNewUser == 0 && (gResultFromMainScr || RaceCardF::gRaceCardRaceType == 2)) showPrize();
    }

    // The Lumar who ran is still entered until the server has told what came of it. In a medals race she never was. That of
    // a past race may have left the stable; watching it again selects nobody.
    void findRunner() {
        const int entered = isMedalsRace() ? 0 : CheckUserRegister(gResult_Count, gResult_RacNo);
        runner = entered ? entered : rosterRow(gRAC_HOR_ID[RunV::gRacRunAIWinner[place]]);
        askForResult = runner > 0 && (entered || isMedalsRace());
        if (!askForResult) return;
        gSelectHorseNo = runner;
        if (isMedalsRace()) rememberLumar(runner);         // such a race changes no ability
        CheckTrainingValid(0);
    }

    void showPrize() {
        const bool money = gResult_WinCredits > 0 || gResult_WinCoin > 0;
        itemsWait = !gResult_WinItemStr.empty();
        if (money) {
            NetProcessF::ReadyEffectItem(gResult_WinCredits, gResult_WinCoin, "", "/");
            NetProcessF::showEffectItems("Result_Prize", {place});
        }
        gResult_WinCredits = gResult_WinCoin = 0;
    }

    void whenIdle() override {
        if (itemsWait) {
            itemsWait = false;
            NetProcessF::ReadyEffectItem(0, 0, gResult_WinItemStr, "/");
            if (NetProcessF::gEffectItemNo[1] > 0)
                NetProcessF::showEffectItems(inStory() ? "StoryMode_ResultPrize" : "Result_OtherPrize");
            gResult_WinItemStr.clear();
        } else if (askForResult) {
            askForResult = false;
            gResultgetRaceCard = 0;
            NetProcessF::raise(isMedalsRace() ? "R16" : "R04");
        }
    }

    void draw() override {
        DrawTex1(Texcom_bg, 0, 0);
        Draw_TopBar(inStory() ? 3 : 2, false, gResult_Group, gResult_RacNo);
        if (place == 0 || drawPortrait()) drawOrder();
        drawRace();
        replay.draw(1450, 951, replayPicture);
        drawReplayPrice(gResultFromMainScr ? gViewRacingActionPoint : 0, replay, 1554, 950);
        next.draw(1650, 951, nextPicture);
    }

    // The player's Lumar; true once her panel stands.
    bool drawPortrait() {
        const int r = RunV::gRacRunAIWinner[place];
        portrait.move();
        const float x = float(portrait.x), y = float(portrait.y);
        if (portrait.stands) {
            DrawGirl(780, 184, {gRAC_HOR_Name[r], gRAC_HOR_PicNo[r]});
            drawWords(wordsOf(r, place));
            anywhere.place(0, 0, gScreenWidth, gScreenHeight);
        }
        if (Texicon_ranking[place]) {
            DrawTex1(Texwinner_bar, x + 1261, y + 790, 640, 58);
            DrawTex1(Texicon_ranking[place], x + 1440, y + 793, 290, 52);
        }
        DrawTex1(nameBar, x + 1246, y + 842);
        DrawText1(CStr(r), x + 1262, y + 880, 90, 56, {1.3f}, gDefaultWhite, Draw2F::Middle);
        Draw2F::drawFitted(gRAC_HOR_Name[r], x + 1389, y + 881, 492, 51, {1.1f}, gDefaultWhite, Draw2F::MiddleLeft);
        if (runner) details.draw(1250, 951, detailPicture);
        return portrait.stands;
    }

    void drawWords(const std::string& words) {
        DrawTex1(bubble, 1278, 575);
        DrawText1(words, 1350, 640, 480, 103, {0.9f}, gDefaultBlack, Draw2F::Middle, true);
    }

    // Not every Lumar has words of her own; then she borrows those of another.
    static const std::string& ownWords(const TxtF::Texts<101>& words, int picture) {
        constexpr int count = 100;
        int at = (std::max(picture, 1) - 1) % count + 1;
        for (int tries = 0; tries < count && words[at].empty(); ++tries) at = at % count + 1;
        return words[at];
    }
    static const std::string& wordsOf(int r, int place) {
        constexpr int trained = 70;                        // her condition in this race, as its card tells it
        if (place == 1) return ownWords(TxtF::Girl_WinMsg, gRAC_HOR_PicNo[r]);
        return gNewUser == 0 && gRAC_HOR_NoofTrain1[r] < trained ? TxtF::Register_NotEnoughTrain
                                                                 : ownWords(TxtF::Girl_LostMsg, gRAC_HOR_PicNo[r]);
    }

    void drawOrder() {
        const int channel = Draw2F::DrawTex5(listPanel, 16, 87, 0.5f, 0);
        if (!Draw2F::gDraw_Finish[channel]) return;
        list.begin(RunV::gNoofRacingHorse * rowStep);
        for (int at = 1; at <= RunV::gNoofRacingHorse; ++at) {
            const int top = (at - 1) * rowStep;
            if (list.shows(top, rowStep)) drawFinisher(at, RunV::gRacRunAIWinner[at], top);
        }
        list.end();
    }

    void drawFinisher(int at, int r, int top) {
        const float y = float(top);
        DrawTex1(at <= 3 ? placeBars[std::size_t(at)] : otherBar, 10, y);
        if (at > 3) DrawText1(CStr(at), 50, y + 26, 50, 110, {1.1f}, {0.7f, 0.7f, 0.7f, 1}, Draw2F::Middle);
        DrawSmallGirl(105, top + 3, runnerLook(r), 2);
        drawRunnerNumber(r, 192, y + 80, 60);
        DrawTex1(nameLine, 260, y + 85);
        Draw2F::drawFitted(gRAC_HOR_Name[r], 260, y + 40, 280, 40, {0.9f}, gDefaultBlack, Draw2F::MiddleLeft);
        drawOwnerName(r, 260, y + 90, 280);
        drawRunnerMood(r, 542, y + 40);
        drawPopularity(r, 722, y);
        if (!gResultFromMainScr) {
            DrawText1(RunF::DispRacTime(RunV::gRacRunTime[r], 2), 602, y + 42, 130, 40, {0.9f}, gDefaultBlack,
                      Draw2F::Middle);
        }
        drawRunnerMethod(r, 602, top + 82);
    }

    // Title and facts of the race.
    void drawRace() {
        const int group = gResult_Group, race = gResult_RacNo;
        const float x = place > 0 ? 150 : 0;               // her panel needs room
        DrawTex1(titleBar, x + 1101, 244);
        DrawTex1(Texwinner_bar, x + 1130, 442, 624, 50);
        if (RaceListF::gRegisterStory_DescNo == 0) DrawTex1(classCup(group, race), x + 1360, 109);
        title.draw(x + 1140, 265, 600, 162, 1.2f);
        DrawFlag(gRaceFlag[group][race], x + 1295, 442, 48, 48);
        const int distance = inStory() ? RaceListF::gRegisterStory_Distance : gRaceDistance[group][race];
        DrawText1(CStr(distance) + "M", x + 1370, 446, 142, 42, {}, gDefaultWhite, Draw2F::MiddleLeft);
        DrawTex1(weatherIcon(gRaceWeather), x + 1550, 446);
        DrawTex1(Texbar_1st, x + 1133, 503);
        DrawTex1(Texbar_2nd, x + 1431, 503);
        if (isMedalsRace()) {
            const int row = HorseListF::gSelectFCR_ArrNo;
            drawMedalsPrize(gFCR_FirstGold[row], gFCR_FirstCredits[row], x + 1189);
            drawMedalsPrize(gFCR_SecondGold[row], gFCR_SecondCredits[row], x + 1487);
            return;
        }
        using namespace RaceListF;
        const int first = inStory() ? gRegisterStory_FirstCredits : gRaceFirstCredits[group][race];
        const int second = inStory() ? gRegisterStory_SecondCredits : gRaceSecondCredits[group][race];
        drawAmount(Texicon_gcoin, first, x + 1225, 80, 110);
        drawAmount(Texicon_gcoin, second, x + 1546, 80, 90);
    }

    static void drawMedalsPrize(int medals, int credits, float left) {
        drawAmount(Texicon_pcoin, medals, left, 60, 52);
        drawAmount(Texicon_gcoin, credits, left + 106, 60, 62);
    }
    static void drawAmount(const Texture& icon, int amount, float left, float side, float width) {
        DrawTex1(icon, left, 533 - side / 2, side, side);
        Draw2F::drawFitted(CStr(amount), left + side - 7, 509, width, 46, {side / 73}, gDefaultBlack, Draw2F::MiddleLeft);
    }

    void MouseUp() override {
        if (gResultUpdateStatus == 1 && place > 0) {
            if (anywhere.tapped(SoundF::AudClose)) showGains();
            return;
        }
        if (next.tapped(SoundF::AudClose)) Back_Process();
        if (details.tapped(SoundF::AudClose)) openPad();
        if (replay.tapped(SoundF::AudClose)) watchAgain();
    }

    void openPad() { Start_GirlDetail(Detail::AfterRace, runner); }

    void showGains() {
        gResultUpdateStatus = 0;
        openPad();
        if (!inStory()) return;
        EffectF::Setup_TrainingEffect(0, 0, gStorySuccess == 1 ? 2 : 1, gStorySuccess - 1, 0);
        EffectF::gTraining_Status = 1;
    }

    // The card still has the runners, their places and the seed, so the race will be the same.
    static void watchAgain() {
        if (gResultFromMainScr) return PrepareRaceCard(gResult_Count, gResult_RacNo);
        gRndSeed = SeedString(gRndServerSeed);
        LoadingBoxF::GoScene("RaceCard");
    }

    // The list lies below a story race: it goes too.
    void Back_Process() override {
        LoadingBoxF::BackScene(RaceCardF::gRaceCardRaceType == 2 && !gResultFromMainScr ? 2 : 1);
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace RaceResultF
