// Which server takes a transaction.
#include "net/servers.h"

#include "engine/clock.h"
#include "engine/settings.h"

#include <algorithm>
#include <cstdio>

namespace NetProcessF {
namespace {

int randomPort(int first, int last) {
    first = std::clamp(first, 0, 65535);
    return first + engine::randomBelow(std::clamp(last, first, 65535) - first + 1);
}

Address systemServer() {
    int first = 2000, last = 2009;
    const std::string ports = engine::setting("system_ports", "2000-2009");
    if (std::sscanf(ports.c_str(), "%d-%d", &first, &last) == 1) last = first;
    return {engine::setting("system_host", "127.0.0.1"), randomPort(first, last)};
}

}  // namespace

Address addressOf(Server server) {
    using enum Server;
    switch (server) {
        case System: return systemServer();
        case Game: return {gServerIP, gServerCurPort};
        case Race: return {gServerIP, gRaceCurPort};
        case Ranch: return {gServerIP, gRanchCurPort};
        case Recruit: return {gServerIP, gBuyHorseCurPort};
        case Care: return {gServerIP, gOtherCurPort};
        case Training: return {gServerIP, gTrainingCurPort};
        case Group: return {gServerIP, gGroupCurPort};
        case Rank: return {gServerIP, gRecordCurPort};
        case Shop: return {gServerIP, gPaymentCurPort = randomPort(gPaymentStartPort, gPaymentEndPort)};
        case Record: return {gRecordIP, gRecordCurPort};
        case Message: return {gMSGIP, gMSGCurPort};
    }
    return {};
}

}  // namespace NetProcessF
