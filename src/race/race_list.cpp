// The race list: timetable, registration and story, with what they share.
#include "race/race_list.h"

#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "programme/entry.h"
#include "race/race_list_views.h"
#include "race/requests.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "screen/screen.h"
#include "screen/widgets/topbar.h"
#include "stable/entered.h"
#include "stable/lumar_detail.h"
#include "state/account.h"
#include "state/roster.h"
#include "store/races.h"
#include "text/txtf.h"

namespace RaceListF {

void drawInstead(std::string_view message) { popup::drawInstead(message, 630, 530, 1240); }
void drawOldVersion() { drawInstead(TxtF::getMsg("Register_OldHorseNotRegister")); }

void openFromHub() {
    gRaceListType = View::Timetable;
    gSelectTimeTable = gRaceRegister_ScreenFrom = 1;
    LoadingBoxF::GoScene("RaceList");
}

void openFromStable() {
    const Story story = storyOf(MainScrF::gSelectHorseNo);
    gRaceListType = story.chapter != 0 ? View::Story : View::Registration;
    if (story.complete()) gShowStoryTitle = true;
    gRaceRegister_ScreenFrom = 2;
    LoadingBoxF::GoScene("RaceList");
}

namespace {

struct Scene : Screen {
    TimetableView timetable;
    RegistrationView registration;
    StoryView story;
    LumarCard lumar;
    popup::Button back, home;
    int shownLumar = 0;
    std::int64_t broughtOf = 0;             // whose result was asked for in this visit

    Scene() {
        quietTime = 100;
        hasBackKey = true;
    }
    engine::AudioClip music() override {
        return gRaceListType == View::Registration ? SoundF::AudBG_training : SoundF::AudBG_racing;
    }

    void Init() override {
        EffectF::Init_AllEffect(0, 0, 0);
        MainScrF::CheckTrainingValid(0);
        timetable.restoreScroll();
        MainScrF::PrepareRaceInfoNext();
    }
    void eachFrame() override { SaveDataF::followBlock(); }

    void draw() override {
        Draw2F::DrawTex1(PubF::Texcom_bg, 0, 0);
        PubF::Draw_TopBar(2, true);
        back.draw(17, 73, PubF::Texbtn_back);
        home.draw(118, 73, PubF::Texbtn_home);
        if (gRaceListType == View::Timetable) return timetable.draw();
        followLumar();
        lumar.draw();
        if (gRaceListType == View::Registration) registration.draw();
        else story.draw();
    }

    // Another Lumar slides in with her races.
    void followLumar() {
        if (shownLumar == MainScrF::gSelectHorseNo) return;
        shownLumar = MainScrF::gSelectHorseNo;
        lumar.slideInAgain();
        registration.slideInAgain();
        story.showCurrent();
    }

    // For whoever chooses a race: she can run in no other before the result of her last one has come.
    void whenIdle() override {
        const int row = MainScrF::gSelectHorseNo;
        if (gRaceListType == View::Timetable || PubF::gNewUser != 0) return;
        if (!RaceF::isRaceOver(row) || broughtOf == PubF::gHORID[row]) return;
        broughtOf = PubF::gHORID[row];
        MainScrF::bringResult(row);
    }

    void MouseUp() override {
        if (back.tapped(SoundF::AudSelect)) Back_Process();
        if (home.tapped(SoundF::AudSelect)) {
            MainScrF::gMainScreen = 0;
            LoadingBoxF::GoMainScene();
        }
        if (gRaceListType == View::Timetable) return timetable.release();
        lumar.release();
        if (gRaceListType == View::Registration) registration.release();
        else story.release();
    }

    void Back_Process() override {
        if (gRaceListType == View::Registration && gRaceRegister_ScreenFrom == 1) gRaceListType = View::Timetable;
        else Screen::Back_Process();
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace RaceListF
