// The pictures that a Lumar's 3D model wears, put together from layers that are tinted in the colours of her outfit.
#pragma once
#include "engine/texture.h"

namespace PubF {

using engine::Texture;

// The values of an outfit record that show. A colour code is a colour number (gui/colors.h) plus 10. Where a value
// holds two numbers, they are the first and the last two digits.
struct Outfit {
    int HR = 11;               // skin 1 to 5, plus 10: body and face
    int Hair = 1111;           // hair style 1 to 3, plus 10, and the hair's colour code
    int Hair2 = 10;            // last two: colour code of the streaks; 10 or less for none
    int HB = 11;               // cloth style, plus 10
    int HBColor = 1111;        // colour codes of the jacket and of its bands
    int HC = 11;               // colour code of the trimmings
    int HGColor1 = 11;         // last two: colour code of the eyes
    int picture = 1;           // the number of her portrait: stand-in models show more of it than the codes tell

    // What the model shows; a value that it doesn't have counts as 1.
    int clothStyle() const;    // 1 or 2
    int hairStyle() const;     // 1 to 3
    int face() const;          // 1 to 5
};

// New pictures of body and clothes (1024 x 1024), hair (512 x 512) and number cloth (128 x 128, runner 1 to 20; an empty
// cloth for others). They take some milliseconds each: compose one runner a frame, and keep them.
Texture Prepare_GirlTexture(const Outfit& lOutfit);
Texture Prepare_GirlHairTexture(const Outfit& lOutfit);
Texture Prepare_GirlNoTexture(int lNo);
const Texture& girlFaceSkin(int lFace);      // as it is, shared by all
// Any picture in a colour of gui/colors.h, 0 for its own; none without the picture.
Texture Init_Texture(std::string_view lTexFile, int lColour);

// Lets go of the layers, which else stay in memory for the next composition, up to 100 MB. The race scene calls it once its
// runners are dressed, the hub for all other scenes with models, and so does the reset of all player data.
void Reset_Texture();

}  // namespace PubF
