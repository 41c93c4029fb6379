// The ways in which the server can be told to misbehave, for one transaction code or all:
//
//   CODE|all SWITCH [VALUE] [times N]
//
//   refuse N        the refusal "E" with this sub-code        status S       any other status, such as NG or T
//   close           closes at once                            silent         never answers
//   drop            books, and loses the answer               delay MS       answers later
//   pieces          sends three bytes at a time               plain          an unscrambled answer
//   wrong-key       the check key of another request          old-deadline   a deadline that has passed
//   wrong-code      the code of another transaction           damaged        one byte changed on the way
//   cut             only half of the answer's data            billion        a billion where a list's length stands
//   long            15 MB more than there should be
//   empty           a sound answer whose fields are empty     field N VALUE  this value in field N, counted from 0
//                                                                            behind the status
//   numbered        rows of rankings tell the places of their fields, from 1 on
//
// "times N" lets it pass after N requests.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace server {

struct Misbehaviour {
    std::string code, kind, value;
    std::size_t field = 0;
    int times = -1;                    // -1: for ever
};

class Misbehaviours {
public:
    bool add(std::string_view line);   // false when it makes no sense
    void clear() { all.clear(); }
    // What stands for this code now, each counted as used.
    std::vector<Misbehaviour> take(std::string_view code);

private:
    std::vector<Misbehaviour> all;
};

}  // namespace server
