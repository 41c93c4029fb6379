// Reads, writes and looks up pedigrees.
#include "ranch/pedigree.h"

#include "net/process.h"
#include "ranch/breeding.h"
#include "screen/dialogs.h"
#include "state/records.h"

#include <algorithm>

using namespace PubF;

namespace BreedInfoF {

// Finds pedigrees among the known rows and converts their records from and to text.
// Start_BreedInfo keeps the question in globals and looks it up; on a miss it raises B12, and
// pedigreesArrived repeats the lookup with the rows that came, so those globals must not change in
// between. pedigreeRecord takes a number from 0 to 30: 0 is the Lumar, 1 her father, 16 her
// mother.
const std::string& pedigreeRecord(int row, int number) {
#define RECORD_POINTER(name) &name,
    static constexpr const List<std::string>* records[] = {PEDIGREE_RECORDS(RECORD_POINTER)};
#undef RECORD_POINTER
    static_assert(std::size(records) == recordsOfPedigree);
    return (*records[number])[row];
}

Ancestor readRecord(std::string_view record) {
    constexpr int skillCount = 7, firstSkill = 8, mostSkills = 10;
    const Fields fields = getData2(record, "~");
    Ancestor ancestor{.id = ArrayInt64(fields, 0),
                      .name = ArrayText(fields, 1),
                      .characterName = ArrayText(fields, 3),
                      .character = ArrayInt(fields, 2),
                      .region = ArrayInt(fields, 4),
                      .grade = ArrayInt(fields, 5),
                      .cardClass = ArrayInt(fields, 6),
                      .skills = {}};
    // Field 7 says how many skills follow: a count of 2 reads fields 8 and 9. The clamp limits the
    // loop to ten whatever the text claims.
    const int skills = std::clamp(ArrayInt(fields, skillCount), 0, mostSkills);
    for (int i = 0; i < skills; ++i) ancestor.skills.push_back(ArrayInt(fields, firstSkill + i));
    return ancestor;
}

// Writes the fields in the order in which readRecord reads them, so the two must change together.
// With levels 60, 20 and 50 and the rest below 50, the record ends in the count 2 and the skills 1
// and 3.
std::string getBornDetail(int row) {
    using namespace BreedF;
    constexpr int strong = 50;
    const int levels[] = {gBHO_Skill1[row], gBHO_Skill2[row], gBHO_Skill3[row], gBHO_Skill4[row], gBHO_Skill5[row],
                          gBHO_Skill6[row], gBHO_Skill7[row], gBHO_Skill8[row], gBHO_Skill9[row], gBHO_Skill10[row]};
    const auto name = [](std::string text) {
        std::ranges::replace(text, '~', ' ');      // it ends the fields
        return text;
    };
    RecordWriter record{{}, "~"};
    record.field(gBHO_HOR_ID[row]).field(name(gBHO_Name[row]));
    record.field(gBHO_HHC_No[row]).field(name(gBHO_HHC_Name[row]));
    record.field(gBHO_Region[row]).field(gBHO_Grade[row]).field(gBHO_GradePer[row]);
    record.field(std::ranges::count_if(levels, [](int level) { return level >= strong; }));
    for (int skill = 1; skill <= int(std::size(levels)); ++skill) {
        if (levels[skill - 1] >= strong) record.field(skill);
    }
    return record.record;
}

namespace {

int rowOfFoal(std::int64_t id) {
    for (int row = 1; row < gBreedInfo_BHOID.size(); ++row) {
        if (gBreedInfo_BHOID[row] == id) return row;
    }
    return 0;
}
int rowOf(const Side& side) {
    for (int row = 1; row < gBreedInfo_HORID.size(); ++row) {
        // A key of 0 means none. Without that test, a side lacking the key would match the first
        // row that lacks it too.
        if (side.FromHORID != 0 && side.FromHORID == gBreedInfo_HORID[row]) return row;
        if (side.FromHHCNo != 0 && side.FromHHCNo == gBreedInfo_HHCNo[row]) return row;
    }
    return 0;
}

bool lookUp() {
    Side &first = gBreedInfo_Side1, &second = gBreedInfo_Side2;
    // A foal is found by her own id, the other types by Lumar or character. The second side gets a
    // row just for a pair, and then both must be found.
    first.ArrNo = gBreedInfo_Type == Foal ? rowOfFoal(gBreedInfo_FromBHOID) : rowOf(first);
    second.ArrNo = gBreedInfo_Type == Pair ? rowOf(second) : 0;
    return first.ArrNo > 0 && (gBreedInfo_Type != Pair || second.ArrNo > 0);
}

}  // namespace

void Start_BreedInfo(int lType, const Side& first, const Side& second, std::int64_t lBHOID) {
    gBreedInfo_Type = lType;
    gBreedInfo_Side1 = first;
    gBreedInfo_Side2 = second;
    gBreedInfo_FromBHOID = lType == Foal ? lBHOID : 0;
    if (lType == Foal) gBreedInfo_Side1.FromHORID = gBreedInfo_Side1.FromHHCNo = 0;   // others share her character
    if (lookUp()) Start_Breed();
    else NetProcessF::raise("B12");
}

void pedigreesArrived() {
    // A second miss ends in a notice, not in another request, so an unknown pedigree can't be
    // asked for in a loop.
    if (lookUp()) Start_Breed();
    else MsgBoxF::notice("Breed_NotFound");
}

}  // namespace BreedInfoF
