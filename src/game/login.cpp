// The title screen.
#include "game/login.h"

#include "engine/clock.h"
#include "engine/device.h"
#include "game/change_language.h"
#include "game/platform.h"
#include "game/reset.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "gui/touch.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "screen/scenes.h"
#include "screen/screen.h"
#include "social/network.h"
#include "social/recovery.h"
#include "state/account.h"
#include "state/language.h"
#include "state/region.h"
#include "store/store.h"
#include "text/jockeys.h"
#include "text/txtf.h"

#include <array>
#include <utility>

namespace LoginScrF {
namespace {

using engine::Texture;
using enum SaveDataF::Setting;

constexpr int languages = 5;
using PerLanguage = std::array<Texture, languages + 1>;   // by language number

Texture load(std::string_view path) {
    Texture picture;
    PubF::LoadTextureFromRes(picture, path);
    return picture;
}

PerLanguage loadPerLanguage(const std::string& path) {
    PerLanguage pictures;
    for (std::size_t i = 1; i <= languages; ++i) pictures[i] = load(path + PubF::languageSuffixes[i]);
    return pictures;
}

// The title's group of girls, who appear one after another.
struct Girl {
    std::string_view path;
    int left, top;
};
constexpr Girl group[] = {{"Login/leading_1", 290, 0}, {"Login/leading_2", 970, 40}, {"Login/leading_3", 195, 400},
                          {"Login/leading_4", 940, 510}, {"Login/leading_5", 440, 30}};

struct Scene : Screen {
    PerLanguage accountPictures, languagePictures, startPictures, languageNames;
    Texture background, logo, idBar, sheet, rowOn, rowOff;
    std::array<Texture, std::size(group)> girls;

    popup::Button recover, language, startButton, closeLanguages;
    std::array<popup::Button, languages> rows;
    popup::Entrance sheetEntrance;
    popup::Slide sideSlide{-206, 0, 0.4f};
    std::int64_t idShown = 0;
    std::string idText;

    bool onlyLanguage = false;          // the popup was opened for the language's sake, not for a new account

    Scene() { quietTime = 0; }
    engine::AudioClip music() override { return SoundF::AudBG_opening; }

    void Init() override {
        ResetAllData();
        readSettings();
        PubF::PlatformSetup();
        if (PubF::gFirstLoad) {
            PubF::gFirstLoad = false;
            SoundF::Prepare_PubSound();
        }
        PubF::ClearSystemProcess();
        LoadingBoxF::gCurrentScene = "LoginScr";
        SaveDataF::gWarnWhenFailing = true;
        gLoginScreen = 0;
        gRecoverProcess = gConfirmDeleteReady = false;
        gRecoverUserID.clear();
        gRecoverUserPWD.clear();
        gRecoverFBID.clear();
        NetProcessF::reset();
        MainScrF::gMainScreen = 0;
        FacebookF::Facebook_Init();
        loadPictures();
    }

    void loadPictures() {
        accountPictures = loadPerLanguage("Lang/btn_account");
        languagePictures = loadPerLanguage("Lang/btn_lang");
        startPictures = loadPerLanguage("Lang/btn_start");
        languageNames = loadPerLanguage("Lang/btn_language");
        background = load("BG/loading_bg");
        for (std::size_t i = 0; i < girls.size(); ++i) girls[i] = load(group[i].path);
        logo = load("Login/logo_main");
        idBar = load("Login/id_bar");
        sheet = load("MsgBox/btn_language_popup");
        rowOn = load("MsgBox/btn_language_on");
        rowOff = load("MsgBox/btn_language_off");
    }

    static void readSettings() {
        const PubF::Fields saved = SaveDataF::CheckNewSave();
        PubF::gLang = PubF::ArrayInt(saved, Language);
        PubF::gUserID = PubF::ArrayInt64(saved, MemberId);
        PubF::gMainBGNo = PubF::ArrayInt(saved, Background);
        SoundF::gBGMusic = PubF::gUserID ? PubF::ArrayInt(saved, Music) : 1;
        SoundF::gSoundOpen = PubF::gUserID ? PubF::ArrayInt(saved, Sounds) : 1;
        PubF::gUserRegion = 1;
        PubF::gDisplayLevel = 3;
        if (PubF::gLang < 1 || PubF::gLang > languages) PubF::gLang = PubF::getSystemLanguage();
        UpdateLang();
    }

    void eachFrame() override { FacebookF::FacebookRecover_Process(); }

    void draw() override {
        drawTitle();
        if (gLoginScreen == 1) drawLanguages();
        else sheetEntrance.restart();
    }

    void drawTitle() {
        Draw2F::DrawTex1(background, 0, 0);
        for (std::size_t i = 0; i < girls.size(); ++i) {
            const int channel = Draw2F::DrawTex6(girls[i], group[i].left, group[i].top, 0.6f);
            if (!Draw2F::gDraw_Finish[channel]) return;
        }
        Draw2F::DrawTex6(logo, 483, 510, 1);
        const std::size_t spoken = std::size_t(PubF::gLang);
        sideSlide.move();
        recover.draw(sideSlide.x, sideSlide.y, accountPictures[spoken]);
        language.draw(sideSlide.x, sideSlide.y + 185, languagePictures[spoken]);
        startButton.draw(743, 871, startPictures[spoken], ButtonF::Pulsing);
        Draw2F::DrawText1(PubF::gVersion, 30, 1020, 300, 40, {1.1f, Draw2F::Plain}, PubF::gDefaultWhite, Draw2F::MiddleLeft);
        if (PubF::gUserID >= 1) drawId();
    }

