// The training board: what stands in the way of a training, and the sub-screen that shows it.
#include "hub/training.h"

#include "gui/button.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "hub/hub.h"
#include "hub/requests.h"
#include "net/process.h"
#include "programme/entry.h"
#include "race/race_list.h"
#include "screen/dialogs.h"
#include "screen/widgets/lumar.h"
#include "shop/panels.h"
#include "stable/entered.h"
#include "stable/list.h"
#include "stable/switcher.h"
#include "state/account.h"
#include "state/dates.h"
#include "state/frame.h"
#include "state/records.h"
#include "state/roster.h"
#include "state/rules.h"
#include "text/txtf.h"
#include "text/worded.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace PubF;

namespace MainScrF {

using Draw2F::DrawTex1, Draw2F::DrawText1, Draw2F::fitted;

// Requests.

namespace {

void toast(std::string_view key) { MsgBoxF::Start_SmallMsgBox(TxtF::getMsg(key), 727, 450); }

}  // namespace

void PrepareTraining() {
    const int row = gSelectHorseNo;
    if (RaceF::CheckisRacing(row) >= 1) return tellEntered("Horse_RacingNow", row, gHORName[row]);
    int price = gTraining_Rest_Credits;
    if (gSelectTrainNo == 1) {
        const int left = CheckNoofTrain(gHORTrainList[row]);
        if (left == 0) return toast("Training_Finish");
        if (left < gNoofTrain) return toast("Training_not5train");
        price = gNoofTrain == 4 ? gTraining4_Credits : gTraining_Credits;
    }
    if (gCredits < price) return GetCreditsF::Start_GetCredits();
    gOldTrain_Abilities = rosterAbilities(row);
    gOldTrain_TrainTime2 = gHORTrainTime2[row];
    NetProcessF::raise("H02");
    tutorial::done(tutorial::Control::TrainOne);
}

void PrepareChangeTrainList() {
    if (getCurActionPoint() < gTraining_ChangeList_AP) return RecoverAPF::Start_RecoverAP();
    NetProcessF::raise("H11");
}

void PrepareTrainAgain() { NetProcessF::raise("H18"); }

// What floats up.

namespace {

Table<bool, 7> gTrainingNoUpDown;              // by change
Table<int, 7> gTrainingChannel;                // the draw channel that shows it

void forgetChange(int change) {                // the next one floats up from its start
    if (gTrainingChannel[change] >= 0) Draw2F::ClearDrawChannel(gTrainingChannel[change]);
    gTrainingChannel[change] = -1;
}

void drawChanges(int row) {
    constexpr int lefts[] = {0, 530, 656, 782, 908, 1034, 1170}, room = 120;
    const Abilities now = rosterAbilities(row);
    for (int change = SpeedChange; change <= ConditionChange; ++change) {
        if (!gTrainingNoUpDown[change]) continue;
        const bool condition = change == ConditionChange;
        const std::size_t ability = std::size_t(condition ? 0 : change - 1);
        const std::int64_t value = condition ? gHORTrainTime2[row] : now[ability];
        const std::int64_t gain = value - (condition ? gOldTrain_TrainTime2 : gOldTrain_Abilities[ability]);
        if (gain != 0) {
            const std::string text = (gain < 0 ? "" : "+") + CStr(gain);
            const int channel = Draw2F::DrawNumber1(text, float(lefts[change]), condition ? 839 : 920, room);
            gTrainingChannel[change] = channel;
            if (!Draw2F::gDraw_Finish[channel]) continue;
        }
        forgetChange(change);
        gTrainingNoUpDown[change] = false;
    }
}

}  // namespace

void showChange(int change) {
    forgetChange(change);
    gTrainingNoUpDown[change] = true;
}

// The sub-screen.

namespace {

Texture frame, growth, usual, grid, growthPlate, trainOne, trainFour, coolingDown, newList, trainAgain, enterRace;
popup::Button train{tutorial::Control::TrainOne}, trainMore{tutorial::Control::TrainFour},
    changeList{tutorial::Control::ChangeBoard}, enter{tutorial::Control::EnterRace}, again, details, rename;
std::array<popup::Button, 50> cells;
popup::Slide columnSlide{310, 0};
int frameChannel = -1, revealChannel = -1;
std::int64_t shownLumar = 0;

bool isTrained(char cell) { return cell >= 'A' && cell <= 'E'; }
bool isOpen(char cell) { return cell >= '1' && cell <= '5'; }
const Texture* abilityIcon(char cell) {
    static constexpr const Texture* icons[] = {&Texicon_skill_1, &Texicon_skill_2, &Texicon_skill_3, &Texicon_skill_4, &Texicon_skill_5};
    return isOpen(cell) ? icons[cell - '1'] : isTrained(cell) ? icons[cell - 'A'] : nullptr;
}

// A price in the field at a button's foot.
void drawPrice(const popup::Button& button, int left, int top, const Texture& picture, int room, const Texture& icon, int price,
               const Color& color) {
    const int sunk = button.pressed() ? 3 : 0;
    const float x = float(left + picture.width() / 2), y = float(top + picture.height() - room - 10 + sunk);
    DrawTex1(icon, x - 52, y - 4, 56, 56);
    DrawText1(CStr(price), x + 4, y, 70, 48, {1.1f}, color, Draw2F::MiddleLeft);
}

void drawRightColumn(int row, bool full) {
    columnSlide.move();
    const int x = 1642 + columnSlide.x, y = columnSlide.y;
    Draw_SelectLeftRight(x + 30, 239 + y);
    if (gHORNew[row] != 2) return;
    changeList.draw(x, 390 + y, newList, full ? ButtonF::Dimmed : ButtonF::Plain);
    if (full) {
        changeList.hide();
        const std::string wait = getAdvRemindDate(gHORDailyRegisterDate[row]);
        const bool ready = wait == "00:00:00";
        again.draw(x, 610 + y, ready ? trainAgain : coolingDown);
        if (!ready) DrawText1(Right(wait, 5), float(x), float(736 + y), 250, 56, {1.2f}, gDefaultWhite, Draw2F::Middle);
    } else {
        drawPrice(changeList, x, 390 + y, newList, 62, Texicon_ep, gTraining_ChangeList_AP, gDefaultWhite);
    }
    enter.draw(x, 849 + y, enterRace);
}

// The picture below the cells: hers once the board is full.
void drawBoardPicture(int row, bool full) {
    constexpr int left = 531, top = 249, width = 1084, height = 516;
    if (gTrainFullSuccess) {
        revealChannel = Draw2F::DrawTex5(GirlTex(gHORPicNo[row], 6, 1), left, top, width, height, 1, 0);
        if (!Draw2F::gDraw_Finish[revealChannel]) return;
        Draw2F::ClearDrawChannel(revealChannel);
        gTrainFullSuccess = false;
        return;
    }
    const bool growing = gHOREatRaceNo[row] < gHOREatRaceCount[row];
    DrawTex1(full ? GirlTex(gHORPicNo[row], 6, 1) : growing ? growth : usual, left, top, width, height);
}

void drawCells(int row, bool full) {
    const std::string& board = gHORTrainList[row];
    const std::string& locks = gHORLockTrain[row];
    const int count = int(std::min(board.size(), cells.size() - 1));
    const int side = int(std::sqrt(float(count)));
    if (side == 0) return;
    const int columnStep = 1080 / side, rowStep = 510 / side;
    // The last ones reach the frame, and the others are as large: so they join on every board.
    const int width = 1090 - (side - 1) * columnStep, height = 521 - (side - 1) * rowStep;
    for (int cell = 1; cell <= count; ++cell) {
        const char kind = board[std::size_t(cell - 1)];
        const int x = 528 + (cell - 1) % side * columnStep, y = 249 + (cell - 1) / side * rowStep;
        const float fx = float(x), fy = float(y), fw = float(width), fh = float(height);
        const bool lined = !full && side == 4, current = gHORNew[row] == 2;
        if (lined) DrawTex1(grid, fx - 1, fy - 1, 282, 142);
        if (!current || isOpen(kind)) {
            // Where the plates of neighbours overlap they show as stripes, which part the cells of boards without lines.
            const bool lastColumn = cell % side == 0, lastRow = cell > count - side;
            DrawTex1(TexPT_Dark_BG, fx, fy, lined && !lastColumn ? float(columnStep) : fw, lined && !lastRow ? float(rowStep) : fh);
        }
        if (!current) continue;
        if (!isOpen(kind) && cell < gTrainingGridInterval.size() && gTrainingGridInterval[cell] > 0) {
            const std::span<const Texture> opening(TexopenGrid.begin() + 1, TexopenGrid.end());
            if (!full) Draw2F::DrawTex3(opening, x, y, width, height, {0, 2});
            gTrainingGridInterval[cell] -= gTimeElapsed;
        }
        if (full) continue;
        if (const Texture* icon = abilityIcon(kind)) {
            // Training this one completes a line.
            const bool pulses = tutorial::speaksOf(tutorial::Topic::SecondRow) ? cell >= 5 && cell <= 8 : CheckTrainSuccess(board, cell, "F") > 0;
            if (pulses) Draw2F::DrawTex2(*icon, fx + 5, fy + 10, 80, 80, 1);
            else DrawTex1(*icon, fx + 5, fy + 10, 80, 80);
        }
        cells[std::size_t(cell)].place(x, y, width, height);
        const bool locked = std::size_t(cell) <= locks.size() && locks[std::size_t(cell - 1)] == '1';
        if (locked) Draw2F::DrawTex8(Texicon_lock, fx + 12, fy, fw, fh, 64, 74);   // clear of the icon
    }
}

// How many cells are left to train, by ability.
void drawLeft(const std::string& board) {
    const bool pulses = gTrainShrinkInterval > 0;
    if (pulses) {
        gTrainShrinkInterval -= gTimeElapsed;
        Draw2F::ShrinkStart(4, 0.5f);
    }
    float left = 980;
    for (const char kind : std::string_view("12345")) {
        const auto count = std::ranges::count(board, kind);
        if (count == 0) continue;
        DrawTex1(*abilityIcon(kind), left, 198, 60, 60);
        DrawText1("x" + CStr(count), left + 57, 193, 63, 56, {}, gColorGreen, Draw2F::MiddleLeft);
        left += 120;
    }
    if (pulses) Draw2F::ShrinkEnd();
}

void drawOldVersion() {
    const std::string message = TxtF::onDark(TxtF::getMsg("Register_OldHorseNotRegister"));
    DrawTex1(Texwinner_bar, 531, 460, 1084, 80);
    drawFitted(message, 531, 460, 1084, 80, {1}, gDefaultWhite, Draw2F::Middle, 44);
}

void drawGrowthPeriod(std::int64_t races) {
    const std::string text = growthPeriod(races);
    DrawTex1(growthPlate, 531, 190, 440, 56);
    drawFitted(text, 545, 190, 412, 56, {0.9f}, {1, 235 / 255.0f, 4 / 255.0f, 1}, Draw2F::Middle, 4);
}

void drawTrainButtons(int row) {
    const int left = CheckNoofTrain(gHORTrainList[row]);
    const auto draw = [](popup::Button& button, int x, const Texture& picture, int price, bool possible) {
        button.draw(x, 910, picture, possible ? ButtonF::Plain : ButtonF::Dimmed);
        drawPrice(button, x, 910, picture, 56, Texicon_gcoin, price, possible ? gDefaultWhite : Color{0.5f, 0.5f, 0.5f, 1});
    };
    draw(train, 1280, trainOne, gTraining_Credits, left > 0);
    draw(trainMore, 1450, trainFour, gTraining4_Credits, left >= 4);
}

void drawBoard(int row, bool full) {
    frameChannel = Draw2F::DrawTex5(frame, 461, 172, 1228, 950, 0.5f, 0);
    if (!Draw2F::gDraw_Finish[frameChannel]) return;
    const bool current = gHORNew[row] == 2;
    const std::int64_t growthLeft = std::int64_t{gHOREatRaceCount[row]} - gHOREatRaceNo[row];
    drawBoardPicture(row, full);
    drawCells(row, full);
    if (!current) drawOldVersion();
    if (current && growthLeft > 0) drawGrowthPeriod(growthLeft);
    if (current && !full) drawLeft(gHORTrainList[row]);
    DrawGirlValue(3, 530, 795, gHORTrainList[row], rosterAbilities(row), rosterMaxAbilities(row));
    DrawMood(gHORTrainTime2[row], 1155, 825);
    drawFitted(TxtF::Horse_Fit, 1147, 965, 160, 40, {0.8f}, gColorBrownL, Draw2F::UpperCentre, 10);
    drawChanges(row);
    if (current) drawTrainButtons(row);
    DrawTex1(Texicon_score, 1316, 840);
    DrawText1(CStr(gHORLevel[row]), 1366, 838, 160, 50, {1.1f}, gDefaultBlack, Draw2F::MiddleLeft);
    details.draw(1525, 797, 110, 110, Texbtn_details);
}

// What her training has brought isn't shown beside another Lumar.
void followLumar(std::int64_t id) {
    if (shownLumar == id) return;
    shownLumar = id;
    for (int change = SpeedChange; change <= ConditionChange; ++change) {
        forgetChange(change);
        gTrainingNoUpDown[change] = false;
    }
    gTrainingGridInterval.fill(0);
    gTrainShrinkInterval = 0;
    gTrainFullSuccess = false;
}

void draw() {
    const int row = gSelectHorseNo;
    followLumar(gHORID[row]);
    const bool full = CheckFullTraining(gHORTrainList[row]);
    drawRightColumn(row, full);
    DrawGirl(-12, 184, rosterLook(row));
    if (gNewUser == 0 && gHORChangeName[row] == 0) rename.draw(10, 860, 100, 80, Texbtn_edit, ButtonF::Pulsing);
    drawBoard(row, full);
    if (!gPlayRestSound) return;
    gPlayRestSound = false;
    SoundF::SoundPlay(2, SoundF::Audse_rest, SoundF::gSoundVolume + 0.3f, false);
}

void toggleLock(int row, int cell) {
    constexpr int most = 4, boardCells = 16;
    std::string& locks = gHORLockTrain[row];
    if (locks.empty() || gHORNoofLockTrain[row] == 0) {
        locks.assign(boardCells, '0');
        gHORNoofLockTrain[row] = 0;
    }
    if (std::size_t(cell) > locks.size()) return;
    char& lock = locks[std::size_t(cell - 1)];
    if (lock == '0' && gHORNoofLockTrain[row] >= most) return MsgBoxF::Start_SmallMsgBox(TxtF::getMsg("Training_LockMax4"));
    lock = lock == '1' ? '0' : '1';
    gHORNoofLockTrain[row] += lock == '1' ? 1 : -1;
}

void askForTraining(int count) {
    gSelectTrainNo = 1;
    gNoofTrain = count;
    PrepareTraining();
}

void startNewBoard(int row) {
    if (getAdvRemindDate(gHORDailyRegisterDate[row]) == "00:00:00") return PrepareTrainAgain();
    MsgBoxF::notice("TrainAgain_Warning");
}

void askForName(int row) {
    MsgBoxF::Start_InputBox(MsgBoxF::InputBox::LumarName, gHORName[row], "", "");
    MsgBoxF::whenEntered([] {
        gSendHorseName = asTyped(MsgBoxF::gInputBoxText[1]);
        NetProcessF::raise("H08");
    });
}

void MouseUp() {
    const int row = gSelectHorseNo;
    if (enter.tapped(SoundF::AudClick)) return RaceListF::openFromStable();
    if (details.tapped(SoundF::AudClick)) return Start_GirlDetail(Detail::Training);
    for (std::size_t cell = 1; cell < cells.size(); ++cell) {
        if (cells[cell].tapped(SoundF::AudSelect)) return toggleLock(row, int(cell));
    }
    if (train.tapped(SoundF::AudClick)) return askForTraining(1);
    if (trainMore.tapped(SoundF::AudClick)) return askForTraining(4);
    if (changeList.tapped(SoundF::AudClick)) return PrepareChangeTrainList();
    if (again.tapped(SoundF::AudClick)) return startNewBoard(row);
    if (rename.tapped(SoundF::AudClick)) askForName(row);
}

void load() {
    frame = ownPicture("Training/puzzle_bar");
    growth = ownPicture("Training/bg_growth");
    usual = ownPicture("GirlCG/char_000_cg001");
    grid = ownPicture("Training/4x4_grid");
    growthPlate = ownPicture("Training/bar_boardbase");
    trainOne = ownPicture("Training/btn_gym1");
    trainFour = ownPicture("Training/btn_gym5");
    coolingDown = ownPicture("Training/btn_cooldown");
    newList = ownPicture("Lang/btn_refresh");
    trainAgain = ownPicture("Lang/btn_continue");
    enterRace = ownPicture("Lang/btn_competition1");
    gSelectTrainNo = 0;
    gNoofTrain = 1;
    gTrainingChannel.fill(-1);       // the scene's change has emptied them
    cells[5].control = tutorial::Control::Lock5;
    cells[7].control = tutorial::Control::Lock7;
    cells[8].control = tutorial::Control::Lock8;
    shownLumar = 0;
}

}  // namespace

extern const SubScreen trainingScreen{HorseListF::ForTraining, load, draw, MouseUp};

}  // namespace MainScrF
