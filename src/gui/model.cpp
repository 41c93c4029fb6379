// Dresses the 3D models.
#include "gui/model.h"

#include "engine/standins.h"
#include "state/records.h"

namespace PubF {
namespace {

constexpr char headGroup[] = "bodybase/root/DEF-spine/DEF-spine.001/DEF-spine.002/DEF-spine.003/DEF-spine.004/"
                             "DEF-spine.005/DEF-spine.006/Head_Group/KV_model_Head";

}  // namespace

void Init_ShirtObject(std::string_view root) {
    ObjbaseBody = engine::findObject(std::string(root) + "/KV_model_baseBody");
    ObjbaseBody.setRotation({});
    for (int n = 1; n < ObjCloth.size(); ++n) ObjCloth[n] = ObjbaseBody.child("baseCloth" + CStr(n));
    for (int n = 1; n < ObjHead.size(); ++n) ObjHead[n] = ObjbaseBody.child(headGroup + leadingZeros(n, 3));
}

void Change_ShirtObject(const Outfit& outfit, const Texture& body, const Texture& hair, const Texture& number) {
    for (int n = 1; n < ObjCloth.size(); ++n) ObjCloth[n].setActive(n == outfit.clothStyle());
    for (const int material : {0, 1}) ObjCloth[outfit.clothStyle()].setTexture(body, material);

    for (int n = 1; n < ObjHead.size(); ++n) ObjHead[n].setActive(n == outfit.hairStyle());
    const Object head = ObjHead[outfit.hairStyle()];
    head.child("Head001_hair").setTexture(hair);
    if (outfit.hairStyle() == 1) head.child("Head001_ponytail").setTexture(hair);
    head.child("Head001_face").setTexture(girlFaceSkin(outfit.face()));
    ObjbaseBody.child("tail").setTexture(hair);
    wearLooksOf(ObjbaseBody, outfit.picture);

    if (!number) return;
    for (const char* mesh : {"DEF-pelvis.L/DEF-thigh.L/baseNumber_Lmesh", "DEF-pelvis.R/DEF-thigh.R/baseNumber_Rmesh"}) {
        Object cloth = ObjbaseBody.child(std::string("bodybase/root/DEF-spine/") + mesh);
        cloth.setTexture(number);
        cloth.setActive(true);
    }
}

}  // namespace PubF
