// The rewarded videos: a player watches one, and the server gives what it owes for that.
#pragma once
#include "state/waiting.h"

#include <string>
#include <string_view>

namespace AdmobF {

enum Reward { Credits = 1, Coin, ActionPoints };

void Admob_ShowRewardVideo(int lRewardType);
void Draw_AdmobBox(float elapsed);            // the frame dispatcher's call, once per pass while one runs

// From this date on there is a video for the reward again.
bool isReady(std::string_view date);
// On the way to a reward whose video isn't ready: the time left, over its foot.
void drawWait(int left, int top, std::string_view date);

}  // namespace AdmobF
