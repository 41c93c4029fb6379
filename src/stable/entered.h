// A Lumar who is entered in a race can't do much else. She counts as entered until the result has come, which the hub
// asks for by itself; whoever wants something of her before that gets it then.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace MainScrF {

void bringResult(int row);                    // tells that her race is over, then shows what came of it
void bringResult(int row, std::int64_t block, int race);   // the same of an earlier one, whose answer got lost
// Why she can't: this message with her name, or once her race is over, its result.
void tellEntered(std::string_view key, int row, const std::string& name);

}  // namespace MainScrF
