// The stud farm's scene: a paddock, and over it the lists of the sires, the dams and the foals.
#include "engine/scene.h"
#include "gui/button.h"
#include "gui/caption.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "ranch/breeding.h"
#include "ranch/pedigree.h"
#include "ranch/ranch.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/screen.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/race.h"
#include "screen/widgets/topbar.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/prices.h"
#include "state/rules.h"
#include "text/txtf.h"

#include <algorithm>
#include <vector>

using namespace PubF;

namespace BreedF {
namespace {

// Runs the stud farm: three lists over a paddock, in which the selected Lumar of each open list
// stands. Init loads pictures and finds the scene's objects; eachFrame then brings the stands up
// to date and takes up flags raised elsewhere, draw places the buttons, and MouseUp tests them and
// opens questions whose callbacks raise requests. Which lists are open and who is selected live in
// variables outside the scene and so outlast it. While the birth animation plays, draw and MouseUp
// serve only the button that ends it.
enum Detail { None, Record, Skills };
int gShowHorseDetail = None;                   // kept for the next visit

// The left list covers 0 to 831 and the right one 1089 to 1920, so the buttons between them have
// 246 pixels from gapLeft on. About six rows of 60 fit the list's height.
constexpr int rowStep = 60, listTop = 132, listWidth = 831, listHeight = 374;
constexpr int listLeft = 0, damsLeft = 1089, gapLeft = 843;   // the sires and the foals stand left, the buttons in between

// One of the three lists, with the one of them who stands in the paddock.
struct Group {
    // These refer to the variables in breeding.h, so a change made by a reply or by
    // DeleteBornHorseList shows here without copying.
    bool& shown;
    int &selected, &count;
    bool (*holds)(int row);
    int buttonLeft, left;
    std::string_view picture, stand, card;     // of its button; in the scene
    // Built from left, which must stay declared above it, as members are initialised in the order
    // of their declaration.
    popup::ScrollView list{{float(left), listTop, listWidth, listHeight}};
    Texture on{}, off{};
    popup::Button button{};
    engine::Object onStand{}, cardOnStand{};
};

// Rows of sires and dams place line and more; rows of foals place line, toStable and toFriend.
struct RowButtons {
    popup::Button line, more, toStable, toFriend;
};

struct Scene : Screen {
    Group sires{gShowBornFHorseList, gSelectFHorseArrNo, gNoofFHorse, isSire, 16, listLeft,
                "sires", "HorseFHPmodel", "hpFHorse"};
    Group foals{gShowBornNewHorseList, gSelectNewHorseArrNo, gNoofNewHorse, isFoal, 286, listLeft,
                "foals", "HorseNewHPmodel", "hpNewHorse"};
    Group dams{gShowBornMHorseList, gSelectMHorseArrNo, gNoofMHorse, isDam, 1105, damsLeft,
               "dams", "HorseMHPmodel", "hpMHorse"};
    // Points into this very object, so a Scene must not be copied or moved: the copy's pointers
    // would still lead to the first one's lists.
    Group* const groups[3] = {&sires, &foals, &dams};

    Texture Texbtn_pasture_add, Textransportation_plane, give, moreBirths, board, rowOn, rowOff, chosen;
    // Index 0 is the picture for off and 1 for on, so a comparison can serve as the index.
    Texture record[2], skill[2], pedigree, retire, pair;
    popup::Button back, Butbtn_pasture_add, ButHorseRecord, ButHorseSkill, ButHorseBreed, ButHorseRetire, ButHorseBorn;
    std::vector<RowButtons> rows;              // by row of the breeding list

    popup::Entrance regionChoice;
    // Regions run from 1 to 5; slot 0 is unused.
    popup::Button ButSelectRegionClose, ButSelectRegionConfirm, ButSelectRegion[6];

    engine::Object paddock, Breeding_Group;
    engine::AudioClip lBreeding_sound;
    popup::Button ButBreedAnimationClose;
    // True from Start_BreedAnimation to End_BreedAnimation; it also silences the main music and
    // the back key.
    bool gBreedAnimationProcess = false;

    engine::AudioClip music() override { return gBreedAnimationProcess ? engine::AudioClip{} : SoundF::AudBG_main; }

