// Where the servers are. The system server comes from the settings; it tells the client of all others at the login.
#pragma once
#include <string>

namespace NetProcessF {

// The game server, always under both names; its ports by kind of transaction, and the range of its shop lists.
inline std::string gServerIP, gSubServerIP;
inline int gServerCurPort = 0, gRaceCurPort = 0, gRanchCurPort = 0, gBuyHorseCurPort = 0, gOtherCurPort = 0;
inline int gTrainingCurPort = 0, gGroupCurPort = 0;
inline int gPaymentStartPort = 0, gPaymentEndPort = 0, gPaymentCurPort = 0;

inline std::string gRecordIP, gMSGIP;        // the record server and the message server
inline int gRecordCurPort = 0, gMSGCurPort = 0;
inline int gUSR_ServerLocal = 1;             // server location: which record server is in use

// Where a transaction goes. Shop lists and the system server take a port at random for each request.
enum class Server {
    System, Game, Race, Ranch, Recruit, Care, Training, Group, Rank, Shop,   // Rank: the game server's record port
    Record, Message
};
struct Address {
    std::string host;
    int port;
};
Address addressOf(Server server);

}  // namespace NetProcessF
