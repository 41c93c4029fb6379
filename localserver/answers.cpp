// Joins the families, and answers a request once.
#include "answers.h"

#include <algorithm>

namespace server {
namespace {

const Family* const joined[] = {
    &accountAnswers, &balanceAnswers, &missionAnswers, &raceAnswers,  &specialRaceAnswers, &recruitmentAnswers,
    &recordAnswers,  &stableAnswers,  &storyAnswers,   &shopAnswers,  &advancementAnswers, &trainingAnswers,
    &messageAnswers, &ranchAnswers,   &friendAnswers,  &breedingAnswers, &syndicateAnswers};

Field standardField(char letter) {
    switch (letter) {
    case 'f': return {Field::Filler, "filler"};
    case 'v': return {Field::Version, "client version"};
    case 'l': return {Field::Language, "language"};
    case 'd': return {Field::DeviceType, "device type"};
    case 'u': return {Field::UserId, "user id"};
    case 'p': return {Field::Password, "password"};
    case 'k': return {Field::LoginCode, "login code"};
    case 'x': return {Field::CheckKey, "check key"};
    case 'y': return {Field::RequestTime, "request time"};
    default: return {Field::TransactionNumber, "transaction number"};
    }
}

bool carries(const Transaction& transaction, Field::Kind kind) {
    return std::ranges::find(transaction.fields, kind, &Field::kind) != transaction.fields.end();
}

}  // namespace

Transaction::Transaction(std::string_view itsCode, Port itsPort, Answer itsAnswer, std::string_view layout,
                         const std::vector<Field>& own)
    : code(itsCode), port(itsPort), answer(itsAnswer) {
    auto next = own.begin();
    for (const char letter : layout) {
        if (letter == 'R') fields.insert(fields.end(), next, own.end());
        else fields.push_back(letter == 'r' ? *next++ : standardField(letter));
    }
}

std::span<const Family* const> families() { return joined; }

const Transaction* findTransaction(std::string_view wanted) {
    for (const Family* family : joined) {
        const auto found = std::ranges::find(*family, wanted, &Transaction::code);
        if (found != family->end()) return &*found;
    }
    return nullptr;
}

Record tooLittle(const Account& account, Balance kind) {
    constexpr const char* status[] = {"NG", "NC", "ND"};
    return Record().add(status[kind], account.balance[kind]);
}

Record answer(Context& context, const Transaction& transaction, const Request& request, std::string& violation) {
    context.world.goOn(context.now);
    Account nobody;
    const bool byId = carries(transaction, Field::UserId), byLoginCode = carries(transaction, Field::LoginCode);
    if (transaction.port == Port::System || !(byId || byLoginCode)) return transaction.answer(context, request, nobody);
    Account* account = byId ? context.world.find(request.user) : context.world.findByLoginCode(request.givenLoginCode);
    // This server has been started anew: the client logs in again.
    if (!account || account->password.empty()) return Record().add("D");
    if (carries(transaction, Field::Password) && request.givenPassword != account->password) {
        if (account->isPassword(request.givenPassword)) return Record().add("D");   // another device has logged in since
        violation = "the password isn't the account's";
        return Record().add("S");
    }
    if (byLoginCode && request.givenLoginCode != account->loginCode) return Record().add("D");
    account->newOnDevice.clear();
    context.world.askedFrom = account->region;
    account->lastSeen = context.now;
    deliver(context.world, *account, context.now);
    const std::string summary = request.summary(), asked = summary.substr(0, summary.find('#'));
    const bool again = asked == account->settled && canBeAskedAgain(*account, request.code);
    if (!again) leaveTutorial(*account, request.code);
    if (request.transaction == 0) return transaction.answer(context, request, *account);

    // The same request with the same number again: its answer was lost on the way, and nothing may be booked twice.
    const std::string identity = request.identity();
    if (identity != account->lastRequest) {
        if (request.transaction == account->lastNumber) {
            violation = "the number of the request before, which was another one";
        }
        const Record fresh = again ? account->settledAnswer : transaction.answer(context, request, *account);
        if (canBeAskedAgain(*account, request.code) && fresh.data().starts_with(fieldEnd)) {
            account->settled = asked;
            account->settledAnswer = fresh;
        }
        account->lastRequest = identity;
        account->lastAnswer = fresh;
        account->lastNumber = request.transaction;
    }
    return account->lastAnswer;
}

}  // namespace server
