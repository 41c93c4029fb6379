// The shared pictures and the Lumars' pictures.
#include "gui/textures.h"

#include "engine/log.h"
#include "state/language.h"
#include "state/prices.h"
#include "state/records.h"

#include <array>
#include <utility>
#include <vector>

namespace PubF {
namespace {

// The suffix of the last four characters, or "" for a picture that is the same in every language.
std::string_view languageSuffix(std::string_view path) {
    const std::string_view end = path.substr(path.size() - std::min<std::size_t>(path.size(), 4));
    for (const std::string_view suffix : {"_chi", "_eng", "_sim", "_jpn", "_spa"}) {
        if (end == suffix) return suffix;
    }
    return {};
}

std::string numbered(std::string_view pattern, int number) {
    const std::size_t at = pattern.find('#');
    std::string path(pattern);
    if (pattern.substr(at).starts_with("##")) return path.replace(at, 2, leadingZeros(number, 2));
    if (pattern.substr(at).starts_with("#+")) return path.replace(at, 2, CStr(number + 1));
    return path.replace(at, 1, CStr(number));
}

std::string girlPath(std::string_view folder, int picture, std::string_view kind) {
    return std::string(folder) + "/char_" + leadingZeros(picture, 3) + std::string(kind);
}

// A slot for each kind and picture number; index 0 isn't used.
std::array<std::array<Texture, gNoofGirl + 1>, 8> girlPictures;
std::array<Texture, gNoofGirl + 1> ownerPictures;

}  // namespace

void LoadTextureFromRes(Texture& slot, std::string_view path) {
    const std::string_view suffix = languageSuffix(path);
    if (!suffix.empty() && gLangStr != gLoadTextureLangStr) slot = {};
    if (slot) return;
    std::vector<std::string> paths{std::string(path)};
    if (!suffix.empty()) {
        // Simplified Chinese falls back to Traditional Chinese, the others to English first.
        const std::string plain(path.substr(0, path.size() - suffix.size()));
        for (const char* other : {suffix == "_sim" ? "_chi" : "_eng", "_chi"}) paths.push_back(plain + other);
        // A real picture in the next language comes before a stand-in; one in the last doesn't, since few could read it.
        if (!engine::isReal(paths[0]) && engine::isReal(paths[1])) std::swap(paths[0], paths[1]);
    }
    for (const std::string& each : paths) {
        slot = engine::loadTexture(each);
        if (slot) return;
    }
    engine::mistake("*********" + paths.back() + " - Texture Null *********");
}

Texture ownPicture(std::string_view path) {
    Texture picture;
    LoadTextureFromRes(picture, path.starts_with("Lang/") ? std::string(path) += gLangStr : std::string(path));
    engine::prepare(picture);
    return picture;
}

void LoadPublicTexture() {
    const std::string language(gLangStr);
#define PICTURE(field, path) LoadTextureFromRes(field, path);
#define PICTURE_LANG(field, path) LoadTextureFromRes(field, path + language);
#define PICTURES(field, size, first, last, path) \
    for (int number = first; number <= last; ++number) LoadTextureFromRes(field[number], numbered(path, number));
#include "gui/textures.inc"
#undef PICTURE
#undef PICTURE_LANG
#undef PICTURES
    gLoadTextureLangStr = gLangStr;
}

const Texture& oneOf(std::span<const Texture> set, int number) {
    static const Texture none;
    for (const Texture& each : set) engine::prepare(each);
    return number >= 0 && number < int(set.size()) ? set[std::size_t(number)] : none;
}

const Texture& GirlTex(int picture, int kind, int cg) {
    static const Texture none;
    if (picture < 1 || picture > gNoofGirl) picture = 1;
    if (kind != 1 && kind != 3 && kind != 5 && kind != 6 && kind != 7) return none;
    Texture& slot = girlPictures[std::size_t(kind)][std::size_t(picture)];
    if (slot) return slot;
    if (kind >= 6) {
        LoadTextureFromRes(slot, girlPath("GirlCG", picture, "_cg" + leadingZeros(kind == 7 ? 101 : cg, 3)));
        if (!slot) LoadTextureFromRes(slot, "GirlCG/char_000_cg001");
    } else {
        const char* ending = kind == 1 ? "_a" : kind == 3 ? "_c" : "_e";
        LoadTextureFromRes(slot, girlPath("Girl", picture, ending));
        if (!slot) LoadTextureFromRes(slot, girlPath("Girl", 1, ending));
    }
    slot.leavesEarly();
    return slot;
}

const Texture& OwnerTex(int picture) {
    if (picture < 1 || picture > gNoofGirl) picture = 1;
    Texture& slot = ownerPictures[std::size_t(picture)];
    if (slot) return slot;
    const std::string lumars = girlPath("Girl", picture, "_e");
    LoadTextureFromRes(slot, engine::isReal(lumars) ? lumars : girlPath("Girl", picture, "_owner"));
    slot.leavesEarly();
    return slot;
}

}  // namespace PubF
