// The records screen.
#include "records/record.h"

#include "gui/draw.h"
#include "gui/textures.h"
#include "net/process.h"
#include "records/all_ranking.h"
#include "records/cards.h"
#include "records/race_events.h"
#include "records/rankings.h"
#include "records/top_window.h"
#include "screen/effects.h"
#include "screen/screen.h"
#include "screen/widgets/race.h"
#include "screen/widgets/topbar.h"
#include "text/txtf.h"

#include <array>
#include <utility>

using namespace PubF;

namespace RecordF {
namespace {

enum Menu { Main, Trainers, Lumars };
enum Window { Closed, TopTrainers = 2, TopLumars };
constexpr int world = 23, region = 24;       // stand for the rankings of careers among the events

Ranking* selected() {
    if (gSelectEventNo == world) return &UserInfoF::rankingUserWorldRank;
    if (gSelectEventNo == region) return &UserInfoF::rankingUserRegionRank;
    return rankingOf(gSelectEventNo, gSelectRecordHistory != 1);
}

// A tile of the main menu: a poster with its caption.
struct Tile {
    std::string_view poster, caption;
    int left, top, captionLeft, captionTop;
    Menu menu;                               // where it leads; Main: it is locked
    int lockLeft = 0;
};
constexpr Tile tiles[] = {
    {"Record/mainrankingBG1", "Lang/mainranking1", 54, 165, 540, 340, Trainers},
    {"Record/mainrankingBG2", "Lang/mainranking2", 958, 165, 1440, 340, Lumars},
    {"Record/mainrankingBG4", "Lang/mainranking4", 54, 612, 540, 770, Main, 460},
    {"Record/mainrankingBG3", "Lang/mainranking3", 958, 612, 1440, 770, Main, 1360},
};

// The buttons of the other menus: each shows a list or opens the window of the room's best.
struct ListButton {
    Menu menu;
    std::string_view picture;
    int top, event;
    Window window = Closed;
};
constexpr ListButton listButtons[] = {
    {Trainers, "Lang/btn_owerrk3", 200, 2},
    {Trainers, "Lang/btn_owerrk2", 360, 5},
    {Trainers, "Lang/btn_owerrk1", 520, 4},
    {Trainers, "Lang/btn_owerbest", 680, 0, TopTrainers},
    {Trainers, "Lang/btn_worldbest", 840, world},
    {Lumars, "Lang/btn_lumarg2", 200, 3},
    {Lumars, "Lang/btn_owerbest", 360, 0, TopLumars},
};

struct Scene : Screen {
    struct Control {
        Texture picture, caption;
        popup::Button button;
    };
    std::array<Control, std::size(tiles)> tile;
    std::array<Control, std::size(listButtons)> list;
    Texture toRewards, toShop, toPast, toCurrent;
    popup::Button back, rewardView, shop, past;
    TopWindow window;
    popup::Slide menu{270, 0};

    Scene() { hasBackKey = true; }
    engine::AudioClip music() override { return SoundF::AudBG_main; }

    void Init() override {
        for (std::size_t i = 0; i < tile.size(); ++i) {
            tile[i].picture = ownPicture(tiles[i].poster);
            tile[i].caption = ownPicture(tiles[i].caption);
        }
        for (std::size_t i = 0; i < list.size(); ++i) list[i].picture = ownPicture(listButtons[i].picture);
        toRewards = ownPicture("Lang/btn_rkreward");
        toShop = ownPicture("Lang/btn_rkshop");
        toPast = ownPicture("Lang/btn_pastwinner");
        toCurrent = ownPicture("Lang/btn_current");
        loadCardPictures();
        EffectF::Init_AllEffect(0, 0, 0);
        gRecordScroll.position = {};
        AllRankingF::gAllRankingDue = raceEventsKnown();
        if (!AllRankingF::gAllRankingDue) NetProcessF::raise("R06");
        if (gShowRanking != Closed) loadWindow();            // left open; the player may have changed the room since
    }

