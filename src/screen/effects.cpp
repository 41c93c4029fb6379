// The overlay effects. The engine animates each one's set and draws it into a texture, which is laid over the screen.
#include "screen/effects.h"

#include "engine/clock.h"
#include "engine/scene.h"
#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "gui/touch.h"
#include "screen/card_sound.h"
#include "screen/scenes.h"
#include "screen/sound.h"
#include "screen/tutorial.h"
#include "screen/widgets/item.h"
#include "screen/widgets/lumar.h"
#include "state/account.h"
#include "state/dates.h"
#include "state/frame.h"
#include "state/language.h"
#include "state/records.h"

#include <algorithm>
#include <array>

namespace EffectF {
namespace {

using engine::Object;
using engine::Texture;

constexpr float newHorseTime = 9500, fadeTime = 300;     // ms
constexpr float seenTime = 1500;                         // from then on a tap lets a new Lumar go
constexpr float growTime = 500;                          // as boxes have

// A set with its camera and the texture that the camera draws.
struct Stage {
    Object camera, set;
    Texture picture;

    void find(std::string_view setPath, std::string_view cameraPath, std::string_view texture) {
        set = engine::findObject(setPath);
        camera = engine::findObject(cameraPath);
        picture = engine::renderTexture(texture);
        camera.setTarget(picture);
        show(false);
    }
    void show(bool on) {
        set.setActive(on);
        camera.setActive(on);
    }
    // Fades out in its last moments.
    void draw(int left, int top, float timeLeft) const {
        Draw2F::drawFaded(picture, float(left), float(top), PubF::gScreenWidth, PubF::gScreenHeight,
                          std::clamp(timeLeft / fadeTime, 0.0f, 1.0f));
    }
};
Stage training, newHorse, newItem;
Object resultSuccess, resultFail;                        // the training result's two sets

float gTrainingInterval = 0, gNewHorse_Interval = 0;     // ms left
float newItemAge = 0;                                    // ms
But ButNewHorseClose;

int gTraining_Left = 0, gTraining_Top = 0, gTraining_Flag = 0, gTraining_Success = 0;
bool gTraining_Skip = false;

std::string gNewHorse_Name;
int gNewHorse_PicNo = 0, gNewHorse_Grade = 0, gNewHorse_Region = 0;

// Training result.

void Start_TrainingEffect() {
    // The states of each set for Chinese and for other readers.
    struct Result {
        std::string_view chinese, others;
        float time;
        const Table<engine::AudioClip, 4>& sounds;
    };
    static const Result good{"chi_01_active", "eng_01_active", 5000, SoundF::Audse_good};
    static const Result great{"chi_02_active", "eng_02_active", 7000, SoundF::Audse_perfect};
    static const Result fail{"chi_active", "eng_active", 5000, SoundF::Audse_fail};
    const bool success = gTraining_Flag == 1;
    const Result& result = !success ? fail : gTraining_Success == 1 ? good : great;

    training.set = success ? resultSuccess : resultFail;
    training.set.play(PubF::gLang == 1 || PubF::gLang == 3 ? result.chinese : result.others);
    training.show(true);
    gTrainingInterval = result.time;
    SoundF::SoundPlay(2, result.sounds[1 + engine::randomBelow(3)], SoundF::gSoundVolume + 0.3f, false);
    gTraining_Status = 2;
}

void End_TrainingEffect() {
    training.show(false);
    gTrainingInterval = 0;
    gTraining_Status = 0;
}

void drawTraining() {
    if (gTraining_Skip) return End_TrainingEffect();
    if (gTraining_Status == 1) return Start_TrainingEffect();
    gTrainingInterval -= PubF::gTimeElapsed;
    training.draw(gTraining_Left, gTraining_Top, gTrainingInterval);
    if (gTrainingInterval <= 0) End_TrainingEffect();
}

// New Lumar.

void End_NewHorseCam() {
    newHorse.show(false);
    gNewHorse_Interval = 0;
    gNewHorse_Status = 0;
}

void Start_NewHorseCam() {
    const Texture& portrait = PubF::GirlTex(gNewHorse_PicNo, 1);
    if (!portrait) return End_NewHorseCam();
    newHorse.show(true);
    newHorse.set.play("active");
    const Object preview = newHorse.set.child("CharPreview");
    Object flag = preview.child("Left_Bottom/icon_flag");
    flag.setTexture(PubF::regionFlag(gNewHorse_Region));
    flag.setColor({1, 1, 1, flag.texture() ? 1.0f : 0.0f});   // hidden itself, it would hide the name
    flag.child("txt").setText(gNewHorse_Name);
    preview.child("Right_Top/icon_rarity_SSR").setActive(gNewHorse_Grade == 6);
    preview.child("Right_Top/icon_rarity_SR").setActive(gNewHorse_Grade == 5);
    preview.child("Char").setTexture(portrait);
    preview.child("Char/Char_glow").setTexture(portrait);
    gNewHorse_Interval = newHorseTime;
    gNewHorse_Status = 2;
    BuyHorseF::PlayCardSound(gNewHorse_Grade);
}

void drawNewHorse() {
    if (gNewHorse_Status == 1) return Start_NewHorseCam();
    gNewHorse_Interval -= PubF::gTimeElapsed;
    newHorse.draw(0, 0, gNewHorse_Interval);
    if (gNewHorse_Interval <= 0) return End_NewHorseCam();
    const bool seen = gNewHorse_Interval < newHorseTime - seenTime && gNewHorse_Interval > fadeTime;
    if (seen) ButNewHorseClose = PubF::ARect(0, 0, PubF::gScreenWidth, PubF::gScreenHeight);
}

// New items.

bool isItem(int item) {
    return (item >= 1 && item <= PubF::gNoofUserItem) || item == PubF::creditsItem || item == PubF::coinItem;
}

void Start_NewItem() {
    newItem.show(true);
    newItem.set.play("active");
    newItemAge = 0;
    gNewItem_Status = 2;
    Draw2F::Draw_Dark_BG();                              // that of the request has gone
}

void End_NewItem() {
    newItem.show(false);
    gNewItem_Status = 0;
}

void Draw_NewItem() {
    constexpr int firstLeft[] = {840, 840, 740, 650, 550, 450, 350};   // by the number of items
    Draw2F::Draw_Dark_BG();
    newItem.draw(0, 0, fadeTime);
    const int items = int(std::ranges::count_if(gNewItem_Item, [](int item) { return item > 0; }));
    int left = firstLeft[items];
    for (int slot = 1; slot < gNewItem_Item.size(); ++slot) {
        if (!gNewItem_Item[slot]) continue;
        PubF::Draw_Item(left + 8, 450, gNewItem_Item[slot], 0, -1, 1);
        Draw2F::DrawText1("x " + PubF::CStr(gNewItem_Qty[slot]), float(left), 630, 200, 60, {1.1f},
                          PubF::gDefaultWhite, Draw2F::UpperCentre);
        left += 200;
    }
    if (!gNewItem_Text.empty()) {
        Draw2F::DrawText1(gNewItem_Text, 0, 700, 1920, 80, {1.2f}, PubF::gDefaultWhite, Draw2F::Middle);
    }
    // The second half of a double tap mustn't close it unseen.
    newItemAge += PubF::gTimeElapsed;
    if (newItemAge > growTime) ButNewItemClose = PubF::ARect(0, 0, PubF::gScreenWidth, PubF::gScreenHeight);
}

// The hub's background: one of these characters' pictures, another at most once an hour.

Texture TexMainBG;

void Random_MainBG() {
    if (PubF::gMainBG_ChangeTime < PubF::DateToStr(PubF::localNow())) {
        std::array pictures{6, 7, 17, 18, 27, 28, 37, 38, 46, 47, 51, 55, 59, 60, 61, 62, 63, 64, 65, 66};
        TexMainBG = {};
        // Draws one after another, each once, until one has a picture.
        for (int left = int(pictures.size()); left > 0 && !TexMainBG; --left) {
            std::swap(pictures[std::size_t(engine::randomBelow(left))], pictures[std::size_t(left - 1)]);
            PubF::gMainBGNo = pictures[std::size_t(left - 1)];
            PubF::LoadTextureFromRes(TexMainBG, "GirlCG/char_" + PubF::leadingZeros(PubF::gMainBGNo, 3) + "_cg001");
        }
        PubF::gMainBG_ChangeTime = PubF::DateToStr(PubF::NowAddHour(1));
    }
    const Object background = engine::findObject("Effect/MainBG");
    Object image = background.child("Image");
    image.setTexture(TexMainBG);
    image.setActive(bool(TexMainBG));
    for (const std::string_view layer : {"eff_snow", "eff_ribbon"}) background.child(layer).setActive(false);
    for (const std::string_view layer : {"eff_petal", "eff_leaf"}) background.child(layer).setActive(true);
}

}  // namespace

void Setup_TrainingEffect(int left, int top, int flag, int success, int skip) {
    gTraining_Left = left;
    gTraining_Top = top;
    gTraining_Flag = flag;
    gTraining_Success = success;
    gTraining_Skip = skip != 0;
}

void Setup_NewHorse(std::string_view name, int picture, int grade, int region) {
    gNewHorse_Name = name;
    gNewHorse_PicNo = picture;
    gNewHorse_Grade = grade;
    gNewHorse_Region = region;
}

void Setup_NewItem(int item1, std::int64_t qty1, int item2, std::int64_t qty2, int item3, std::int64_t qty3, int item4,
                   std::int64_t qty4, int item5, std::int64_t qty5, int item6, std::int64_t qty6, std::string_view text) {
    const int items[] = {0, item1, item2, item3, item4, item5, item6};
    const std::int64_t quantities[] = {0, qty1, qty2, qty3, qty4, qty5, qty6};
    for (int slot = 1; slot < gNewItem_Item.size(); ++slot) {
        const bool filled = isItem(items[slot]) && quantities[slot] > 0;
        gNewItem_Item[slot] = filled ? items[slot] : 0;
        gNewItem_Qty[slot] = filled ? quantities[slot] : 0;
    }
    gNewItem_Text = text;
    std::erase(gNewItem_Text, '\n');   // it has one line
}

void Init_AllEffect(int mainScreen, int withTraining, int) {
    if (mainScreen) Random_MainBG();
    if (withTraining) {
        training.find("Effect/Training/ResultFail", "Effect/TrainingCamera", "RTTraining");
        resultFail = training.set;
        resultSuccess = engine::findObject("Effect/Training/ResultSuccess");
        resultSuccess.setActive(false);
        End_TrainingEffect();
    }
    newHorse.find("Effect/NewHorse", "Effect/NewHorseCamera", "RTNewHorse");
    End_NewHorseCam();
    newItem.find("Effect/NewItem", "Effect/NewItemCamera", "RTNewItem");
    for (const std::string_view item : {"Item1", "Item2", "Item3"}) {
        newItem.set.child("base/ItemArea").child(item).setActive(false);
    }
    End_NewItem();
    Setup_NewItem(0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, "");
}

void Draw_AllEffect(float) {
    if (!running()) return;
    if (gTraining_Status) {
        drawTraining();
    } else if (gNewHorse_Status) {
        drawNewHorse();
    } else if (gNewItem_Status == 1) {
        Start_NewItem();
    } else if (gNewItem_Status == 2) {
        Draw_NewItem();
    } else {
        End_NewItem();
    }
    if (LoadingBoxF::gShowLoadingBox || !takeTouch()) return;
    Control2F::MousePos();
    MouseUp();
}

bool MouseUp() {
    if (Control2F::isMouseUp(ButNewHorseClose)) {
        gNewHorse_Interval = fadeTime;
        SoundF::playEffect(SoundF::AudClick);
        return true;
    }
    if (gNewItem_Status != 2 || !Control2F::isMouseUp(ButNewItemClose)) return false;
    tutorial::done(tutorial::Control::NewItems);
    gNewItem_Status = 3;
    SoundF::playEffect(SoundF::AudClick);
    return true;
}

void clear() {
    End_TrainingEffect();
    End_NewHorseCam();
    End_NewItem();
}

}  // namespace EffectF
