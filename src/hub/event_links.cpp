// The event links.
#include "hub/event_links.h"

#include "engine/device.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "screen/links.h"
#include "screen/popup.h"
#include "state/offers.h"
#include "text/txtf.h"
#include "text/worded.h"

#include <algorithm>
#include <array>
#include <utility>

using namespace PubF;

namespace MainScrF {
namespace {

enum PictureStatus { Wanted = 1, Coming, There, Failed };   // gEVK_GetPicStatus
constexpr int rowHeight = 120, firstPurchase = 9;           // and the banner for those who have never bought

popup::Panel panel{"EventLink", gShowEventLink};
popup::Button close;
popup::ScrollView list{{25, 60, 1010, 560}};
std::array<popup::Button, 11> rows;

int banners() { return std::min(gEVK_Link.size(), int(rows.size())) - 1; }

// Asks for the pictures still wanted. By the time one comes, the server may have sent other banners.
void PrepareEventPhoto() {
    if (!std::exchange(gEVK_StartGetPic, false)) return;
    for (int row = 1; row <= banners(); ++row) {
        if (gEVK_GetPicStatus[row] != Wanted) continue;
        gEVK_GetPicStatus[row] = Coming;
        engine::device::downloadPicture(gEVK_Link[row], [row, link = gEVK_Link[row]](engine::Texture picture) {
            if (row >= gEVK_Link.size() || gEVK_Link[row] != link) return;
            gEVK_GetPicStatus[row] = picture ? There : Failed;
            gEVK_Tex[row] = std::move(picture);
        });
    }
}

bool shows(int row) {
    return gEVK_GetPicStatus[row] == There && (gEVK_Type[row] != firstPurchase || gHaveFirstPay != 0);
}

void drawRow(int row, int top) {
    rows[std::size_t(row)].place(0, top, 1010, rowHeight - 6);
    Draw2F::DrawTex1(gEVK_Tex[row], 0, float(top), 1010, rowHeight - 6);
    std::string title = TxtF::EventLink_Title[gEVK_Type[row]];
    if (!gEVK_EndDate[row].empty()) title += " " + TimeStrFromSec(gEVK_EndDate[row]);
    Draw2F::drawFitted(title, 30, float(top), 940, rowHeight - 6, {}, gDefaultWhite, Draw2F::MiddleLeft);
}

}  // namespace

void Start_EventLink() { panel.open(); }

void Draw_EventLink(float) {
    if (!gShowEventLink) return;
    panel.begin();
    Draw2F::Draw_Dark_BG();
    close.draw(0, 0, 46, 46, Texbtn_close);
    Draw2F::DrawText1(TxtF::EventLink, 60, 0, 900, 50, {}, gDefaultWhite, Draw2F::MiddleLeft);
    PrepareEventPhoto();
    int height = 0;
    for (int row = 1; row <= banners(); ++row) height += shows(row) ? rowHeight : 0;
    list.begin(height);
    for (int row = 1, top = 0; row <= banners(); ++row) {
        if (!shows(row)) continue;
        drawRow(row, top);
        top += rowHeight;
    }
    list.end();

    if (!panel.takesTouch()) return;
    if (close.tapped(SoundF::AudClose)) return panel.close();
    for (int row = 1; row <= banners(); ++row) {
        if (rows[std::size_t(row)].tapped(SoundF::AudClick)) return EtceteraF::ShowWeb(gEVK_Call[row]);
    }
}

}  // namespace MainScrF
