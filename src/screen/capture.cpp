// The screenshot panel.
#include "screen/capture.h"

#include "engine/device.h"
#include "engine/log.h"
#include "gui/textures.h"
#include "screen/popup.h"
#include "screen/sound.h"
#include "state/frame.h"

#include <utility>

namespace CaptureScrF {
namespace {

enum Status { Idle = 0, HidingControls = 1, WaitingForFile = 3, Reading = 4, Shown = 6 };
constexpr std::string_view file = "TempScrShot.png";   // stays for the share sheet until the next picture

float clock = 0;                                       // ms in this status
engine::Texture picture;
popup::Panel panel{"CaptureScr", gShowCaptureScr};
popup::Button closing, share;

void enter(Status status) {
    gCapScreenStatus = status;
    clock = 0;
}

void close() {
    clear();
    panel.close();
}

void step(float elapsed) {
    clock += elapsed;
    if (gCapScreenStatus == HidingControls && clock >= 200) {
        engine::device::deleteFile(file);
        engine::device::captureScreen(file);
        enter(WaitingForFile);
    } else if (gCapScreenStatus == WaitingForFile && clock >= 500 && engine::device::fileExists(file)) {
        enter(Reading);
        engine::device::readPicture(file, [](engine::Texture read) {
            if (gCapScreenStatus != Reading) return;
            picture = std::move(read);
            picture ? enter(Shown) : close();
        });
    } else if (gCapScreenStatus == WaitingForFile && clock >= 10000) {
        engine::log("screenshot: there is no file");
        close();
    }
}

}  // namespace

void Start_CaptureScr(int) {
    picture = {};
    enter(HidingControls);
    panel.open();
}

void Draw_CaptureScr(float elapsed) {
    if (!gShowCaptureScr) return;
    step(elapsed);
    if (gCapScreenStatus != Shown) return;
    panel.begin();
    Draw2F::DrawTex1(picture, -15, 0, float(PubF::gScreenWidth + 30), float(PubF::gScreenHeight));
    closing.draw(1820, 40, PubF::Texbtn_close);
    share.draw(1750, 150, 120, 120, PubF::Texbtn_share);
    if (!panel.takesTouch()) return;
    if (closing.tapped(SoundF::AudClose)) close();
    if (share.tapped(SoundF::AudClose)) engine::device::shareFile(file, {});
}

void clear() {
    picture = {};
    enter(Idle);
}

}  // namespace CaptureScrF
