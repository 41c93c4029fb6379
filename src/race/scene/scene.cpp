// The behaviour of every racecourse scene: its start, what a frame does, and the way out.
#include "race/scene/scene.h"

#include "engine/log.h"
#include "gui/composition.h"
#include "gui/touch.h"
#include "race/race_card.h"
#include "race/race_result.h"
#include "race/scene/camera.h"
#include "race/scene/course.h"
#include "race/scene/horse_view.h"
#include "race/scene/hud.h"
#include "race/scene/runners.h"
#include "race/scene/sounds.h"
#include "screen/capture.h"
#include "screen/dialogs.h"
#include "screen/scenes.h"
#include "screen/screen.h"
#include "simulation/card.h"
#include "simulation/race.h"
#include "state/frame.h"
#include "state/random.h"

#include <fstream>
#include <iterator>

using namespace RunV;

namespace RacecourceF {

void LoadRacecourseScene(int course) {
    if (const std::string_view scene = getSceneName(course); !scene.empty()) LoadingBoxF::GoScene(scene);
}

bool isRacecourse(std::string_view scene) {
    for (int course = 1; course <= 17; ++course) {
        if (getSceneName(course) == scene) return true;
    }
    return false;
}

}  // namespace RacecourceF

namespace MainF {
namespace {

TrackMarkers courseMarkers() {
    std::ifstream file(engine::assetFolder() + "/scenes/track-markers.txt");
    const std::string list{std::istreambuf_iterator<char>(file), {}};
    const TrackMarkers markers = readTrackMarkers(list, RacecourceF::getSceneName(gRacLand));
    return RaceCardF::gCur_RaceLeftRightTurn == 2 ? mirrored(markers) : markers;
}

void leaveTo(int levels) {
    LoadingBoxF::BackScene(levels, false);
    RaceResultF::gResultFromMainScr = false;
    LoadingBoxF::GoScene("RaceResult");
}

struct Scene : Screen {
    Runners runners;
    Course course;
    Director director;
    HorseView horseView;
    Hud hud;
    Sounds sounds;
    engine::Object mainCamera;
    bool ready = false;                  // the runners are dressed; they are while the loading picture stands
    bool lRacingFinish = false;

    Scene() { quietTime = 0; }

    void Init() override {
        SoundF::Prepare_AudioChannel(5);
        PubF::gTimeElapsed = 0;
        if (const std::string fault = prepareRace(courseMarkers()); !fault.empty()) return refuse(fault);
        clearReplay();
        mainCamera = engine::mainCamera();
        runners.find();
        course.prepare();
        director.prepare(mainCamera);
        horseView.Prepare_RaceCam();
        hud.LoadPrivateTexture();
        sounds.Init_Sound();
        LoadingBoxF::gSceneReady = false;
    }

    // A race that can't be run leads back to its card. Only that of an online race has a way out: else the result follows.
    void refuse(const std::string& fault) {
        engine::log("race:", fault);
        lRacingFinish = true;
        MsgBoxF::notice("Sys_SystemError", {}, [] {
            if (RaceCardF::gRaceCardRaceType > 1) leaveTo(2);
            else LoadingBoxF::BackScene(1);
        });
    }

    void eachFrame() override {
        if (lRacingFinish) return;
        if (!ready) return getReady();
        // The race waits for the loading picture to go, and while a screenshot is looked at.
        if (LoadingBoxF::gShowLoadingBox || CaptureScrF::gCapScreenStatus > 5) return;
        ZudiveScr_RenderAll();
    }

    // The runners come into the gate one by one, which shows dimly behind the loading picture.
    void getReady() {
        const bool dressing = runners.Prepare_GirlObject();
        runners.place(true);
        runners.move(1);
        director.getViewerCam(runners);
        if (dressing) return;
        PubF::Reset_Texture();
        ready = LoadingBoxF::gSceneReady = true;
    }

    void ZudiveScr_RenderAll() {
        const RaceEvents events = CalHorsePos(PubF::gTimeElapsed);
        if (events.startSounds) sounds.start();
        if (events.gateOpens) course.openGate();
        if (events.replayStarts) {
            SoundF::StopAllSound();
            course.clearFootPrints();
        }
        if (events.over) return Init_Photo();

        const bool running = gRacStatus == statusRunning;
        if (events.stepped || !running) runners.place(!running || lLast200 == 1 || lReplyStart);
        runners.move(running ? stepShare() : 1);
        if (events.stepped) {
            for (int n = 1; n <= gNoofRacingHorse; ++n) course.Draw_FootPrint(n, runners.gRunHorse[n]);
        }
        if (lGetOnlineValue) sounds.SoundControl();
        horseView.show(mainCamera, runners);
        director.getViewerCam(runners);
        runners.GirlEyeMove();
        course.step(runners.gRunHorse[leaderNo()].position());
    }

    // Leaves the racecourse and the race card behind.
    void Init_Photo() {
        if (lRacingFinish) return;
        lRacingFinish = true;
        clearReplay();
        PubF::gRndSeed = PubF::gRndClickSeed = std::string();
        runners.hide();
        course.hideFinishPost();
        leaveTo(2);
    }

    void draw() override {
        if (!ready || LoadingBoxF::gShowLoadingBox) return;
        if (hud.titleBegins()) sounds.titleFanfare();
        hud.draw(horseView.RTRaceHorse);
    }

    void MouseUp() override {
        if (lRaceCameraNo != 0) horseView.turn(Control2F::isMouseMoveLR(PubF::gScreenRect));
        if (CaptureScrF::gCapScreenStatus != 0) return;
        if (gRacStatus == statusRunning && gRacMode == modeLive) chooseView();
        if (hud.ButLast200.tapped(SoundF::AudClick)) {
            if (gRacMode == modeReplay) Init_Photo();
            else if (lLast200 == 0) lLast200 = 1;
        }
        if (hud.ButTakePhoto.tapped(SoundF::AudClick)) CaptureScrF::Start_CaptureScr(1);
    }

    void chooseView() {
        if (hud.ButCamZoom.tapped(SoundF::AudClick)) {
            if (lRaceCameraNo == 0) hud.strip.position.x = 0;
            lRaceCameraNo = lRaceCameraNo == 0 ? leaderNo() : 0;
        }
        for (int position = gNoofRacingHorse; position > 0; --position) {   // where two pass each other, the one on top first
            if (!hud.ButRaceCameraNo[position].tapped(SoundF::AudSelect)) continue;
            const int runner = gRacRunSortHor[position];
            lRaceCameraNo = lRaceCameraNo == runner ? 0 : runner;
        }
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace MainF
