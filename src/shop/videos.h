// The rewarded videos: a player watches one, and the server gives what it owes for that.
#pragma once
#include <string>
#include <string_view>

namespace New_ResultLogger {
inline bool gRewardStatus = false;            // a video is on the screen
}

namespace AdmobF {

enum Reward { Credits = 1, Coin, ActionPoints };

void Admob_ShowRewardVideo(int lRewardType);
inline bool gAdmobRefreshAdv = false;         // the player waits for a video that is still loading
inline bool running() { return gAdmobRefreshAdv || New_ResultLogger::gRewardStatus; }
void Draw_AdmobBox(float elapsed);            // the frame dispatcher's call, once per pass while one of them is so

// From this date on there is a video for the reward again.
bool isReady(std::string_view date);
// On the way to a reward whose video isn't ready: the time left, over its foot.
void drawWait(int left, int top, std::string_view date);

}  // namespace AdmobF
