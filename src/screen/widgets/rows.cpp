// Header and detail rows of tables.
#include "screen/widgets/rows.h"

namespace PubF {
namespace {

struct HeaderColumn {
    std::string title;
    Texture texture;
    int width, alignment, texWidth = 0, texHeight = 0;
    int left = 0;                        // the screens place their columns themselves
};

void add(HeaderColumn column) {
    DetailCell cell{.alignment = Draw2F::Middle};
#define ADD(type, list, member) list.push_back(std::move(column.member));
    HEADER_COLUMNS(ADD)
#undef ADD
#define ADD(type, list, member) list.push_back(std::move(cell.member));
    DETAIL_COLUMNS(ADD)
#undef ADD
}

}  // namespace

void ClearHeaderArr() {
#define CLEAR(type, list, member) list.clear();
    HEADER_COLUMNS(CLEAR)
    DETAIL_COLUMNS(CLEAR)
#undef CLEAR
}

void SetHeaderArr(std::string title, int width, Draw2F::Alignment alignment) {
    add({std::move(title), {}, width, alignment});
}

void SetHeaderArr(const Texture& texture, int width) { SetHeaderArr(texture, width, texture.width(), texture.height()); }

void SetHeaderArr(const Texture& texture, int width, int texWidth, int texHeight) {
    add({{}, texture, width, 0, texWidth, texHeight});
}

void SetDetailArr(int column, DetailCell cell) {
#define SET(type, list, member) list[column] = std::move(cell.member);
    DETAIL_COLUMNS(SET)
#undef SET
}

}  // namespace PubF
