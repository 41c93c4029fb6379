// The screenshot panel: takes a picture of the screen, shows it, and hands it to the device's share sheet.
#pragma once

namespace CaptureScrF {

inline bool gShowCaptureScr = false;
// 0 idle, 1 waiting until the screen has drawn itself without its controls, 3 waiting for the file, 6 the picture is on
// show. While it isn't 0, screens that offer the photo button hide their controls and take no touch.
inline int gCapScreenStatus = 0;

void Start_CaptureScr(int type);        // 1 race, 5 legend hall; it changes nothing
void Draw_CaptureScr(float elapsed);    // the frame dispatcher's call, once per pass
void clear();                           // the title screen's start: nothing is taken or shown

}  // namespace CaptureScrF
