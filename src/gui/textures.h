// The shared pictures, loaded once per language (textures.inc names them all), and the Lumars' pictures by number.
#pragma once
#include "engine/texture.h"
#include "state/tables.h"

#include <span>
#include <string>
#include <string_view>

namespace PubF {

using engine::Texture;

// One object: were they hundreds of their own, each file that includes this would hold the code that makes and ends them.
struct SharedPictures {
#define PICTURE(field, path) Texture field;
#define PICTURE_LANG(field, path) Texture field;
#define PICTURES(field, size, first, last, path) Table<Texture, size> field;
#include "gui/textures.inc"
#undef PICTURE
#undef PICTURE_LANG
#undef PICTURES
};
inline SharedPictures sharedPictures;

#define PICTURE(field, path) inline Texture& field = sharedPictures.field;
#define PICTURE_LANG(field, path) inline Texture& field = sharedPictures.field;
#define PICTURES(field, size, first, last, path) inline Table<Texture, size>& field = sharedPictures.field;
#include "gui/textures.inc"
#undef PICTURE
#undef PICTURE_LANG
#undef PICTURES

inline std::string gLoadTextureLangStr;   // the language in which they were loaded last

// Fills an empty slot. A path that ends in a language's suffix is loaded anew after a language switch, and falls back to
// another language's picture.
void LoadTextureFromRes(Texture& slot, std::string_view path);
// A picture that only one screen has, for its Init(). One in "Lang/" gets the language's suffix behind its path.
Texture ownPicture(std::string_view path);
void LoadPublicTexture();   // every picture above: after each language switch
// One of a set whose pictures take turns, as a clock's digits do. The others are made with it: else each would be missing for
// a moment when its turn comes.
const Texture& oneOf(std::span<const Texture> set, int number);

// The picture of a Lumar, 1 to 600: kind 1 full, 3 card, 5 portrait, 6 a CG by its number (the one asked for first stays),
// 7 the second CG. Where a Lumar has none of her own, the first one's serves.
const Texture& GirlTex(int picture, int kind, int cg = 0);
// The portrait for an owner: the same, but with a stand-in of its own, since a Lumar's leaves room for her flag and badge.
const Texture& OwnerTex(int picture);

}  // namespace PubF