    void draw() override {
        Draw2F::DrawTex1(Texcom_bg, 0, 0);
        Draw_TopBar(2, true);
        back.draw(17, 73, Texbtn_back);
        gListHasTouch = gShowRanking == Closed;
        if (Ranking* ranking = selected()) RecordF::draw(*ranking);
        else if (gSelectRecordMain != Main) popup::drawInstead(TxtF::getMsg("Record_ChooseList"), 330, 530, 1100);
        if (gShowRanking != Closed) return drawWindow();
        if (gSelectRecordMain == Main) drawTiles();
        else drawMenu();
    }

    void drawWindow() {
        for (popup::Button* below : {&back, &ButAddActionPoint, &ButAddCredits, &ButAddCoin, &ButRecordHeaderLeft,
                                     &ButRecordHeaderRight})
            below->hide();
        window.draw(gShowRanking == TopLumars);
    }

    void drawTiles() {
        for (std::size_t i = 0; i < tile.size(); ++i) {
            const Tile& row = tiles[i];
            const int look = row.menu == Main ? ButtonF::Dimmed : ButtonF::Plain;
            tile[i].button.draw(row.left, row.top, tile[i].picture, look);
            ButtonF::ButtonDown1(row.captionLeft, row.captionTop, tile[i].caption, {}, tile[i].button.pressed(), look);
            if (row.menu == Main) Draw2F::DrawTex1(Texicon_lock, float(row.lockLeft), 760, 115, 134);
        }
    }

    void drawMenu() {
        menu.move();
        const int x = menu.x, y = menu.y;
        if (gSelectEventNo >= 2 && gSelectEventNo <= 5) {
            const bool isPast = gSelectRecordHistory != 1;
            if (!isPast) {
                rewardView.draw(x + 967, y + 65, toRewards);
                shop.draw(x + 1275, y + 65, toShop);
            }
            past.draw(x + 1583, y + 65, isPast ? toCurrent : toPast);
        }
        for (std::size_t i = 0; i < list.size(); ++i) {
            const ListButton& row = listButtons[i];
            if (row.menu == gSelectRecordMain) list[i].button.draw(x + 1650, y + row.top, list[i].picture);
        }
    }

    void whenIdle() override {
        if (std::exchange(AllRankingF::gAllRankingDue, false)) {
            AllRankingF::Start_AllRanking();
        } else if (gListHasTouch) {
            askForMore();
        }
    }

    void MouseUp() override {
        if (gShowRanking != Closed) return window.release();
        if (back.tapped(SoundF::AudSelect)) {
            if (gSelectRecordMain == Main) return Back_Process();
            menu.restart();
            gSelectRecordMain = gSelectEventNo = 0;
        }
        for (std::size_t i = 0; i < tile.size(); ++i)
            if (tile[i].button.tapped(SoundF::AudSelect)) gSelectRecordMain = tiles[i].menu;
        for (std::size_t i = 0; i < list.size(); ++i)
            if (list[i].button.tapped(SoundF::AudSelect)) show(listButtons[i]);
        if (rewardView.tapped(SoundF::AudSelect)) gShowGiftList = !gShowGiftList;
        shop.tapped(SoundF::AudSelect);      // it only clicks
        if (past.tapped(SoundF::AudSelect)) {
            gSelectRecordHistory = gSelectRecordHistory == 1 ? 2 : 1;
            if (gSelectRecordHistory == 2) Load_AllRecord(true);
        }
    }

    void show(const ListButton& button) {
        gShowGiftList = false;
        gSelectRecordHistory = gRecordHeader = 1;
        gShowRanking = button.window;
        if (button.window == Closed) {
            gSelectEventNo = button.event;
            if (button.event == world) gRecordScroll.position = {};
            return Load_AllRecord(true);
        }
        window.open();
        loadWindow();
    }

    static void loadWindow() {
        if (gShowRanking == TopTrainers) ChatF::Load_RecordTopTrainerCur();
        else ChatF::Load_RecordTopHorseCur();
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

void Load_AllRecord(bool first) {
    if (Ranking* ranking = selected()) load(*ranking, first);
}

}  // namespace RecordF
