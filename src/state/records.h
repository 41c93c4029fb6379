// Record strings, the form in which the game stores and exchanges its data, and the text and number routines that go
// with them. A record is a run of fields, each ended by a separator.
//
// Texts are UTF-8. Positions are 1-based and count 16-bit units, as servers and stored records do. A position outside
// the text gives a shorter or empty result, a field that isn't there reads as "" and 0, and what is no number as 0.
#pragma once
#include "engine/types.h"
#include "state/tables.h"

#include <array>
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace PubF {

inline constexpr char gSep[] = "\x1f";    // ends a field
inline constexpr char gInd[] = "\x04";    // ends a request and a reply
inline constexpr char gUTF8[] = "\x1d";   // ends a text in the transport form

using Fields = std::vector<std::string>;

// The fields of the reply that is being handled, counted from 0.
inline Fields gArr;

// Reading.
Fields getData2(std::string_view data, std::string_view separator);      // all fields; an unended tail is dropped
// What stands before and after the first separator; two "" without one.
std::array<std::string, 2> getData1(std::string_view data, std::string_view separator);
std::string getData(std::string& data, std::string_view separator);      // takes the first field off and decodes it
std::string ArrayStr(const Fields& fields, std::int64_t index, bool decode = false);   // decode the transport form
std::string ArrayText(const Fields& fields, std::int64_t index);         // what people write: decoded, asTyped()
double ArrayNum(const Fields& fields, std::int64_t index);
int ArrayInt(const Fields& fields, std::int64_t index);                  // saturates
std::int64_t ArrayInt64(const Fields& fields, std::int64_t index);       // exact: for ids, balances and counts

// Writing: RecordWriter().field(7).text(name).record
struct RecordWriter {
    std::string record;
    std::string_view separator = gSep;

    RecordWriter& field(std::string_view plain) {
        record += plain;
        record += separator;
        return *this;
    }
    template <std::integral Number>
    RecordWriter& field(Number value) { return field(std::string_view(std::to_string(value))); }
    RecordWriter& field(bool value) { return field(value ? 1 : 0); }
    RecordWriter& field(const char* plain) { return field(std::string_view(plain)); }
    RecordWriter& text(std::string_view anything);   // in the transport form: for names and whatever people write
};

// Slices. A character belongs to the slice that holds its first unit.
int Len(std::string_view text);
std::string Left(std::string_view text, std::int64_t count);
std::string Right(std::string_view text, std::int64_t count);
std::string Mid(std::string_view text, std::int64_t start, std::int64_t count);
int inStr(std::string_view text, std::string_view part);   // position of the first occurrence; -1, never 0, without one
int Asc(std::string_view text);                            // code of the first unit
std::string Chr(int code);

// Numbers.
double Val(std::string_view text);
std::int64_t toInt64(std::string_view text);   // exact for whole numbers; others are cut toward zero; saturates
std::int64_t toInt64(double value);            // cut toward zero; saturates
int toInt(std::string_view text);
int toInt(double value);
std::int64_t Int(float value);                 // rounds down
float Round(float value, int digits);          // halves to the even neighbour; 0 to 5 decimal places
float CalBarRatio(float part, float whole);    // 0 to 1
std::string CStr(double value);
std::string CStr(float value);
template <std::integral Number>
std::string CStr(Number value) { return std::to_string(value); }
// A field into a column of whichever type.
inline void assign(int& value, const std::string& field) { value = toInt(field); }
inline void assign(std::int64_t& value, const std::string& field) { value = toInt64(field); }
inline void assign(std::string& value, const std::string& field) { value = field; }
std::string leadingZeros(std::int64_t value, int digits);   // exactly so many digits, the last ones of a longer number
std::string sortDigits(std::int64_t value, int digits);     // the same for sort keys: 0 for less, nines for more than fits

engine::Color StrToColor(std::string_view text);   // "r,g,b,a,"
std::string ColorToStr(const engine::Color& color);
int InArray(const List<int>& list, int value);     // index from 0; -1 when none
std::int64_t StrToAsc(std::string_view text);      // sum of all units

// The order of rows 1 to n when sorted by a column: element k is the row that belongs at position k, element 0 is 0.
// Type 1 puts the smallest first, any other the largest; equal keys keep their order. List::reorder applies it.
std::vector<int> SortArray_String(const List<std::string>& keys, int type);
std::vector<int> SortArray_Int(const List<int>& keys, int type);
std::vector<int> SortArray_Long(const List<std::int64_t>& keys, int type);
std::vector<int> SortArray_Float(const List<float>& keys, int type);

// The transport form carries any text through records of plain ASCII: the number of its bytes less one, a blank, their
// hexadecimal digits and gUTF8. Plain ASCII stays as it is.
std::string gStrToUTF8(std::string_view text);
std::string gUTF8ToStr(std::string_view field);   // "" when it is damaged
// What people write, with an invisible character in whatever would be read as markup; and without it again, for what
// leaves the screen.
std::string asTyped(std::string_view text);
std::string asWritten(std::string_view shown);
std::string gIntToHex(int value);                 // two digits; "00" outside 0 to 255
int gHexToInt(std::string_view digits);
std::string gJapUnicode(std::string_view text);   // a single unit as four digits, else ""

// Is every character of this class? An empty text passes all but the password check.
bool CheckisEnglish(std::string_view text);    // printable ASCII without " and backslash
bool CheckisNumber(std::string_view text);     // digits and the signs that figures are written with
bool CheckInvalidChar(std::string_view text);  // true when free of " / and backslash
bool CheckMemberID(std::string_view text);     // digits
bool CheckPassword(std::string_view text);     // 8 to 10 letters and digits
bool CheckEmail(std::string_view text);
bool CheckKeyCode(std::string_view text);      // letters and digits

}  // namespace PubF