    void Init() override {
        EffectF::Init_AllEffect(0, 0, 0);
        Texbtn_pasture_add = ownPicture("btn_pasture_add");
        Textransportation_plane = ownPicture("transportation_plane");
        give = ownPicture("Breed/btn_give");
        moreBirths = ownPicture("Breed/btn_births");
        board = ownPicture("Breed/board");
        rowOn = ownPicture("Breed/row_on");
        rowOff = ownPicture("Breed/row_off");
        chosen = ownPicture("Breed/region_on");
        for (const int on : {0, 1}) {
            record[on] = ownPicture(on ? "Lang/btn_breed_record_on" : "Lang/btn_breed_record_off");
            skill[on] = ownPicture(on ? "Lang/btn_breed_skills_on" : "Lang/btn_breed_skills_off");
        }
        pedigree = ownPicture("Lang/btn_breed_pedigree");
        retire = ownPicture("Lang/btn_breed_retire");
        pair = ownPicture("Lang/btn_breed_match");
        for (Group* group : groups) {
            // The picture's name gives both file names: "sires" leads to Lang/btn_breed_sires_on
            // and _off.
            const std::string name = "Lang/btn_breed_" + std::string(group->picture);
            group->on = ownPicture(name + "_on");
            group->off = ownPicture(name + "_off");
            group->onStand = engine::findObject(group->stand);
            group->cardOnStand = engine::findObject(group->card);
        }
        paddock = engine::findObject("Paddock");
        Breeding_Group = engine::findObject("Breeding_Group");
        lBreeding_sound = engine::loadClip("New/se_breeding");
        // Unlike the open lists and the detail, the region and the window for it start afresh on
        // every visit. A scroll or animation flag raised before the scene was set up is dropped
        // too.
        gSelectRegion = 0;
        gShowSelectRegion = gNewScollGoBottom = gBreedAnimationStart = false;
        // Must come before showStands, which indexes the columns by the selected rows.
        UpdateSelectHorseArrNo();
        showStands();
    }

    // The paddock.

    static const Texture& pictureOf(int row) { return GirlTex(gBHO_HHC_No[row], 1); }

    void showStands() {
        for (Group* group : groups) {
            // A closed list and one with nobody selected both give 0, which hides the stand and
            // skips the picture.
            const int row = group->shown ? group->selected : 0;
            group->onStand.setActive(row > 0);
            if (row > 0) group->cardOnStand.setTexture(pictureOf(row));
        }
    }

    void eachFrame() override {
        hasBackKey = !gBreedAnimationProcess && !gShowSelectRegion;
        // Repeated in each frame, so the code that changes a selection or opens a list need not
        // touch the stands.
        showStands();
        // The full height of the rows: 20 foals give 1200, beyond the 826 at which the last row
        // meets the lower edge.
        if (gNewScollGoBottom) foals.list.position.y = float(rowStep * gNoofNewHorse);
        // Cleared at once; otherwise the list would be sent to its end in every frame and the
        // player couldn't scroll.
        gNewScollGoBottom = false;
        // The flag is a request that is used up here, while gBreedAnimationProcess says that the
        // animation is running.
        if (gBreedAnimationStart) Start_BreedAnimation();
        gBreedAnimationStart = false;
    }

    void Start_BreedAnimation() {
        gBreedAnimationProcess = true;
        // All three pictures come from the current selections, so the newborn must already be the
        // selected foal when the flag is raised.
        engine::findObject("fhpHorse").setTexture(pictureOf(gSelectFHorseArrNo));
        engine::findObject("mhpHorse").setTexture(pictureOf(gSelectMHorseArrNo));
        engine::findObject("BabyHorse").setTexture(pictureOf(gSelectNewHorseArrNo));
        paddock.setActive(false);
        Breeding_Group.setActive(true);
        Breeding_Group.play("born");
        // Has to stand before SoundPlay, or it would cut off the clip that was just started.
        SoundF::StopAllSound();
        SoundF::SoundPlay(0, lBreeding_sound, 1, false);
    }

