// Turns a text template, whose form stands in table.h, into the text that the player reads.
#pragma once
#include "text/txtf.h"

#include <span>

namespace TxtF {

std::string fill(std::string_view text, std::span<const Field> fields = {});

// The named texts with their names; a single one counts as an array of one.
struct Named {
    std::string_view name;
    std::string* texts;
    int size;
};
std::span<const Named> namedTexts();

}  // namespace TxtF
