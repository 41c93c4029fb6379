// The best of the player's chat room, over the chat: trainers or Lumars, of this season or the one before.
#include "records/social_views.h"

#include "gui/caption.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "records/cards.h"
#include "records/rankings.h"
#include "records/record.h"
#include "screen/widgets/race.h"
#include "social/point_list.h"
#include "text/txtf.h"

using namespace PubF;

namespace ChatF {
namespace {

struct Tab {
    popup::Button button;
    void draw(int left, int width, const std::string& label, bool chosen) {
        constexpr int top = 885, height = 90;
        button.draw(left, top, width, height, chosen ? Texbtn_yellow1 : Texbtn_blue1);
        ButtonF::drawCaption(label, float(left), top - 3, float(width), height, 0.9f);
    }
};
popup::Button cross;
Tab trainers, lumars, thisSeason, lastSeason, points;
popup::ScrollView list{{240, 240, 1490, 630}};

void show(int view, int season) {
    if (view == gShowRecord && season == gShowRecordCur) return;
    gShowRecord = view;
    gShowRecordCur = season;
    loadRoomRecord();
}

}  // namespace

void loadRoomRecord() {
    const bool now = gShowRecordCur == 1;
    RecordF::loadCardPictures();
    RecordF::gShowGiftList = false;
    RecordF::gListHasTouch = true;
    gRecordHeader = 1;
    list.position = {};
    if (gShowRecord == TopLumars) now ? Load_RecordTopHorseCur() : Load_RecordTopHorsePrev();
    else now ? Load_RecordTopTrainerCur() : Load_RecordTopTrainerPrev();
}

void drawRoomRecord() {
    const bool now = gShowRecordCur == 1, ofLumars = gShowRecord == TopLumars;
    Draw2F::DrawTex1(Texpopup_best, 130, 90);
    popup::drawClose(cross, 1680, 145);
    const std::string& title = now ? TxtF::Chat_RoomRecordCur : TxtF::Chat_RoomRecordPrev;
    Draw2F::drawFitted(title, 200, 136, 700, 63, {1}, {0, 0, 0, 1}, Draw2F::MiddleLeft);
    DrawRecordHeader(5, 956, 135);
    const RecordF::Ranking& ofThisSeason = ofLumars ? rankingTopHorseCur : rankingTopTrainerCur;
    const RecordF::Ranking& ofTheLast = ofLumars ? rankingTopHorsePrev : rankingTopTrainerPrev;
    RecordF::drawCards(now ? ofThisSeason : ofTheLast, list, 20);
    trainers.draw(220, 200, TxtF::Race_UserName, !ofLumars);
    lumars.draw(430, 200, TxtF::Horse_Name, ofLumars);
    thisSeason.draw(660, 390, TxtF::Chat_RoomRecordCur, now);
    lastSeason.draw(1060, 390, TxtF::Chat_RoomRecordPrev, !now);
    points.draw(1480, 240, TxtF::Chat_PointList, false);
}

void releaseRoomRecord() {
    if (cross.tapped(SoundF::AudCoin)) gShowRecord = NoRecord;
    if (ButRecordHeaderLeft.tapped(SoundF::AudClick)) gRecordHeader = 1;
    if (ButRecordHeaderRight.tapped(SoundF::AudClick)) gRecordHeader = 2;
    if (trainers.button.tapped(SoundF::AudClose)) show(TopTrainers, gShowRecordCur);
    if (lumars.button.tapped(SoundF::AudClose)) show(TopLumars, gShowRecordCur);
    if (points.button.tapped(SoundF::AudCoin)) PointListF::Start_PointList(gShowRecord);
    if (thisSeason.button.tapped(SoundF::AudCoin)) show(gShowRecord, 1);
    if (lastSeason.button.tapped(SoundF::AudCoin)) show(gShowRecord, 2);
}

}  // namespace ChatF