    // Called when the player taps during the animation; the scene has no timer that would end it.
    // Stopping the sounds also ends a birth clip that is still playing.
    void End_BreedAnimation() {
        gBreedAnimationProcess = false;
        Breeding_Group.setActive(false);
        paddock.setActive(true);
        SoundF::StopAllSound();
    }

    // Drawing.

    bool pairShown() const { return sires.shown && dams.shown; }
    // The one list on show, if there is only one.
    const Group* onlyList() const {
        // The result is null both for a pair and for no open list, so callers must test it before
        // they use the selection.
        if (pairShown()) return nullptr;
        return sires.shown ? &sires : dams.shown ? &dams : foals.shown ? &foals : nullptr;
    }

    void draw() override {
        // Nothing else is drawn during the animation, and the one button covers the screen.
        if (gBreedAnimationProcess) return ButBreedAnimationClose.place(0, 0, gScreenWidth, gScreenHeight);
        Draw_TopBar(4, true);
        Butbtn_pasture_add.draw(990, 1, Texbtn_pasture_add);
        Draw2F::drawRimmed(CStr(gBornHorse) + "/" + CStr(gMaxBornHorse), 830, 1, 150, 50, {1}, gDefaultWhite, gDefaultBlack,
                           Draw2F::MiddleRight);
        back.draw(17, 970, Texbtn_back);
        for (Group* group : groups) group->button.draw(group->buttonLeft, 58, group->shown ? group->on : group->off);
        // Sized before any list is drawn, since drawRow indexes it by breeding row and a reply may
        // have added rows since the last frame.
        rows.resize(std::size_t(gBHO_ID.size()));
        for (Group* group : groups) {
            if (group->shown) drawList(*group);
        }
        if (pairShown()) ButHorseBorn.draw(gapLeft, 225, pair);
        // Needs a real selection, because drawDetails reads the columns at that row.
        if (const Group* only = onlyList(); only && only->selected > 0) drawDetails(*only);
        // Drawn last, to lie over the lists. While the window is closed its entrance is reset, so
        // that it grows again at the next opening.
        if (gShowSelectRegion) Draw_BornToRace();
        else regionChoice.restart();
    }

    void drawList(Group& group) {
        Draw2F::DrawTex1(board, float(group.left), listTop - 8);
        if (group.count == 0) {
            Draw2F::DrawText1(TxtF::getMsg("List_Nobody"), float(group.left), listTop, listWidth, listHeight, {1}, gDefaultWhite,
                              Draw2F::Middle);
        }
        // The content height comes from the group's count, which therefore has to agree with
        // holds; UpdateSelectHorseArrNo sees to that.
        group.list.begin(group.count * rowStep);
        int top = 0;
        for (int row = 1; row < gBHO_ID.size(); ++row) {
            if (!group.holds(row)) continue;
            if (group.list.shows(top, rowStep)) drawRow(group, row, top);
            // Moves on for the group's own rows, in view or not: its third member stands at 120,
            // whatever number its row has.
            top += rowStep;
        }
        group.list.end();
    }

    void drawRow(const Group& group, int row, int top) {
        RowButtons& buttons = rows[std::size_t(row)];
        const float y = float(top);
        // The line fills the row and comes first, so flag, texts and small buttons lie on top of
        // it.
        buttons.line.draw(10, top + 2, row == group.selected ? rowOn : rowOff);
        DrawFlag(gBHO_Region[row], 18, y + 8, 44, 44);
        DrawRank(gBHO_GradePer[row], 70, y + 14, 0.52f);
        const auto text = [y](std::string_view words, int left, int width, const Color& color, Draw2F::Alignment alignment) {
            Draw2F::drawFitted(words, float(left), y, float(width), rowStep, {0.85f}, color, alignment);
        };
        const int stars = &group == &foals ? 416 : 456;          // a foal's time is longer than a parent's births
        // The width ends the name 8 pixels before the stars: 168 + 280 = 448 for a parent and 168
        // + 240 = 408 for a foal.
        text(gBHO_Name[row], 168, stars - 176, gDefaultWhite, Draw2F::MiddleLeft);
        Draw_NewStar(gBHO_Grade[row], gBHO_ActualGrade[row] > 5, float(stars), y + 14, 108, 32);
        if (&group != &foals) {
            // Orange marks a parent whose births have reached the limit, such as 3/3.
            const bool used = gBHO_NoofBorn[row] >= gBHO_NoofMaxBorn[row];
            text(CStr(gBHO_NoofBorn[row]) + "/" + CStr(gBHO_NoofMaxBorn[row]), 590, 120, used ? gColorOrange : gDefaultWhite,
                 Draw2F::Middle);
            return buttons.more.draw(736, top + 5, moreBirths);
        }
        text(getNewHorseAge(gBHO_StartDate[row]), 526, 120, gColorYellow, Draw2F::Middle);
        buttons.toStable.draw(650, top + 5, Textransportation_plane);
        buttons.toFriend.draw(736, top + 5, give);
    }

