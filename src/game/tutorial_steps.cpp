// The tutorial's steps, in the order in which a new player takes them.
#include "screen/tutorial_step.h"

#include "gui/draw.h"
#include "gui/textures.h"
#include "net/process.h"
#include "race/race_list.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "screen/sound.h"
#include "stable/list.h"
#include "stable/picker.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <algorithm>

using namespace PubF;

namespace tutorial {
namespace {

constexpr Place Hub{"MainScr"}, Recruitment{"BuyHorse"}, RaceList{"RaceList"}, RaceCard{"RaceCard"},
    RaceResult{"RaceResult"}, Workshop{"Bag"};
constexpr Place Board{"MainScr", [] { return MainScrF::gMainScreen == 1; }};
constexpr Place LumarList{"MainScr", [] { return HorseListF::gShowHorseList; }};
constexpr Place Picker{"MainScr", [] { return SelectGirlF::gShowSelectGirl; }};

void showBoard() {
    if (MainScrF::gMainScreen == 1) return;
    SoundF::StopAllSound();
    MainScrF::gMainScreen = 1;
    MainScrF::CheckTrainingValid(0);
    Draw2F::ClearDrawChannel();
}

constexpr Step says(int number, const Place& place, Speaker speaker, std::string_view text, int during, int next,
                    void (*act)() = nullptr, float countdown = 0) {
    return {.number = number, .place = place, .text = text, .speaker = speaker, .during = during, .next = next, .act = act,
            .countdown = countdown};
}
constexpr Step taps(int number, const Place& place, Control control, int next = 0, Point hand = {}, void (*act)() = nullptr) {
    return {.number = number, .place = place, .control = control, .next = next, .hand = hand, .act = act};
}
constexpr Step does(int number, const Place& place, Control control, int next) {
    return {.number = number, .place = place, .control = control, .untilDone = true, .next = next};
}
constexpr Step trains(int number, Control control) { return taps(number, Hub, control, 0, {}, showBoard); }
constexpr Step goes(int number, const Place& place, int next, void (*act)() = nullptr, float countdown = 0) {
    return {.number = number, .place = place, .next = next, .act = act, .countdown = countdown};
}

void pulseAbilities() {
    const Texture* const icons[] = {&Texicon_skill_1, &Texicon_skill_2, &Texicon_skill_3, &Texicon_skill_4, &Texicon_skill_5};
    float left = 1200;
    for (const Texture* icon : icons) {
        Draw2F::DrawTex2(*icon, left, 620, 100, 100, 1.5f);
        left += 120;
    }
}

void handOverDrinks() {
    constexpr int drink = 12;
    EffectF::Setup_NewItem(drink, 5, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, TxtF::User_Item[drink]);
    EffectF::gNewItem_Status = 1;
}

// Her career was as short as she taught, and isn't any more.
void lookHerUp() { NetProcessF::raiseInBackground("H01"); }

void showChapters() { RaceListF::gShowStoryTitle = true; }
void staySelected() { HorseListF::gLastShowHorseList = false; }    // the back button leads to the hub
void showHerRegion() { HorseListF::showRegion(gHORRegion[MainScrF::gSelectHorseNo]); }
void showAllRegions() { HorseListF::showRegion(0); }

constexpr Point onBack{17, 175}, onStable{1236, 600}, onRecruit{1485, 745};

// While a request is on its way, step 122 stands for 121: undone() goes back there.
constexpr Step table[] = {
    // Recruitment.
    says(101, Hub, Guide, "NewUser_1", 102, 103),
    taps(103, Hub, Control::Recruit, 0, onRecruit),
    says(103, Recruitment, Player, "NewUser_2_1", 104, 105),
    taps(105, Recruitment, Control::AdvancedBanner, 106),
    taps(106, Recruitment, Control::RecruitTen),
    does(110, Recruitment, Control::NewItems, 1101),
    says(1101, Recruitment, Lumar, "NewUser_2_2", 1100, 0),
    taps(1100, Recruitment, Control::Back, 0, onBack),
    goes(110, Hub, 112),
    goes(1100, Hub, 112),
    taps(112, Hub, Control::Stable, 113, onStable),
    // The training board.
    says(113, Hub, Lumar, "NewUser_3_1", 1131, 1132),
    {.number = 1131, .place = Hub, .act = pulseAbilities},
    says(1132, Hub, Player, "NewUser_3_2", 1133, 1134),
    says(1134, Hub, Lumar, "NewUser_3_3", 1135, 115),
    {.number = 115, .place = Hub, .control = Control::Anywhere, .next = 116, .topic = Topic::Abilities},
    says(116, Hub, Lumar, "NewUser_3_4", 117, 1171),
    says(1171, Hub, Player, "NewUser_3_5", 1172, 1173),
    says(1173, Hub, Lumar, "NewUser_3_6", 1174, 1175),
    says(1175, Hub, Lumar, "NewUser_4_1", 1176, 119),
    goes(119, Hub, 121, nullptr, 5000),
    does(121, Hub, Control::TrainOne, 122),
    {.number = 150, .place = Hub, .text = "NewUser_4_2", .speaker = Lumar, .during = 151, .control = Control::Stable,
     .next = 153, .act = showBoard},
    says(153, Hub, Lumar, "NewUser_5_1", 154, 202, showBoard, 7000),
    taps(202, Hub, Control::ChangeBoard),
    {.number = 300, .place = Hub, .text = "NewUser_5_2", .speaker = Lumar, .during = 301, .next = 302, .act = showBoard,
     .topic = Topic::SecondRow},
    goes(302, Hub, 3021, handOverDrinks),
    does(3021, Hub, Control::NewItems, 30221),
    says(30221, Hub, Lumar, "NewUser_5_3", 30222, 0),
    taps(30222, Hub, Control::Lock5, 30223, {630, 460}),
    taps(30223, Hub, Control::Lock7, 30224, {1184, 460}),
    taps(30224, Hub, Control::Lock8, 30225, {1470, 460}),
    says(30225, Hub, Lumar, "NewUser_5_4", 30226, 3022),
    says(3022, Hub, Lumar, "NewUser_6_1", 3023, 3024, nullptr, 5000),
    taps(3024, Hub, Control::TrainFour),
    says(350, Hub, Lumar, "NewUser_6_2", 3501, 3502, showBoard),
    says(3502, Hub, Lumar, "NewUser_7_1", 3503, 3504),
    says(3504, Hub, Lumar, "NewUser_8_1", 3505, 3506),
    says(3506, Hub, Player, "NewUser_8_2", 3507, 3508),
    says(3508, Hub, Lumar, "NewUser_8_3", 3509, 3510),
    says(3510, Hub, Lumar, "NewUser_8_4", 3511, 3512),
    says(3512, Hub, Lumar, "NewUser_8_5", 3513, 3514),
    taps(3514, Hub, Control::TrainFour),
    trains(360, Control::TrainFour),
    trains(370, Control::TrainOne),
    trains(380, Control::TrainOne),
    trains(390, Control::TrainOne),
    says(400, Hub, Lumar, "NewUser_9_1", 401, 402, showBoard),
    says(402, Hub, Lumar, "NewUser_9_2", 403, 404),
    says(404, Hub, Player, "NewUser_9_3", 405, 406),
    says(406, Hub, Lumar, "NewUser_10_1", 407, 410),
    taps(410, Hub, Control::EnterRace),
    // The first race.
    says(410, RaceList, Lumar, "NewUser_11_1", 411, 412, showChapters),
    taps(412, RaceList, Control::StoryChapter, 413),
    says(413, RaceList, Player, "NewUser_11_2", 414, 415),
    says(415, RaceList, Lumar, "NewUser_11_3", 416, 420),
    taps(420, RaceList, Control::StoryRace),
    says(430, RaceCard, Guide, "NewUser_12_1", 431, 432),
    says(432, RaceCard, Lumar, "NewUser_12_2", 433, 434),
    {.number = 434, .place = RaceCard, .control = Control::Anywhere, .next = 435, .topic = Topic::Popularity},
    says(435, RaceCard, Player, "NewUser_12_3", 436, 437),
    says(437, RaceCard, Lumar, "NewUser_12_4", 438, 439),
    says(439, RaceCard, Guide, "NewUser_12_5", 440, 450),
    taps(450, RaceCard, Control::StartRace, 460),
    says(460, RaceResult, Guide, "NewUser_13_1", 461, 462),
    says(462, RaceResult, Player, "NewUser_13_2", 463, 464),
    says(464, RaceResult, Lumar, "NewUser_13_3", 465, 466),
    taps(466, RaceResult, Control::RaceGains, 467),
    says(467, RaceResult, Guide, "NewUser_13_4", 468, 470),
    taps(470, RaceResult, Control::Anywhere, 471),
    says(471, RaceResult, Guide, "NewUser_13_5", 472, 473),
    taps(473, RaceResult, Control::Cross, 474, {1720, 180}),
    taps(474, RaceResult, Control::AfterResult, 490),
    taps(490, Hub, Control::Back, 500, onBack),
    // How the game goes on.
    says(500, Hub, Lumar, "NewUser_14_1", 501, 502),
    says(502, Hub, Player, "NewUser_14_2", 503, 504),
    says(504, Hub, Lumar, "NewUser_14_3", 505, 506),
    says(506, Hub, Player, "NewUser_14_4", 507, 508),
    says(508, Hub, Lumar, "NewUser_14_5", 509, 510),
    says(510, Hub, Player, "NewUser_14_6", 511, 512),
    says(512, Hub, Lumar, "NewUser_14_7", 513, 514),
    says(514, Hub, Player, "NewUser_14_8", 515, 516),
    says(516, Hub, Lumar, "NewUser_14_9", 517, 518),
    says(518, Hub, Player, "NewUser_14_10", 519, 520),
    says(520, Hub, Lumar, "NewUser_14_11", 521, 522),
    says(522, Hub, Player, "NewUser_14_12", 523, 524),
    says(524, Hub, Lumar, "NewUser_14_13", 525, 0, lookHerUp),
    taps(525, Hub, Control::Stable, over, onStable),

    // Advancement: three Lumars out of fragments, two of them for the third, and she for the selected one.
    says(6000, Board, Lumar, "NewUserGirlUp_1", 6001, 6002),
    says(6002, Board, Player, "NewUserGirlUp_2", 6003, 6004),
    says(6004, Board, Lumar, "NewUserGirlUp_3", 6005, 6006),
    taps(6006, Board, Control::Back, 6010, onBack, staySelected),
    taps(6010, Hub, Control::Workshop, 6011),
    goes(6011, Workshop, 6012),
    says(6012, Workshop, Lumar, "NewUserGirlUp_4", 6013, 0),
    taps(6013, Workshop, Control::FragmentTab, 6014, {90, 700}),
    taps(6014, Workshop, Control::Fragment, 6015),
    does(6015, Workshop, Control::CombineFragments, 6016),
    does(6016, Workshop, Control::CombineFragments, 6017),
    does(6017, Workshop, Control::CombineFragments, 6018),
    says(6018, Workshop, Lumar, "NewUserGirlUp_5", 6019, 0),
    taps(6019, Workshop, Control::Back, 6020, onBack),
    taps(6020, Hub, Control::TrainingCentre, 6030),
    taps(6030, LumarList, Control::AdvancementTab, 6031, {1800, 422}),
    taps(6031, LumarList, Control::AdvancingCard, 6032, {}, showHerRegion),
    taps(6032, LumarList, Control::Material, 6033),
    taps(6033, Picker, Control::FirstCandidate, 6034),
    taps(6034, Picker, Control::SecondCandidate, 6035),
    taps(6035, Picker, Control::TakeMaterials, 6040),
    does(6040, LumarList, Control::Advance, 6041),
    says(6041, LumarList, Lumar, "NewUserGirlUp_6", 6042, 0),
    taps(6042, LumarList, Control::Back, 6050, onBack, showAllRegions),
    taps(6050, Hub, Control::Stable, 6051),
    taps(6051, Board, Control::AdvancementTab, 6052, {1655, 197}),
    taps(6052, Hub, Control::Material, 6053),
    taps(6053, Picker, Control::FirstCandidate, 6054),
    taps(6054, Picker, Control::TakeMaterials, 6055),
    does(6055, Hub, Control::Advance, 6056),
    says(6056, Hub, Lumar, "NewUserGirlUp_7", over, 0),
};

constexpr bool leadsOn(const Step& step) {
    constexpr int asked = 122;
    const int next = step.next ? step.next : step.during;
    return next <= 0 || next == asked || std::ranges::find(table, next, &Step::number) != std::end(table);
}
static_assert(std::ranges::all_of(table, leadsOn), "a step leads to one that isn't there");

}  // namespace

extern constinit const std::span<const Step> steps{table};

}  // namespace tutorial
