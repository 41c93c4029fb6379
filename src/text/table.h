// The form of a language's texts. Each file in tables/ fills one TextTable; rows may stand in any order.
//
// Texts are templates:
//   {blue} .. {/}          a coloured part; the colours are listed in names.inc
//   {1}                    field 1 of the caller, inserted as it is
//   {User_Item[#1]}        the element of a named array that the number in field 1 picks; {Champ_Title[19]}: element 19
//   {Horse_Meter}          a named text
//   {PubF.gX}              a number of the game's state, one of those that fill.cpp lists
//   {?1>0:A|B}             A when the number in field 1 is above 0, else B; also !=0 and =1, or PubF.gX for the field
//   {?4:A|B}               A when field 4 isn't empty; "|B" may be left out, and choices nest
#pragma once
#include "text/txtf.h"

#include <cstddef>
#include <iterator>

struct TextMsg {
    const char* key;
    const char* text;
};

struct TextName {
    std::string* field;   // &TxtF::But_Confirm, TxtF::Map_Region.at(1)
    const char* text;
};

struct TextTable {
    const TextMsg* msg;
    std::size_t msgs;
    const TextName* name;
    std::size_t names;
};

extern const TextTable text_chi, text_eng, text_sim, text_jpn, text_spa;