    // Compares text, so it relies on DateToStr writing dates that sort by time. An empty date
    // sorts before any other and counts as grown.
    static bool isGrown(int row) { return gBHO_StartDate[row] <= DateToStr(localNow()); }
    // An empty date gives an empty text. Below one day the time left is shown, above it whole days
    // with the rest dropped: 200000 seconds give 2.
    static std::string getNewHorseAge(const std::string& from) {
        if (from.empty()) return from;
        constexpr std::int64_t day = 24 * 60 * 60;
        const std::int64_t left = DateBetweenToSecond(localNow(), StrToDate(from));
        return left < day ? getRemindTime(left) : CStr(left / day) + TxtF::Pub_Day;
    }

    // What can be done with the selected one, and what there is to know, where no list stands.
    void drawDetails(const Group& group) {
        ButHorseRecord.draw(gapLeft, 134, record[gShowHorseDetail == Record]);
        ButHorseSkill.draw(gapLeft, 228, skill[gShowHorseDetail == Skills]);
        ButHorseBreed.draw(gapLeft, 322, pedigree);
        // Foals can't be retired, so the button is left out for them.
        if (&group != &foals) ButHorseRetire.draw(gapLeft, 416, retire);
        if (gShowHorseDetail == None) return;
        // The details take the side opposite the list: right for sires and foals, left for dams.
        const int left = group.left == listLeft ? damsLeft : listLeft;
        Draw2F::DrawTex1(board, float(left), listTop - 8);
        const std::string& name = gBHO_Name[group.selected];
        Draw2F::drawFitted(name, float(left + 30), listTop + 6, 770, 56, {1}, gColorYellow, Draw2F::Middle);
        if (gShowHorseDetail == Record) Draw_HorseRecord(group.selected, left);
        else Draw_HorseSkill(group.selected, left);
    }

    static void Draw_HorseRecord(int row, int left) {
        const struct {
            // An international win is shown with class 8 as well, so only the first number tells
            // it from a G1.
            int international, raceClass, wins;
        } classes[] = {{1, 8, gBHO_INT[row]}, {0, 8, gBHO_G1[row]}, {0, 7, gBHO_G2[row]}, {0, 6, gBHO_G3[row]}};
        // Four columns, 200 apart, begin at 50, 250, 450 and 650; the last ends at 770, within the
        // board's 831.
        int x = left + 50;
        for (const auto& each : classes) {
            Draw_NewClass(each.international, each.raceClass, float(x), listTop + 120, 120, 69);
            Draw2F::DrawText1(CStr(each.wins), float(x), listTop + 210, 120, 80, {1.6f}, gDefaultWhite, Draw2F::Middle);
            x += 200;
        }
    }

