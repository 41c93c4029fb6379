// The event links, a list of banners that lead to pages on the web. No control opens it yet.
#pragma once

namespace MainScrF {

void Start_EventLink();
inline bool gShowEventLink = false;
void Draw_EventLink(float elapsed);       // the frame dispatcher's call, once per pass

}  // namespace MainScrF
