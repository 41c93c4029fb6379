// The outfit editor, "JockeyCloth": the selected Lumar's clothes and hair in other colours.
#pragma once
#include "engine/app.h"

#include <memory>
#include <string>

namespace JockeyClothF {

std::unique_ptr<engine::Behaviour> makeScene();
void PrepareUserDefaultItem();      // leads there, once it is known in what the Lumars came

// An outfit, value by value, in the order in which the servers know it: type, and the end of the column's name.
#define OUTFIT_FIELDS(X)                                                                                               \
    X(int, HR) X(int, Hair) X(int, Hair2) X(int, HA) X(int, HB) X(int, HBColor) X(int, HC) X(int, HD)                  \
    X(int, HEColor1) X(int, HEColor2) X(int, HFColor1) X(int, HFColor2) X(int, HGColor1)                               \
    X(std::string, ItemGood) X(std::string, Shoe)
#define X(type, name) inline type gSend_##name{};             // the one being edited
OUTFIT_FIELDS(X)
#undef X

// What the model is to do: 1 wear the selected Lumar's own outfit, 2 the edited one, 0 nothing new.
inline int gUpdateGirlCloth = 0;

}  // namespace JockeyClothF
