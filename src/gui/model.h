// Dresses a Lumar's 3D model in a scene: "RaceHorse1" to "RaceHorse20" on a racecourse, "RoomHorse" in a preview.
#pragma once
#include "engine/scene.h"
#include "gui/composition.h"
#include "state/tables.h"

#include <string_view>

namespace PubF {

using engine::Object;

// The parts of the model that was found last: its body with the body's animator, the clothes by style and the heads by
// hair style, each head with an animator of its own that is driven together with the body's.
inline Object ObjbaseBody;
inline Table<Object, 3> ObjCloth;
inline Table<Object, 4> ObjHead;

// Finds the parts below the object of that name and turns the body straight.
void Init_ShirtObject(std::string_view lbaseBodyStr);
// Shows the clothes and the head of the outfit on the model found last, in the pictures composed for her. A number cloth
// stays as it is without a picture.
void Change_ShirtObject(const Outfit& lOutfit, const Texture& lTexGirl, const Texture& lTexGirlHair, const Texture& lTexNo = {});

}  // namespace PubF
