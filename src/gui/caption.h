// The lettering of buttons: one look wherever the game itself writes on one, bold and white on a soft shadow. Only the
// dialog boxes have their own (screen/dialog_box.h).
#pragma once
#include <string_view>

namespace ButtonF {

// In the middle of this place (design units), smaller where the text is too wide for it.
void drawCaption(std::string_view text, float left, float top, float width, float height, float size = 1.1f);

}  // namespace ButtonF
