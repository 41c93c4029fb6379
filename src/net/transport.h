// One request to a server and its reply, over a connection of its own. Threads do the waiting; everything declared here
// belongs to the main thread.
#pragma once
#include <string>
#include <string_view>

namespace NetF {

inline constexpr double gNetConnectTimeout = 10, gNetTimeout = 15;   // seconds to connect, then to the complete reply
inline constexpr int gMaxThread = 20;   // connections that may be open or still on their way to an end

// 0 idle or ended, 1 connecting, 2 connected, 3 sending, 4 waiting for the reply.
inline int gNetStatus = 0;
// Once it has ended: 0 a complete reply, 1 no connection, 2 no sending, 3 no complete reply.
inline int gNetError = 0;
inline std::string gNetReceiveStr;      // the reply, gInd included

void NetConnect(const std::string& host, int port, std::string_view frame);
void NetClose();      // gives the request up; what its thread still does changes nothing
void step();          // once per frame: takes over what the thread has done, and ends what takes too long

}  // namespace NetF
