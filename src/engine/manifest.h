// The manifest of stand-in pictures, assets/pictures.txt: which paths have one, how large it is and how it looks.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct Standin {
    int width = 0, height = 0;
    std::string recipe;  // what paintStandin() reads: a look, then its words, then a "caption"
};

// Main thread only. Reads the file of the asset folder at its first call; damaged lines are logged and skipped.
std::optional<Standin> findStandin(std::string_view path);

}  // namespace engine