    static void Draw_HorseSkill(int row, int left) {
        using namespace TxtF;
        const struct {
            const std::string& name;
            int level;
        } skills[] = {{HorseDetail_Skill1, gBHO_Skill1[row]}, {HorseDetail_Skill2, gBHO_Skill2[row]},
                      {HorseDetail_Skill3, gBHO_Skill3[row]}, {HorseDetail_Skill4, gBHO_Skill4[row]},
                      {HorseDetail_Skill5, gBHO_Skill5[row]}, {HorseDetail_Skill6, gBHO_Skill6[row]},
                      {HorseDetail_Skill7, gBHO_Skill7[row]}, {HorseDetail_Skill8, gBHO_Skill8[row]}};
        // At least 1, so that the bars never get a full value of zero.
        const int most = std::max(gBHO_EachMaxSkillPoint[row], 1);
        for (int i = 0; i < 8; ++i) {
            // Two columns of four: skill 6 has i = 5, so it stands at left + 420 and 198 + 74 =
            // 272.
            const int x = left + 30 + i / 4 * 390, y = listTop + 66 + i % 4 * 74;
            const auto& [name, level] = skills[i];
            Draw2F::drawFitted(name, float(x), float(y), 230, 46, {0.85f}, gDefaultWhite, Draw2F::MiddleLeft);
            Draw2F::DrawText1(CStr(level), float(x + 240), float(y), 130, 46, {0.9f}, gColorYellow, Draw2F::MiddleRight);
            Draw2F::DrawTex1(Texprogress_bar2, float(x), float(y + 46), 370, 14);
            Draw2F::DrawTex7(Texprogress_bar2_base, x, y + 46, 370, 14, 0, CalBarRatio(float(level), float(most)), 0, 1);
        }
    }

    void Draw_BornToRace() {
        Draw2F::Draw_Dark_BG();
        // As long as grow returns false, the buttons and names are left out.
        if (!regionChoice.grow(Texpopup_bank, 340, 201)) return;
        popup::drawClose(ButSelectRegionClose, 1466, 254);
        for (int region = 1; region <= 5; ++region) {
            // Region 3 begins at 400 + 2 * 230 = 860.
            const int left = 400 + (region - 1) * 230;
            // The mark goes under the flag, so it is drawn first.
            if (region == gSelectRegion) Draw2F::DrawTex1(chosen, float(left), 400);
            ButSelectRegion[region].draw(left + 20, 420, 160, 160, regionFlag(region));
            const std::string& name = TxtF::Map_Region[region];
            Draw2F::drawFitted(name, float(left - 10), 604, 220, 60, {0.9f}, gDefaultBlack, Draw2F::Middle, 4);
        }
        ButSelectRegionConfirm.draw(805, 720, Texbtn_yellow1);
        ButtonF::drawCaption(TxtF::But_Confirm, 805, 720, 310, 86);
    }

    // Input.

    void MouseUp() override {
        // The order goes from the topmost layer down: animation, region window, then the scene.
        // Each layer returns, so a tap never reaches what lies beneath.
        if (gBreedAnimationProcess) {
            if (ButBreedAnimationClose.tapped(SoundF::AudClick)) End_BreedAnimation();
            return;
        }
        if (gShowSelectRegion) return releaseRegions();
        if (back.tapped(SoundF::AudClose)) return Back_Process();
        if (Butbtn_pasture_add.tapped(SoundF::AudClick)) return offerFoalSpace("Breed_FullAddSpace1");
        for (Group* group : groups) {
            if (!group->button.tapped(SoundF::AudClick)) continue;
            group->shown = !group->shown;
            // Closing a list changes nothing in the others.
            if (!group->shown) return;
            // Opening a parent's list closes the foals but leaves the other parent's list open,
            // which is how the pair comes to stand side by side.
            if (group == &foals) sires.shown = dams.shown = false;   // the foals stand alone
            else foals.shown = false;
            return;
        }
        if (ButHorseBorn.tapped(SoundF::AudClick)) return showPair();
        releaseDetails();
        // Starts behind the placeholder and ends with the buttons of the last draw, the vector
        // that releaseRow indexes.
        for (int row = 1; row < int(rows.size()); ++row) releaseRow(row);
    }

    void releaseRegions() {
        if (ButSelectRegionClose.tapped(SoundF::AudClick)) gShowSelectRegion = false;
        if (ButSelectRegionConfirm.tapped(SoundF::AudClick)) {
            // Without a region the player is told so, and the window stays open for a choice.
            if (gSelectRegion == 0) MsgBoxF::notice("Born_NoSelectRegion");
            else NetProcessF::raise("C06");
        }
        for (int region = 1; region <= 5; ++region) {
            if (!ButSelectRegion[region].tapped(SoundF::AudSelect)) continue;
            // A region without an open ranch is refused with a notice, and an earlier choice
            // stays.
            if (CheckRegionOpenRanch(region)) gSelectRegion = region;
            else MsgBoxF::notice("RanchTransfer_UserHavenotRanch", {TxtF::Map_Region[region]});
        }
    }

