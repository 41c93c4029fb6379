// Pedigrees: what the servers have told of them, and the panel that shows one, or a sire's and a dam's together.
#pragma once
#include "state/columns.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace BreedInfoF {

// Pedigrees by Lumar, foal or character (each 0 for none): rows 1 to n, a placeholder before them. They stay known.
#define PEDIGREE_KEYS(X) X(std::int64_t, gBreedInfo_HORID) X(std::int64_t, gBreedInfo_BHOID) X(int, gBreedInfo_HHCNo)
// A row has a record for the Lumar and each of her ancestors, four generations back, in this order: F is somebody's
// father, M the mother, and each stands before the own ancestors.
#define PEDIGREE_RECORDS(X)                                                                                            \
    X(gBreedInfo_Me)                                                                                                   \
    X(gBreedInfo_Father) X(gBreedInfo_Father_F) X(gBreedInfo_Father_F_F) X(gBreedInfo_Father_F_F_F)                    \
    X(gBreedInfo_Father_F_F_M) X(gBreedInfo_Father_F_M) X(gBreedInfo_Father_F_M_F) X(gBreedInfo_Father_F_M_M)          \
    X(gBreedInfo_Father_M) X(gBreedInfo_Father_M_F) X(gBreedInfo_Father_M_F_F) X(gBreedInfo_Father_M_F_M)              \
    X(gBreedInfo_Father_M_M) X(gBreedInfo_Father_M_M_F) X(gBreedInfo_Father_M_M_M)                                     \
    X(gBreedInfo_Mother) X(gBreedInfo_Mother_F) X(gBreedInfo_Mother_F_F) X(gBreedInfo_Mother_F_F_F)                    \
    X(gBreedInfo_Mother_F_F_M) X(gBreedInfo_Mother_F_M) X(gBreedInfo_Mother_F_M_F) X(gBreedInfo_Mother_F_M_M)          \
    X(gBreedInfo_Mother_M) X(gBreedInfo_Mother_M_F) X(gBreedInfo_Mother_M_F_F) X(gBreedInfo_Mother_M_F_M)              \
    X(gBreedInfo_Mother_M_M) X(gBreedInfo_Mother_M_M_F) X(gBreedInfo_Mother_M_M_M)
#define RECORD_LIST(name) inline List<std::string> name;
#define RECORD_ENTRY(name) Column{&name},
PEDIGREE_KEYS(COLUMN_LIST)
PEDIGREE_RECORDS(RECORD_LIST)
inline constexpr Column pedigrees[] = {PEDIGREE_KEYS(COLUMN_ENTRY) PEDIGREE_RECORDS(RECORD_ENTRY)};
#undef RECORD_LIST
#undef RECORD_ENTRY

inline constexpr int generations = 5;              // she and four before her
inline constexpr int recordsOfPedigree = (1 << generations) - 1;
const std::string& pedigreeRecord(int row, int number);   // by its place in that order, from 0 on

// What a record tells.
struct Ancestor {
    std::int64_t id = 0;
    std::string name, characterName;
    int character = 0, region = 0, grade = 0, cardClass = 0;
    std::vector<int> skills;                       // 1 to 10, those of level 50 or more
};
Ancestor readRecord(std::string_view record);
std::string getBornDetail(int row);                // the record of a row of the breeding list

enum Type { OneLumar = 1, Pair, Foal };
struct Side {
    int Born = 0;                                  // breeding role
    std::string Detail;                            // her record
    std::int64_t FromHORID = 0;
    int FromHHCNo = 0;
    int ArrNo = 0;                                 // the row with her pedigree; 0: not known yet
};

// What was looked up last. In a pair the first is the sire, the second the dam; else there is only the first.
inline int gBreedInfo_Type = 0;
inline Side gBreedInfo_Side1, gBreedInfo_Side2;
inline std::int64_t gBreedInfo_FromBHOID = 0;      // the foal
inline int gBreedInfo_UseItem = 0;                 // how breeding is paid: 1 with cards, 0 with coin

// Looks the pedigrees up and opens the panel; those that aren't known are asked for first.
void Start_BreedInfo(int lType, const Side& first, const Side& second, std::int64_t lBHOID);
void pedigreesArrived();                           // the answer to that; what is missing now can't be found

inline bool gShowBreedInfo = false, gCloseBreedInfo = false;
void Start_Breed();                                // opens the panel, on the tree
void Draw_BreedInfo(float elapsed);

}  // namespace BreedInfoF