    // In three groups, as players write it down.
    void drawId() {
        if (idShown != PubF::gUserID) {
            idShown = PubF::gUserID;
            const std::string id = PubF::CStr(idShown);
            idText = "id : <b>" + PubF::Left(id, 3) + " " + PubF::Mid(id, 4, 3) + " " + PubF::Right(id, 3) + "</b>";
        }
        Draw2F::DrawTex1(idBar, 1579, 0);
        Draw2F::DrawText1(idText, 1480, 0, 420, 67, {0.95f}, PubF::gDefaultWhite, Draw2F::MiddleRight);
    }

    void drawLanguages() {
        constexpr int nameLeft[] = {875, 879, 875, 898, 875};
        Draw2F::Draw_Dark_BG();
        if (!sheetEntrance.grow(sheet, 440, 57)) return Control2F::comesIn();
        closeLanguages.draw(1360, 138, PubF::Texbtn_close);
        for (int i = 0; i < languages; ++i) {
            popup::Button& row = rows[std::size_t(i)];
            const int top = 220 + 150 * i;
            row.draw(755, top, PubF::gLang == i + 1 ? rowOn : rowOff);
            ButtonF::ButtonDown1(nameLeft[i], top + 40, languageNames[std::size_t(i + 1)], {}, row.pressed(), 0);
        }
    }

    // A "delete all" typed into the recovery is asked for twice.
    void whenIdle() override {
        if (!std::exchange(gConfirmDeleteReady, false)) return;
        MsgBoxF::ask(TxtF::getMsg("Setting_SelectReset"), [] {
            SaveDataF::DeleteAll();
            PubF::gUserID = 0;
            MsgBoxF::notice("Setting_DeleteAllSuccess");
        });
    }

    void MouseUp() override {
        if (gLoginScreen == 0) {
            releaseTitle();
        } else {
            releaseLanguages();
        }
    }

    void releaseTitle() {
        if (recover.tapped(SoundF::AudClose)) {
            askToRecover();
        } else if (startButton.tapped(SoundF::AudSelect)) {
            onlyLanguage = gRecoverProcess = false;
            startGame();
        } else if (language.tapped(SoundF::AudSelect)) {
            onlyLanguage = true;
            gRecoverProcess = false;
            gLoginScreen = 1;
        }
    }

    static void askToRecover() {
        gRecoverProcess = true;
        MsgBoxF::Start_InputBox(MsgBoxF::InputBox::Recovery, PubF::CStr(PubF::gUserID), "", "");
        MsgBoxF::whenEntered([] {
            gRecoverUserID = MsgBoxF::gInputBoxText[1];
            gRecoverUserPWD = MsgBoxF::gInputBoxText[2];
            gRecoverFBID.clear();
            recoverAccount();
        });
    }

    void releaseLanguages() {
        for (int i = 0; i < languages; ++i) {
            if (!rows[std::size_t(i)].tapped(SoundF::AudClick)) continue;
            PubF::gLang = i + 1;
            selectLanguage();
            return;
        }
        if (closeLanguages.tapped(SoundF::AudClick)) gLoginScreen = 0;
    }

    // A new player goes on to the name.
    void selectLanguage() {
        UpdateLang();
        gLoginScreen = 0;
        if (!onlyLanguage && PubF::gUserID == 0) askName(JockeyF::RandomName());
    }

    static void startGame() {
        const PubF::Fields saved = SaveDataF::CheckNewSave();
        PubF::gUserID = PubF::ArrayInt64(saved, MemberId);
        PubF::gPWD = PubF::ArrayStr(saved, Password);
        PubF::gUserRegion = 1;
        if (PubF::gUserID == 0 || PubF::gPWD.empty()) return startNewPlayer();
        PubF::gNewUser = 0;
        PubF::gDisplayLevel = PubF::ArrayInt(saved, DisplayLevel);
        if (PubF::gDisplayLevel == 0) PubF::gDisplayLevel = 3;
        SoundF::gBGMusic = PubF::ArrayInt(saved, Music);
        SoundF::gSoundOpen = PubF::ArrayInt(saved, Sounds);
        PubF::gMainBGNo = PubF::ArrayInt(saved, Background);
        PubF::gMsgUpdateTime = PubF::ArrayStr(saved, MessageTime);
        PubF::gUserNewsHint = PubF::ArrayStr(saved, NewsHint);
        PubF::gStopTrainingHints = PubF::ArrayInt(saved, StopTrainingHints);
        PubF::gWeightDisplay = PubF::ArrayInt(saved, WeightDisplay);
        PubF::gUserTrainerRegion = PubF::gUserTrainerNo = 0;
        LoginProc();
    }

    static void startNewPlayer() {
        PubF::gNewUser = 100;
        PubF::gUserID = 0;
        PubF::gPWD.clear();
        PubF::gMainBGNo = 1 + engine::randomBelow(5);
        PubF::gMaxGirlNo = 2;
        PubF::gDisplayLevel = 3;
        SoundF::gBGMusic = SoundF::gSoundOpen = 1;
        gLoginScreen = 1;
        engine::services::analyticsEvent("NewUser001-Start");
    }
};

}  // namespace

void askName(std::string_view proposed) {
    MsgBoxF::Start_InputBox(MsgBoxF::InputBox::PlayerName, proposed, "", "");
    MsgBoxF::whenEntered([] {
        if (PubF::gNewUser != 0) engine::services::analyticsEvent("NewUser0042-InputName");
        PubF::gUserName = PubF::asTyped(MsgBoxF::gInputBoxText[1]);
        LoginProc();
    });
}

void LoginProc() {
    gRecoverProcess = false;
    NetProcessF::raise("U01");
}

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace LoginScrF
