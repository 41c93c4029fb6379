// Requests and replies as they travel: the code, gSep, the payload in the scrambled form, gInd.
#pragma once
#include "net/transaction.h"

#include <optional>
#include <string>

namespace NetProcessF {

// The request, with gConnectCheckKey and gConnectTime; "" when its own fields are more or fewer than its layout takes,
// or there are no scrambling keys.
std::string requestFrame(const Transaction& transaction);

// The data of a reply to this code, its status first; none when the reply is damaged, late or another request's. A
// sound one sets gServerDiffSec.
std::optional<std::string> replyData(std::string_view frame, std::string_view code);

}  // namespace NetProcessF
