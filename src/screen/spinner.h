// The sign that the game waits for a reply or a video.
#pragma once

namespace ConnectBoxF {

// Both in ms: what this pass counts, and how long the wait has lasted. From 800 on a veil lies behind, and sooner where one
// shows already.
void DrawConnectBox(float elapsed, float waited = 10000);

}  // namespace ConnectBoxF
