// The table that a list screen may describe before it draws it: a header row with its columns and a detail row with the
// cells of the row at hand. No screen does yet.
#pragma once
#include "gui/label.h"
#include "state/tables.h"

#include <string>

namespace PubF {

using engine::Color, engine::Texture;

// Columns count from 0; alignments are those of the labels (gui/label.h). Type, list, and its value in a column or cell.
#define HEADER_COLUMNS(X)                                                                                               \
    X(std::string, gHeaderTitleArr, title) X(Texture, gHeaderTexArr, texture) X(int, gHeaderWidth, width)               \
    X(int, gHeaderLeft, left) X(int, gHeaderAlignment, alignment) X(int, gHeaderTexWidth, texWidth)                     \
    X(int, gHeaderTexHeight, texHeight)
#define DETAIL_COLUMNS(X)                                                                                               \
    X(std::string, gDetailDescArr, text) X(int, gDetailDescTextTypeArr, textType) X(Color, gDetailDescColorArr, color)  \
    X(Color, gDetailBackColorArr, back) X(int, gDetailDescAlignmentArr, alignment) X(Texture, gDetailTexArr, texture)   \
    X(int, gDetailTexWidthArr, texWidth) X(int, gDetailTexHeightArr, texHeight)

#define LIST(type, list, member) inline List<type> list;
HEADER_COLUMNS(LIST)
DETAIL_COLUMNS(LIST)
#undef LIST

struct DetailCell {
    std::string text = {};
    Texture texture = {};
    int textType = 0;
    Color color{0, 0, 0, 0}, back{0, 0, 0, 0};
    int alignment = 0, texWidth = 0, texHeight = 0;
};

// For each table and pass: clear, add the columns from left to right, then set the cells of each row that shows.
void ClearHeaderArr();
void SetHeaderArr(std::string lTitle, int lFieldWidth, Draw2F::Alignment lAlignment = Draw2F::Middle);
void SetHeaderArr(const Texture& lTex, int lFieldWidth);                       // with the picture's own size
void SetHeaderArr(const Texture& lTex, int lFieldWidth, int lTexWidth, int lTexHeight);
void SetDetailArr(int lArrNo, DetailCell lCell);

}  // namespace PubF
