// Lists of people and syndicates: a heading, and below it a bar for each row, filled cell by cell from the left:
//     list.begin({60, 240, 1800, 800}, columns, count);
//     while (const int row = list.next()) list.bar().portrait(FBID[row]).text(name[row]).number(wins[row]).button(...);
//     list.end();
#pragma once
#include "screen/popup.h"

#include <cstdint>
#include <span>
#include <string_view>

struct ListColumn {
    std::string_view title;
    int width;
    const engine::Texture* badge = nullptr;   // in place of the title
};

class ListView {
public:
    static constexpr int step = 108;          // from row to row

    void begin(const engine::Rect& place, std::span<const ListColumn> columns, int rows);
    int next();                               // the next row that can be seen, from 1 on; 0 behind the last
    void end(std::string_view whenEmpty = {});   // the key of what an empty list says
    bool atEnd() const { return view.position.y + view.area.height >= float(step * rows - 5); }
    void toStart() { view.position = {}; }

    enum Look { Plain, Selected };
    ListView& bar(Look look = Plain, bool own = false);   // own: what is the player's stands out
    // These stand before the text of their column.
    ListView& flag(std::int64_t region);
    ListView& portrait(std::string_view number);
    // These fill it.
    ListView& text(std::string_view words);
    ListView& number(std::int64_t value);
    ListView& button(But& rect, const engine::Texture& picture, std::string_view caption);
    void select(But& rect);                   // the whole bar

private:
    popup::ScrollView view;
    std::span<const ListColumn> columns;
    int rows = 0, row = 0, top = 0, left = 0;
    std::size_t column = 0;
    int inset = 0;                            // what stands before the text
    bool own = false;

    int width() const { return column < columns.size() ? columns[column].width : 0; }
    ListView& go();                           // to the next column
};
