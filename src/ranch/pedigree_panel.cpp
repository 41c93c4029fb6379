// The panel "BreedInfo": the family tree, the skills that run in the family and, for a pair, the page to breed.
#include "ranch/pedigree.h"

#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "ranch/breeding.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "screen/widgets/lumar.h"
#include "state/account.h"
#include "state/prices.h"
#include "text/txtf.h"

#include <utility>
#include <vector>

using namespace PubF;

namespace BreedInfoF {
namespace {

// Draw_BreedInfo tests for Tree and Skills and draws Breeding for whatever is left, so a further
// page needs a branch of its own there.
enum Page { Tree = 1, Skills, Breeding };
int gBreedInfo_Screen = Tree;

popup::Panel panel{"BreedInfo", gShowBreedInfo};
popup::Button ButSkill, ButBreed, ButBornProcess;

// Pictures of the panel's own, in the language of its opening.
struct Pictures {
    Texture skill[2], breed[2], born, heart;       // off and on
    // drawKin picks from both with its bool mother, so the father's picture must stay at 0 and the
    // mother's at 1.
    Texture kin[2], smallKin[2];                   // of a father and a mother
} pictures;
// What the two pedigrees tell, read once.
std::vector<Ancestor> families[2];

// The family tree. The youngest stands left; each generation has a column, in which a father stands above the mother.
constexpr int treeLeft = 124, treeTop = 172, columnWidth = 336, treeHeight = 832, boxWidth = 316;

// The box is centred on middle: in column 0 of a tree for one Lumar the middle is 172 + 832 / 2 =
// 588, so a box 92 high starts at 542. The last column holds the most boxes, hence half the height
// there and neither rank nor stars.
void drawKin(const Ancestor& kin, bool mother, int column, int middle) {
    const bool small = column == generations - 1;
    const int left = treeLeft + column * columnWidth, height = small ? 46 : 92, top = middle - height / 2;
    const float x = float(left), y = float(top);
    Draw2F::DrawTex1((small ? pictures.smallKin : pictures.kin)[mother], x, y);
    const int flag = small ? 34 : 46;
    DrawFlag(kin.region, x + 8, y + 6, float(flag), float(flag));
    // The name gets what the flag leaves, ending 10 before the right edge of the box: 316 - 10 -
    // 62 = 244 in a large box, 256 in a small one.
    const float nameLeft = x + float(flag) + 16, nameWidth = x + boxWidth - 10 - nameLeft;
    Draw2F::drawFitted(kin.name, nameLeft, y + 2, nameWidth, small ? 40 : 52, {0.72f}, gDefaultWhite, Draw2F::MiddleLeft);
    if (small) return;
    DrawRank(kin.cardClass, x + 10, y + 56, 0.42f);
    Draw_NewStar(kin.grade, 1, nameLeft + 30, y + 54, 94, 28);
}

void drawBranch(int column, int from, int to) {
    const float middle = float(treeLeft + column * columnWidth - (columnWidth - boxWidth) / 2);
    Draw2F::DrawTex1(Texbtn_girls_line, middle - 2, float(from), 4, float(to - from));
}

// Somebody and, in the columns behind, the ancestors. A pedigree stands in the order of this walk.
void drawLine(const Ancestor* kin, bool mother, int column, int top, int height) {
    // top and height describe the strip that belongs to this Lumar. She stands in its middle, and
    // each parent is given one half of it.
    drawKin(*kin, mother, column, top + height / 2);
    const int left = generations - 1 - column;     // generations behind her that still have a column
    if (left == 0) return;
    // The line joins the middles of both halves, where the parents will stand: in a strip of 832
    // from 172 on, it runs from 380 to 796.
    drawBranch(column + 1, top + height / 4, top + height * 3 / 4);
    const bool cut = gBreedInfo_Type == Pair;      // each of the two stands a column further back
    // The father's record comes directly after hers, then his whole line, then the mother. So this
    // counts the father and everybody behind him: with left at 3 and no pair it is 7, and the
    // mother is at kin + 8. For a pair the oldest generation gets no column, but its records must
    // still be stepped over, hence the extra one.
    const int ancestorsOfParent = (1 << (left + cut)) - 1;
    drawLine(kin + 1, false, column + 1, top, height / 2);
    drawLine(kin + 1 + ancestorsOfParent, true, column + 1, top + height / 2, height / 2);
}

// drawLine reads the record it is handed without a check, so families[0] must be filled, and for a
// pair families[1] too.
void drawTree() {
    if (gBreedInfo_Type != Pair) return drawLine(families[0].data(), false, 0, treeTop, treeHeight);
    // Their foal to be is the youngest.
    Draw2F::DrawText1("?", treeLeft, treeTop + treeHeight / 2 - 60, boxWidth, 120, {3}, gColorBrown, Draw2F::Middle);
    // Both of the pair start in column 1 with half the height each, so their middles are at 380
    // and 796, the two ends of this line.
    drawBranch(1, treeTop + treeHeight / 4, treeTop + treeHeight * 3 / 4);
    drawLine(families[0].data(), false, 1, treeTop, treeHeight / 2);
    drawLine(families[1].data(), true, 1, treeTop + treeHeight / 2, treeHeight / 2);
}

// Who has which skill: the Lumar and her parents, or both of a pair with theirs.
void drawSkills() {
    using namespace TxtF;
    // Skill numbers start at 1 and the array at 0, so skill n has its name at n - 1. The size of
    // the array also sets the number of rows.
    const std::string* const names[] = {&HorseDetail_Skill1, &HorseDetail_Skill2, &HorseDetail_Skill3, &HorseDetail_Skill4,
                                        &HorseDetail_Skill5, &HorseDetail_Skill6, &HorseDetail_Skill7, &HorseDetail_Skill8};
    // Behind her own record come two halves of equal size, the father's first. With 15 records his
    // half is 1 to 7 and the mother has 8.
    constexpr std::size_t herself = 0, father = 1, mother = recordsOfPedigree / 2 + 1;
    constexpr std::size_t members[] = {herself, father, mother};
    const int columns = int(std::size(members)) * (gBreedInfo_Type == Pair ? 2 : 1);
    constexpr int left = 124, top = 172, nameWidth = 330, rowStep = 84, headHeight = 110;
    // The division drops the remainder: three columns are 443 wide and six are 221. The lines are
    // therefore drawn to width * columns, where the last column really ends.
    const int width = (1660 - nameWidth) / columns;
    for (int skill = 1; skill <= int(std::size(names)); ++skill) {
        const float y = float(top + headHeight + (skill - 1) * rowStep);
        Draw2F::DrawTex1(Texbtn_girls_line, left, y, float(nameWidth + width * columns), 3);
        Draw2F::drawFitted(*names[skill - 1], left + 20, y, nameWidth - 30, rowStep, {1}, gDefaultBlack, Draw2F::MiddleLeft);
    }
    for (int i = 0; i < columns; ++i) {
        // Three columns for each pedigree: column 4 is 4 / 3 = 1 and 4 % 3 = 1, the father in the
        // second pedigree.
        const std::size_t member = members[i % 3];
        const Ancestor& kin = families[i / 3][member];
        const int x = left + nameWidth + i * width;
        DrawFlag(kin.region, float(x + width / 2 - 25), top, 50, 50);
        Draw2F::drawFitted(kin.name, float(x), top + 54, float(width), 50, {0.8f},
                           member == herself ? gDefaultBlack : gColorBrown, Draw2F::Middle, 12);
        for (const int skill : kin.skills) {
            // A number without a row, such as 0, would put its marker outside the table.
            if (skill < 1 || skill > int(std::size(names))) continue;
            Draw2F::DrawTex8(Texicon_marker, float(x), float(top + headHeight + (skill - 1) * rowStep), float(width), rowStep,
                             130, 60);
        }
    }
}

// row counts in the breeding lists of BreedF. marksLeft is separate from left because flag, rank
// and stars stand on the outer side, which is left for one parent and right for the other.
void drawParent(int row, int left, float marksLeft) {
    using namespace BreedF;
    constexpr int top = 176, width = 434, height = 700;
    const LumarLook look = lookOf(row);
    const float x = float(left);
    Draw2F::DrawTex1(GirlTex(look.picture, 1), x, top, width, height);
    DrawFlag(look.region, marksLeft + 35, top + 20, 80, 80);
    DrawRank(look.cardClass, marksLeft, top + 112, 0.88f);
    Draw_NewStar(look.grade, look.advanced, marksLeft, top + 176, 150, 45);
    Draw2F::DrawTex1(Texwinner_bar, x - 40, 870, width + 80, 64);
    Draw2F::drawFitted(look.name, x, 870, width, 60, {1.1f}, gDefaultWhite, Draw2F::Middle);
    // The same comparison as in usedUp() below, so a red count is one at its limit.
    const bool usedUp = gBHO_NoofBorn[row] >= gBHO_NoofMaxBorn[row];
    Draw2F::DrawText1(CStr(gBHO_NoofBorn[row]) + "/" + CStr(gBHO_NoofMaxBorn[row]), x, 936, width, 60, {1.1f},
                      usedUp ? gColorRed : gDefaultBlack, Draw2F::Middle);
}

void drawBreeding() {
    drawParent(BreedF::gSelectFHorseArrNo, 290, 150);
    drawParent(BreedF::gSelectMHorseArrNo, 1196, 1620);
    Draw2F::DrawTex1(pictures.heart, 832, 330);
    ButBornProcess.draw(805, 700, pictures.born);
}

// Breeding.

void PrepareBornProcess(int payment) {
    // 1 is the first price offered in askToBreed, coins, and 2 the second, cards. Coins are
    // checked here before anything is sent.
    if (payment == 1 && gCoin < gBornHorseCoin) return MsgBoxF::notice("User_NoBreedCoin", {gCoin});
    gBreedInfo_UseItem = payment == 2;             // how many cards there are, the server knows
    NetProcessF::raise("C04");
}

// More than a test: when it answers true it has already shown the notice, so ask it only where the
// breeding is to stop.
bool usedUp(int row) {
    using namespace BreedF;
    if (gBHO_NoofBorn[row] < gBHO_NoofMaxBorn[row]) return false;
    MsgBoxF::notice("Breed_OverNoofBorn", {gBHO_Name[row], gBHO_NoofMaxBorn[row]});
    return true;
}

void askToBreed() {
    using namespace BreedF;
    // Without a sire in the first place and a dam in the second nothing happens, and no notice
    // appears.
    if (!isSire(gSelectFHorseArrNo) || !isDam(gSelectMHorseArrNo)) return;
    if (gBornHorse >= gMaxBornHorse) return offerFoalSpace("Breed_FullAddSpace");
    // The dam comes first, and || stops at the first hit, so one notice shows at most. The sire's
    // limit counts only while his gBHO_NoofBornGen is above 0, and that must be tested before
    // usedUp, which would show its notice otherwise.
    if (usedUp(gSelectMHorseArrNo) || (gBHO_NoofBornGen[gSelectFHorseArrNo] > 0 && usedUp(gSelectFHorseArrNo))) return;
    using namespace MsgBoxF;
    const std::string pair = gBHO_Name[gSelectFHorseArrNo] + " & " + gBHO_Name[gSelectMHorseArrNo];
    Start_MsgBox(questionAbout(pair, "Breed_ConfirmBorn"), MsgBox::WithButtons, MsgBox::CoinPrice, gBornHorseCoin,
                 MsgBox::CardPrice, gBornHorseFood8);
    whenAnswered([](int button) {
        if (button > 0) PrepareBornProcess(button);
    });
}

void release() {
    // A tap on the button of the open page leads back to the tree: Skills, tapped again, gives
    // Tree, while Breeding tapped from Skills goes straight over.
    const auto toggle = [](Page page) { gBreedInfo_Screen = gBreedInfo_Screen == page ? Tree : page; };
    if (ButSkill.tapped(SoundF::AudClose)) toggle(Skills);
    if (ButBreed.tapped(SoundF::AudClose)) toggle(Breeding);
    if (ButBornProcess.tapped(SoundF::AudClose)) askToBreed();
}

}  // namespace

// Type, sides and, for a pair, the selected rows must be set before. Tree and skills are then
// drawn from the copies in families, so later changes in the lists don't show there until the next
// opening; the breeding page reads the lists at each drawing.
void Start_Breed() {
    gBreedInfo_Screen = Tree;
    // A wish to close left over from before would shut the panel at its first drawing.
    gCloseBreedInfo = false;
    const Side* const sides[] = {&gBreedInfo_Side1, &gBreedInfo_Side2};
    for (int i = 0; i < 2; ++i) {
        families[i].clear();
        // A side with ArrNo 0 leaves its family empty; otherwise it gets the full number of
        // records, which the walk in drawLine relies on.
        for (int record = 0; sides[i]->ArrNo > 0 && record < recordsOfPedigree; ++record) {
            families[i].push_back(readRecord(pedigreeRecord(sides[i]->ArrNo, record)));
        }
        if (!families[i].empty()) families[i][0] = readRecord(sides[i]->Detail);   // as she is now
    }
    for (const int on : {0, 1}) {
        const std::string state = on ? "_on" : "_off";
        pictures.skill[on] = ownPicture("Lang/btn_breed_skills" + state);
        pictures.breed[on] = ownPicture("Lang/btn_breed_pair" + state);
        pictures.kin[on] = ownPicture(on ? "Breed/kin_mother" : "Breed/kin_father");
        pictures.smallKin[on] = ownPicture(on ? "Breed/kin_mother_small" : "Breed/kin_father_small");
    }
    pictures.born = ownPicture("Lang/btn_breed_born");
    pictures.heart = ownPicture("Breed/heart");
    panel.open();
}

void Draw_BreedInfo(float) {
    // The wish is taken back as it is read, so one request closes the panel once.
    if (std::exchange(gCloseBreedInfo, false)) panel.close();
    if (!gShowBreedInfo) return;
    if (panel.begin(Texbase_ipad, 94, 53, 1744, 84)) {
        ButSkill.draw(124, 76, pictures.skill[gBreedInfo_Screen == Skills]);
        if (gBreedInfo_Type == Pair) ButBreed.draw(414, 76, pictures.breed[gBreedInfo_Screen == Breeding]);
        if (gBreedInfo_Screen == Tree) drawTree();
        else if (gBreedInfo_Screen == Skills) drawSkills();
        else drawBreeding();
    }
    // Touches come after the drawing, so a page chosen here shows from the next call on.
    if (panel.takesTouch()) release();
}

}  // namespace BreedInfoF
