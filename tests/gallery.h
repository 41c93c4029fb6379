// A scene of the tests that shows every draw form, button, card, badge and widget with sample data, in pages. A button
// turns them, another beside it changes the language.
#pragma once
#include "engine/app.h"

namespace gallery {

engine::AppConfig config();              // its one scene is the gallery
int pageCount();
int firstModelPage();                    // the last pages show the 3D models beside their portraits, ten on each
inline int page = 0;                     // on show
inline int clicks = 0;                   // on the buttons of the button page

}  // namespace gallery
