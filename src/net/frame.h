// Requests and replies as they travel: the code, gSep, the payload in the scrambled form, gInd.
#pragma once
#include "net/transaction.h"

#include <optional>
#include <string>

namespace NetProcessF {

// The request with its own fields, gConnectCheckKey and gConnectTime; "" when these are more or fewer than its layout
// takes, or there are no scrambling keys.
std::string requestFrame(const Transaction& transaction, std::string_view own);

// The data of a reply to this code, its status first; none when the reply is damaged, late or another request's. A
// sound one keeps gServerDiffSec right.
std::optional<std::string> replyData(std::string_view frame, std::string_view code);

}  // namespace NetProcessF
