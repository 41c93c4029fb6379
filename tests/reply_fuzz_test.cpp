// Damaged replies through the real checks and handlers: none may crash the client, and one that fails may not change
// what the player owns. The seed is fixed, so that a finding comes again.
#include "answers.h"
#include "engine/settings.h"
#include "harness/harness.h"
#include "mistakes.h"
#include "net/process.h"
#include "net/transaction.h"
#include "net/transport.h"
#include "ranch/breeding.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "shop/requests.h"
#include "stable/advancement.h"
#include "stable/recruitment.h"
#include "state/account.h"
#include "state/random.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <random>

using PubF::Fields;

namespace {

// The standard fixes the sequence of this generator for a given seed. All draws share it, so one
// more or one fewer call of below() changes every reply after it.
std::mt19937 chance(2026);
// Gives 0 to count - 1. The count must be above 0, as the remainder of a division by 0 is
// undefined; callers check for empty lists first.
int below(int count) { return int(chance() % unsigned(count)); }

// Each field holds its own index as text, "0", "1", "2", which suits handlers that expect numbers
// and sets the length exactly.
Fields numbers(int count) {
    Fields fields;
    for (int i = 0; i < count; ++i) fields.push_back(std::to_string(i));
    return fields;
}
// The first list is taken by value and extended, so the shared records below stay unchanged while
// rows are put together from them.
Fields operator+(Fields first, const Fields& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

// The lengths come from the constants of the client's own code, so these records grow with them.
// These lists must stand above the table of replies, since objects in one file are initialised in
// order and the table copies them.
const Fields horse = Fields{"7"} + numbers(MainScrF::horseRecordFields - 1), foal = numbers(BreedF::foalRecordFields);
const Fields region = Fields{"Y"} + numbers(27), items{"2", "6", "10", "7", "1"};

// Two runners, each with her number first and her place in that field.
Fields runners(int fields, int place) {
    Fields rows;
    for (const char* number : {"1", "2"}) {
        Fields row = numbers(fields);
        // The place must be below the number of fields. With 72 fields and place 5 the result is
        // 144 fields, where 0 and 5 hold "1", and 72 and 77 hold "2".
        row[0] = row[std::size_t(place)] = number;
        rows = rows + row;
    }
    return rows;
}
const Fields ranking{"1", "2", "30"};

// The fields are what a handler gets to see; status and proof are not among them and are added in
// replyTo().
struct Sound {
    std::string_view code;
    Fields fields;
};
// One row for each transaction of the client; the code table test fails for a code that has none.
// The lengths matter more than the values: a handler that comes to need more fields needs a longer
// row here. Where records repeat, the count in front has to match them, as the "2" before the
// runners in R02. Lists within one field close each entry with ~.
const std::vector<Sound> sounds = {
    {"U01", numbers(76) + region + items + numbers(47)},
    {"U02", Fields{"password", "5", "1"} + numbers(11)},
    {"U03", numbers(2)},
    {"U04", numbers(5)},
    {"U06", numbers(3) + items},
    {"U09", Fields{"1", "0", "60"} + numbers(49) + Fields{"1"} + numbers(15) + Fields{"1", "link"} + numbers(6)},
    {"U13", Fields{"1", "900", "90", "5", "5", "2~6~1~7~1~"}},
    {"U14", numbers(2)},
    {"U15", {}},
    {"U17", numbers(19) + region},
    {"U18", numbers(3) + region},
    {"U19", Fields{"1"} + numbers(3) + Fields{"0", "1"} + numbers(3)},
    {"U20", Fields{"12", "1"} + numbers(3) + Fields{"0", "0"}},
    {"U21", Fields{"1000000", "900", "90", "5", "5", "1~6~1~", "1"} + horse},
    {"U22", Fields{"0", "3", "1", "2", "3", "0"}},
    {"U23", numbers(2)},
    {"U24", numbers(3)},
    {"U25", {"127.0.0.1"}},
    {"U26", numbers(3)},
    {"U27", numbers(2)},
    {"U28", numbers(4)},
    {"U29", numbers(10)},
    {"U30", Fields{"1", "2", "3", "1"} + horse},
    {"R09", Fields{"1", "1"} + numbers(15) + Fields{"1"} + numbers(4) + Fields{"1/2/3/"}},
    {"H01", Fields{"2", "2", "0"} + horse + horse},
    {"H02", numbers(21)},
    {"H03", numbers(3)},
    {"H04", numbers(2)},
    {"H06", {}},
    {"H07", numbers(2) + foal},
    {"H08", numbers(3)},
    {"H09", numbers(5)},
    {"H11", numbers(5)},
    {"H12", numbers(38)},
    {"H13", numbers(7)},
    {"H14", numbers(2)},
    {"H15", Fields{"1"} + numbers(13)},
    {"H16", Fields{"1", "7"} + numbers(15)},
    {"H17", {"900"}},
    {"H18", numbers(3)},
    {"H19", numbers(3)},
    {"B01", Fields{"1", "60", "600"} + numbers(7)},
    {"B02", numbers(15) + Fields{"0", "1"} + horse},
    {"B03", {"900", "6", "Anna"}},
    {"B04", numbers(2)},
    {"B08", numbers(4) + horse},
    {"B09", numbers(5)},
    {"B17", numbers(2)},
    {"B18", {"900"}},
    {"B11", numbers(2)},
    {"B12", Fields{"1", "7", "0", "0"} + numbers(31)},
    {"B14", numbers(2)},
    {"B16", numbers(2)},
    {"B19", Fields{"8", "5", "1", "1"} + horse},
    {"C01", Fields{"2", "0", "2", "0"} + numbers(40)},
    {"C02", Fields{"2", "2"} + numbers(40)},
    {"C05", Fields{"2", "2", "0"} + numbers(30)},
    {"H10", numbers(18)},
    {"I01", numbers(8)},
    {"I02", numbers(7)},
    {"C03", Fields{"2", "2", "0"} + foal + foal},
    {"C04", numbers(3) + foal},
    {"C06", numbers(2) + horse},
    {"C07", numbers(2)},
    {"C08", numbers(2)},
    {"C09", numbers(3)},
    {"P05", Fields{"2"} + numbers(26)},
    {"P06", {}},
    {"P07", numbers(26)},
    {"R01", numbers(5)},
    {"R02", Fields{"2", "1", "0", "0", "5", std::string(200, '7'), "9", "0"} + numbers(16) + Fields{"2"} + runners(72, 5)},
    {"R03", Fields{std::string(200, '7'), "0", "0", "2"} + runners(13, 1)},
    {"R04", numbers(74) + Fields{"Y", "2"} + runners(17, 3) + Fields{"1"} + ranking},
    {"R05", numbers(2)},
    {"R05S", numbers(12)},
    {"R06", Fields{"1"} + numbers(19) + ranking},
    {"R07", numbers(2)},
    {"R08", {}},
    {"R10", Fields{"1", "2", "15000", "30", "1", "2"}},
    {"R11", numbers(2)},
    {"R12", numbers(4)},
    {"R13", {}},
    {"R14", Fields{"2026/05/04 12:00:00", "", "1", "1"} + numbers(19)},
    {"R15", numbers(7)},
    {"R16", numbers(40) + ranking},
    {"R17", Fields{"1", "5", "1", std::string(200, '7'), "2"} + runners(57, 9)},
    {"W02", numbers(84) + Fields{"2"} + runners(55, 4)},
    {"E01", numbers(9)},
    {"E02", numbers(40) + ranking},
    {"G01", Fields{"1"} + numbers(9)},
    {"G02", {"900", "90", "5", "5", "2~6~1~7~1~"}},
    {"M01", Fields{"0", "1", "0", "0", "1"} + Fields{"7", "-60", "1", "1", "STM~Ranch_Full~", "1", "0", ""}},
    {"M02", {"text"}},
    {"M03", {}},
    {"MSG1", {"20260504120000000", "7", "Anna", "hello"}},
    {"MSG2", {"20260504120000000", "0", "", "STM~UserChamp_Chatroom~Anna~", "20260504120000001", "7"}},
    {"MSG3", Fields{"1"} + numbers(15)},
    {"MSG6", {"7~8~"}},
    {"MSG7", {"20260504120000000", "7", "Anna", "hello"}},
    {"MSG8", {"20260504120000000", "7", "Anna", "hello"}},
    {"MSG9", {"7~8~"}},
    {"F01", Fields{"2", "1"} + numbers(18) + Fields{"2"} + numbers(8)},
    {"F03", {"Anna", "1"}},
    {"F04", {}},
    {"F05", numbers(18)},
    {"F06", numbers(2)},
    {"N01", Fields{"0", "1"} + numbers(10)},
    {"N02", {"5000000001", "280", "10"}},
    {"N03", {}},
    {"N04", Fields{"1"} + numbers(8)},
    {"N05", {"Anna"}},
    {"N06", {}},
    {"N07", {}},
    {"N08", Fields{"1"} + numbers(68)},
    {"N10", {}},
    {"N11", {}},
    {"N12", Fields{"900", "5", "90", "1"} + numbers(4)},
    {"N13", {}},
    {"N14", {}},
    {"N15", {}},
    {"N16", Fields{"1"} + numbers(13)},
    {"N17", {}},
    {"N18", Fields{"1"} + numbers(7)},
    {"N19", Fields{"1"} + numbers(7)},
    {"N21", {}},
    {"N22", numbers(7) + Fields{"1"} + numbers(14)},
    {"N23", {}},
    {"D02", numbers(13)},
    {"D02H", numbers(12)},
    {"D03", numbers(16)},
    {"D03H", numbers(14)},
    {"D06", Fields{"1"} + numbers(13)},
    {"D06P", Fields{"1"} + numbers(13)},
    {"D07", Fields{"1"} + numbers(5)},
    {"D08", Fields{"1"} + numbers(5)},
    {"D09", numbers(17)},
    {"D09H", numbers(15)},
    {"D11", Fields{"1"} + numbers(18)},
    {"D11P", Fields{"1"} + numbers(14)},
    {"D12", numbers(17)},
    {"D12H", Fields{"1"} + numbers(16)},
    {"D13", numbers(20)},
    {"D13H", Fields{"1"} + numbers(18)},
    {"D15", numbers(9)},
    {"D15H", numbers(8)},
    {"D16", numbers(6)},
    {"D16H", numbers(5)},
    {"D17", Fields{"1"} + numbers(15)},
    {"D18", Fields{"1"} + numbers(15)},
    {"D18P", Fields{"1"} + numbers(15)},
    {"D19", numbers(23)},
    {"D20", Fields{"1"} + numbers(4)},
    {"D21", Fields{"1"} + numbers(4)},
    {"D24", numbers(16)},
    {"D24H", numbers(16)},
    {"D25", Fields{"1", "5", "1"} + numbers(4)},
    {"D33", numbers(3) + Fields{"1"} + numbers(9)},
    {"D34", numbers(12)},
    {"D34H", numbers(12)},
    {"D35", numbers(18)},
    {"D35H", numbers(18)},
    {"D36", numbers(6)},
    {"D36H", numbers(6)},
    {"D51", numbers(9)},
    {"D52", numbers(9)},
    {"D53", numbers(17)},
    {"D54", numbers(11)},
    {"D55", numbers(10)},
    {"D55H", numbers(10)},
    {"D56", numbers(11)},
    {"D56H", numbers(11)},
    {"D57", numbers(19)},
    {"D57H", numbers(17)},
    {"D58", numbers(18)},
    {"D58H", numbers(16)},
    {"D59", numbers(17)},
    {"D59H", numbers(15)},
    {"D60", numbers(20)},
    {"D60H", Fields{"1"} + numbers(18)},
};

// Two Lumars, the first selected, and the request for the transaction as its handler remembers it.
void prepareFor(const NetProcessF::Transaction& transaction) {
    // Emptied first, so that the stable holds the same two whatever the reply before has left
    // behind.
    MainScrF::ClearHorseInfo();
    for (int times = 0; times < 2; ++times) MainScrF::readHorseRecord(horse, 0, 0);
    MainScrF::gSelectHorseNo = HorseListF::gSelectGirlUpArrNo = 1;
    BuyHorseF::gSelectNoofBuy = 1;
    PubF::gUserID = 0;
    PubF::RecordWriter own;
    // The transaction counts as the one being served while its payload is built, and no longer.
    // The record written to own is thrown away; what matters is what the payload function leaves
    // in the client's state. Some transactions have no payload.
    NetProcessF::gServed = &transaction;
    if (transaction.payload) transaction.payload(own);
    NetProcessF::gServed = nullptr;
}

std::string oddText() {
    // Values at the edges of the number types, such as 4294967297, which is 2^32 + 1 and turns
    // into 1 when cut to 32 bits. The rest are words that look like numbers, lists with negative
    // or missing entries, transport forms whose number or hex is wrong, and an impossible date.
    static const char* const texts[] = {
        "", "0", "1", "-1", "2", "37", "51", "1000000000", "2147483647", "-2147483648", "4294967297",
        "9223372036854775807",
        "-9223372036854775808", "99999999999999999999999", "1e308", "-1e308", "nan", "inf", "0x10", "Y", "N", "~", "/",
        "1000000~6~", "-5~6~1~", "99 5A\x1d", "4000000000 41\x1d", "1 ZZ\x1d", "\x1d",
        "2020/13/45 99:99:99", "{1}{/}{?1>0:"};
    // One text in twenty is a run of a single printable character, from empty up to 4999 long.
    if (below(20) == 0) return std::string(std::size_t(below(5000)), char(32 + below(95)));
    return texts[below(std::size(texts))];
}

void damage(Fields& fields) {
    // Makes none to three changes, so about a quarter of the replies keep their fields intact and
    // go deep into the handlers. The check for empty matters after a cut at the first field, as
    // below(0) must not be called.
    for (int times = below(4); times > 0 && !fields.empty(); --times) {
        // Found anew in each round, because erasing and inserting make earlier iterators invalid.
        const auto at = fields.begin() + below(int(fields.size()));
        // The five draws are: cut off the rest, drop one field, insert one, and twice replace one.
        // Dropping and inserting shift all later fields, so that a handler reads values meant for
        // their neighbours.
        switch (below(5)) {
            case 0: fields.erase(at, fields.end()); break;
            case 1: fields.erase(at); break;
            case 2: fields.insert(at, oddText()); break;
            default: *at = oddText();
        }
    }
}

std::string oddStatus() {
    static const char* const all[] = {"E",  "C",  "V",  "T",  "U",   "P",   "S",  "B",  "D",
                                      "NG", "NC", "ND", "NI", "NH1", "NU9", "R6", "H3", "x"};
    // Three replies in four carry an empty status; the others draw from the list.
    return below(4) ? "" : all[below(std::size(all))];
}

std::string replyTo(const Sound& sound) {
    // A copy, since the table of sound replies serves the whole run.
    Fields fields = sound.fields;
    damage(fields);
    PubF::RecordWriter data;
    data.field(oddStatus());
    for (const std::string& field : fields) data.field(field);

    PubF::RecordWriter proof;
    // The proof is a key, a far date and a second date, which is odd in one reply of nine. The key
    // must equal the gConnectCheckKey that the test sets.
    proof.field("key").field("2999/01/01 00:00:00").field(below(9) ? "2026/05/04 12:00:00" : oddText());
    const bool plain = below(2);
    // A frame is the code, a separator, the body and a closing \x04. The body is either "N " with
    // the bare record or the scrambled form, and only the scrambled one carries the proof. The
    // fields were damaged before this step, so the scrambling itself is sound and the damage
    // arrives behind it.
    std::string frame = std::string(sound.code) + "\x1f" +
                        (plain ? "N " + data.record : PubF::EncodeStr(proof.record + data.record)) + "\x04";
    // This damage comes after the scrambling and tests the layers before the handlers: one frame
    // in eight gets a byte of any value, which may hit the code or the closing mark, and one in
    // fifty is cut short, possibly to nothing. The frame has at least its code here, so below()
    // gets a count above 0.
    if (below(8) == 0) frame[std::size_t(below(int(frame.size())))] = char(below(256));
    if (below(50) == 0) frame.resize(std::size_t(below(int(frame.size()))));
    return frame;
}

}  // namespace

TEST(CodeTable, EveryTransactionIsAnsweredAndTested) {
    for (const NetProcessF::Family* family : NetProcessF::families()) {
        // Taken by reference, because the last check compares addresses and a copy would have one
        // of its own.
        for (const NetProcessF::Transaction& row : family->rows) {
            const std::string_view sent = row.code == "MSG3" ? "MSG3A" : row.code;   // the only one with another name
            EXPECT_TRUE(server::findTransaction(sent)) << row.code << " has no answer in the local server";
            EXPECT_TRUE(std::ranges::count(sounds, row.code, &Sound::code)) << row.code << " has no sound reply";
            // The search gives one row for a code. If the code stands twice, the other row finds
            // an address that is not its own.
            EXPECT_EQ(NetProcessF::findTransaction(row.code), &row) << row.code << " stands twice";
        }
    }
    // The local server is checked for doubles alone; a code that it knows and the client does not
    // is no failure.
    for (const server::Family* family : server::families()) {
        for (const server::Transaction& row : *family) {
            EXPECT_EQ(server::findTransaction(row.code), &row) << row.code << " stands twice in the local server";
        }
    }
}

TEST(CodeTable, SoundRepliesAreTaken) {
    allowMistakes();                         // pictures are not there, and the fields are any numbers
    for (const Sound& sound : sounds) {
        const NetProcessF::Transaction* transaction = NetProcessF::findTransaction(sound.code);
        // Ends the whole test, since the next line would dereference the null pointer.
        ASSERT_NE(transaction, nullptr) << sound.code;
        prepareFor(*transaction);
        // The fields go straight to the handler, past frame, scrambling and status, so a failure
        // here points to the handler or to its row in the table.
        PubF::gArr = sound.fields;
        // Has to come after prepareFor(), which clears it at its end.
        NetProcessF::gServed = transaction;
        // A transaction without a result handler has nothing to refuse and counts as taken.
        EXPECT_TRUE(!transaction->result || transaction->result()) << sound.code;
        NetProcessF::gServed = nullptr;
    }
    // The handlers ran for real and may have left boxes and effects open, which the next test must
    // not inherit.
    NetProcessF::reset();
    MsgBoxF::CloseAll();
    EffectF::clear();
}

TEST(DamagedReplies, DoNoHarm) {
    allowMistakes();
    const harness::TemporaryFolder folder;
    // Without keys EncodeStr() gives an empty text, and the scrambled replies would have no body.
    // The folder is declared above so that it outlives the loop.
    engine::setSetting("keys_file", harness::writeKeys(folder));
    TxtF::Init_Language();
    testing::internal::CaptureStderr();      // one line for each refused reply

    // Stops at the first failure, before later replies build on a state that is already wrong. The
    // number of replies is set by the build.
    for (int i = 0; i < DAMAGED_REPLIES && !testing::Test::HasFailure(); ++i) {
        const Sound& sound = sounds[std::size_t(below(int(sounds.size())))];
        const std::string frame = NetF::gNetReceiveStr = replyTo(sound);
        // Set again for each reply, since handling the one before may have changed them. The retry
        // flag above all must start as false, because it is read below as the verdict on this
        // reply.
        NetProcessF::gConnectCheckKey = "key";
        NetProcessF::gTranRetry = 2;
        NetProcessF::gConnectRetry = false;
        // Compares three balances and the number of horses. A change within a horse's own record
        // would not show.
        const auto owned = [] { return std::tuple(PubF::gGold, PubF::gCredits, PubF::gCoin, PubF::gHORID.size()); };
        // One reply in four meets the state that earlier replies left, with no request of its own
        // prepared.
        if (below(4)) prepareFor(*NetProcessF::findTransaction(sound.code));
        // Taken after prepareFor(), which itself empties and refills the stable.
        const auto before = owned();
        NetProcessF::ReceiveProcess(sound.code, 0);
        // The flag marks a reply that failed. One that was accepted may rightly change what is
        // owned, so it is not compared.
        if (NetProcessF::gConnectRetry) {
            EXPECT_EQ(owned(), before) << "reply " << i << " to " << sound.code;
        }
    }
    const std::string log = testing::internal::GetCapturedStderr();
    // The undefined behaviour sanitizer writes these words and by default lets the program run on,
    // so the captured text is the place to find them. The message after the check is built only on
    // failure; otherwise substr() would start at npos and throw.
    EXPECT_EQ(log.find("runtime error"), log.npos) << log.substr(log.find("runtime error"), 500);
    NetProcessF::reset();
    MsgBoxF::CloseAll();
    EffectF::clear();
}
