// The rewarded videos.
#include "shop/videos.h"

#include "engine/device.h"
#include "engine/settings.h"
#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/spinner.h"
#include "shop/requests.h"
#include "state/dates.h"
#include "text/txtf.h"

#include <utility>

using New_ResultLogger::gRewardStatus;

namespace AdmobF {
namespace {

constexpr float loadTime = 3000;              // ms until a waiting player's video is asked for again
constexpr int mostLoads = 3;

int rewardType = 0;                           // of the video asked for last
float sinceLoad = 0;
int loads = 0;

void load() {
    const std::string& unit = gAdmobAndroidRewardID;
    engine::services::adsLoad(unit.empty() ? engine::setting("advert_unit") : unit);
}

void askForReward() {
    switch (rewardType) {
        case Credits: return MainScrF::PrepareCoinToCredits(1);
        case Coin: return NetProcessF::raise("U27");
        case ActionPoints: return MainScrF::PrepareRecoverAP(1);
    }
}

// Whether it was watched to the end is the server's affair.
void closed(bool) {
    if (std::exchange(gRewardStatus, false)) askForReward();
}

void brokeOff() {
    if (std::exchange(gRewardStatus, false)) load();
}

void show() {
    gAdmobRefreshAdv = false;
    gRewardStatus = true;
    engine::services::adsShow();
}

}  // namespace

void Admob_init() {
    engine::services::adsInit({}, closed, brokeOff);
    load();
}

void Admob_ShowRewardVideo(int type) {
    rewardType = type;
    if (engine::services::adsReady()) return show();
    gAdmobRefreshAdv = true;
    sinceLoad = 0;
    loads = 1;
    load();
}

void Draw_AdmobBox(float elapsed) {
    if (!running()) return;
    ConnectBoxF::DrawConnectBox(elapsed);
    if (!gAdmobRefreshAdv) return;
    if (engine::services::adsReady()) return show();
    sinceLoad += elapsed;
    if (sinceLoad < loadTime) return;
    sinceLoad = 0;
    load();                                   // the last one serves the next time
    gAdmobRefreshAdv = ++loads <= mostLoads;
}

bool isReady(std::string_view date) { return PubF::getAdvRemindDate(date) == "00:00:00"; }

void drawWait(int left, int top, std::string_view date) {
    const std::string text = TxtF::Reset_Time + "  " + PubF::getAdvRemindDate(date);
    Draw2F::DrawTex1(PubF::Texbar_timer, float(left), float(top), 300, 82);
    Draw2F::drawFitted(text, float(left + 79), float(top + 18), 210, 34, {0.8f}, PubF::gDefaultWhite, Draw2F::MiddleLeft);
}

}  // namespace AdmobF