    // Gathers what the pedigree window needs of one row; for a foal the third value is 0, which is
    // what makes it a foal.
    static BreedInfoF::Side sideOf(int row) {
        return {gBHO_Born[row], BreedInfoF::getBornDetail(row), gBHO_HOR_ID[row], gBHO_HHC_No[row]};
    }
    void showPair() {
        // Two open lists don't guarantee two selections, as either may be empty.
        if (sires.selected < 1 || dams.selected < 1) return;
        BreedInfoF::Start_BreedInfo(BreedInfoF::Pair, sideOf(sires.selected), sideOf(dams.selected), 0);
    }

    void releaseDetails() {
        // A second tap on the same button closes the detail; a tap on the other one switches
        // straight to it.
        const auto toggle = [](Detail detail) { gShowHorseDetail = gShowHorseDetail == detail ? None : detail; };
        if (ButHorseRecord.tapped(SoundF::AudClick)) toggle(Record);
        if (ButHorseSkill.tapped(SoundF::AudClick)) toggle(Skills);
        const Group* only = onlyList();
        // Pedigree and retirement concern a single Lumar, so they end here when a pair or no list
        // is open.
        if (!only) return;
        if (ButHorseBreed.tapped(SoundF::AudClick)) {
            const int row = only->selected;
            BreedInfoF::Start_BreedInfo(isFoal(row) ? BreedInfoF::Foal : BreedInfoF::OneLumar, sideOf(row), {}, gBHO_ID[row]);
        }
        if (ButHorseRetire.tapped(SoundF::AudClick)) {
            // Stored before the question, because the callback captures nothing and raises a bare
            // code.
            gSelectHorseNo = only->selected;
            MsgBoxF::ask(TxtF::getMsg("Ranch_ConfirmRetire", {gBHO_Name[gSelectHorseNo]}), [] { NetProcessF::raise("B14"); });
        }
    }

    void releaseRow(int row) {
        const RowButtons& buttons = rows[std::size_t(row)];
        // The small buttons lie on the line, so they are tested first, and the line counts only
        // when none of them was hit.
        const bool toStable = buttons.toStable.tapped(SoundF::AudSelect), toFriend = buttons.toFriend.tapped(SoundF::AudSelect);
        const bool more = buttons.more.tapped(SoundF::AudSelect);
        if (!toStable && !toFriend && !more && !buttons.line.tapped(SoundF::AudSelect)) return;
        // The row becomes its group's selection before any action, since askForReceiver is passed
        // no row.
        for (Group* group : groups) {
            if (group->holds(row)) group->selected = row;
        }
        if (toStable) askToRace(row);
        if (toFriend) RanchF::askForReceiver(true);
        if (more) askForBirths(row);
    }

    static void askToRace(int row) {
        if (isGrown(row)) {
            // For a grown foal the yes only opens the region window; the request C06 follows from
            // its confirm button.
            return MsgBoxF::ask(TxtF::getMsg("Born_ConfirmHorseToRace", {gBHO_Name[row]}), [] { gShowSelectRegion = true; });
        }
        // A foal that isn't grown yet is offered the coin price instead, and a yes raises C08.
        askPrice("Born_HorseToRaceYear2", row, MsgBoxF::MsgBox::CoinPrice, gSpeedUpAgeCoin, "C08");
    }
    static void askForBirths(int row) {
        // Kept outside the question, as the callback passes on only the code C07.
        gSelectAddMaxBornArrNo = row;
        askPrice(isSire(row) ? "Born_BornAddMaxFHorse" : "Born_BornAddMaxMHorse", row, MsgBoxF::MsgBox::GoldPrice,
                 gAddMaxBornGold, "C07");
    }
    // The price goes both into the text and to the message box, so the two agree. The callback
    // holds a view of the code, which must outlive the question; the callers pass literals.
    static void askPrice(std::string_view key, int row, MsgBoxF::MsgBox::Button kind, int price, std::string_view code) {
        MsgBoxF::askPrice(questionAbout(gBHO_Name[row], key, {price}), kind, price,
                          [code] { NetProcessF::raise(code); });
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace BreedF
