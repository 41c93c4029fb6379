// Requests and replies against a server of the test's own, with every key "AAA...": a character of a scrambled text is
// the plain one plus 65, kept below 127 by taking 99 off.
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "game/login.h"
#include "game/menus.h"
#include "game/reset.h"
#include "harness/harness.h"
#include "hub/requests.h"
#include "mistakes.h"
#include "net/process.h"
#include "net/reply_records.h"
#include "net/servers.h"
#include "net/transaction.h"
#include "net/transport.h"
#include "programme/entry.h"
#include "programme/programme.h"
#include "programme/timetable.h"
#include "race/race_list.h"
#include "race/requests.h"
#include "ranch/breeding.h"
#include "records/race_events.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "shop/requests.h"
#include "social/chat.h"
#include "social/profile.h"
#include "social/syndicate.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <arpa/inet.h>
#include <fstream>
#include <functional>
#include <gtest/gtest.h>
#include <set>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using PubF::Fields;

namespace {

std::string joined(const Fields& fields) {
    std::string record;
    for (const std::string& field : fields) record += field + "\x1f";
    return record;
}

Fields split(const std::string& record) { return PubF::getData2(record, "\x1f"); }

std::string scrambled(const std::string& plain) {
    std::string text;
    long sum = 0;
    for (char unit : plain) {
        int code = unit + 65;
        while (code > 126) code -= 99;
        text += char(code);
        sum += code;
    }
    const std::string checksum = std::to_string(sum);
    return "M " + text + "01" + checksum + std::to_string(checksum.size()) + "01";
}

std::string unscrambled(const std::string& text) {
    const int digits = text[text.size() - 3] - '0';
    std::string plain = text.substr(2, text.size() - 2 - 2 - std::size_t(digits) - 1 - 2);
    for (char& unit : plain) {
        int code = unit - 65;
        while (code < 28) code += 99;
        unit = char(code);
    }
    return plain;
}

// Answers when the test steps it. The answer gets the request's fields; "" closes without a word.
class Server {
public:
    using Answer = std::function<std::string(const Fields& request)>;

    Server() {
        listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        listen(listener, 64);
    }
    ~Server() {
        for (const Client& client : clients) close(client.socket);
        close(listener);
    }
    void step() {
        for (int client; (client = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK)) >= 0;)
            clients.push_back({client, {}});
        std::erase_if(clients, [this](Client& client) {
            char bytes[1000];
            for (ssize_t count; (count = recv(client.socket, bytes, sizeof bytes, 0)) > 0;)
                client.frame.append(bytes, std::size_t(count));
            if (silent || !client.frame.ends_with('\x04')) return false;
            client.frame.pop_back();
            requests.push_back(split(unscrambled(client.frame.substr(client.frame.find('\x1f') + 1))));
            const std::string reply = answer(requests.back());
            for (std::size_t sent = 0; sent < reply.size(); sent += 3)
                send(client.socket, reply.data() + sent, std::min<std::size_t>(3, reply.size() - sent), MSG_NOSIGNAL);
            close(client.socket);
            return true;
        });
    }
    int port = 0;
    bool silent = false;
    Answer answer;
    std::vector<Fields> requests;

private:
    struct Client {
        int socket;
        std::string frame;
    };
    int listener;
    std::vector<Client> clients;
};

// Never takes a connection: whoever wants one waits.
struct FullListener {
    int sockets[4], port;
    FullListener() {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        for (int& each : sockets) each = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
        bind(sockets[0], reinterpret_cast<sockaddr*>(&address), size);
        getsockname(sockets[0], reinterpret_cast<sockaddr*>(&address), &size);
        listen(sockets[0], 0);
        for (int i = 1; i < 4; ++i) connect(sockets[i], reinterpret_cast<sockaddr*>(&address), size);
        port = ntohs(address.sin_port);
    }
    ~FullListener() {
        for (int each : sockets) close(each);
    }
};

std::string dateIn(int seconds) { return PubF::DateToStr(PubF::NowAddSec(seconds)); }

// What a sound server sends, and what can be wrong with it.
struct ReplyForm {
    std::string code, key;
    int deadline = 3600, serverAhead = 0;
    std::string frame(const std::string& data) const {
        return code + "\x1f" + scrambled(joined({key, dateIn(deadline), dateIn(serverAhead)}) + data) + "\x04";
    }
};
Server::Answer answers(Fields fields) {
    fields.insert(fields.begin(), "");
    return [data = joined(fields)](const Fields& request) {
        return ReplyForm{request[0], request[request.size() - 2]}.frame(data);
    };
}

struct Net : testing::Test {
    Server server;
    const harness::TemporaryFolder folder;

    Net() {
        const std::string keys = folder.path() + "/keys.txt";
        std::ofstream file(keys);
        for (int i = 0; i < 50; ++i) file << std::string(66, 'A') << '\n';
        file.close();
        engine::setSetting("keys_file", keys);
        engine::setSetting("system_host", "127.0.0.1");
        engine::setSetting("system_ports", std::to_string(server.port));
        engine::clock::setFixedFrame(0.02);
        engine::clock::setLocalTime({2026, 5, 4, 12, 0, 0});
        TxtF::Init_Language();
        using namespace NetProcessF;
        gServerIP = gSubServerIP = gRecordIP = gMSGIP = "127.0.0.1";
        for (int* port : {&gServerCurPort, &gRecordCurPort, &gOtherCurPort, &gBuyHorseCurPort}) *port = server.port;
        PubF::gUserID = 123456789012345678;
        PubF::gPWD = "Passw0rd";
        PubF::gLoginCode = "LOGINCODE";
        PubF::gDeviceType = 2;
        PubF::gCredits = 500;
        NetProcessF::gServerDiffSec = 7;
        MsgBoxF::CloseAll();
        reset();
    }
    ~Net() override {
        NetProcessF::reset();
        engine::clock::setFixedFrame(0);
        engine::clock::setTimeScale(1);
        engine::clock::resetLocalTime();
    }

    void frame() {
        engine::clock::beginFrame();
        NetF::step();
        NetProcessF::NetProcess(20);
        server.step();
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    // Runs a transaction with all that it chains.
    void run(std::string_view code) {
        NetProcessF::raise(code, 1 << 20);   // there is no picture to draw the spinner on
        finish();
    }
    void finish() {
        for (int i = 0; i < 20'000 && NetProcessF::gNetProcessStart; ++i) frame();
        ASSERT_FALSE(NetProcessF::gNetProcessStart);
    }
    void answerQuestion(int result) {
        ASSERT_TRUE(NetProcessF::gConnectRetry);
        MsgBoxF::answerMsgBox(result);
    }
    // Hands a success to a transaction's handler.
    bool handle(std::string_view code, const Fields& fields) {
        PubF::gArr = fields;
        return NetProcessF::findTransaction(code)->result();
    }
};

// A reply of so many fields, each holding its own number, with some replaced.
Fields numbered(int count, const std::vector<std::pair<int, std::string>>& replaced) {
    Fields fields;
    for (int i = 0; i < count; ++i) fields.push_back(std::to_string(i));
    for (const auto& [field, text] : replaced) fields[std::size_t(field)] = text;
    return fields;
}

}  // namespace

TEST_F(Net, RequestsCarryTheirFieldsInOrder) {
    PubF::gUserName = "Zoë";
    PubF::gDeviceLang = "English";
    PubF::gDevice = "Android";
    MainScrF::gRecoverActionPointType = 3;
    MapF::gSelectRegion = 4;
    BuyHorseF::gExchangeItem_Type = 2;
    BuyHorseF::gExchangeItem_NoofItem = 10;
    const std::string id = "123456789012345678", number = std::to_string(NetProcessF::gTranNo);
    // "*" is a filler of 2 to 4 letters, "#" the device's own id; behind these come check key and request time.
    const Fields expected[] = {
        {"U01", "*", "1.32", "2", "English", id, "Passw0rd", "3 5A6FC3AB\x1d", "2", "Android", "#"},
        {"U04", "*", "1.32", "2", "2", id, "3", "Passw0rd", "LOGINCODE", number},
        {"U17", "*", "1.32", "2", id, "Passw0rd", "LOGINCODE", "4", "2"},
        {"U28", "*", "1.32", "2", "2", id, "2", "10", "Passw0rd", "LOGINCODE", number},
        {"R09", "1.32", "*", "2", "1", "2", "LOGINCODE"},
        {"H01", "1.32", "2", "2", id, "Passw0rd", "LOGINCODE", "*", "0", "4000"},
    };
    for (const Fields& fields : expected) {
        NetProcessF::gTranNo = PubF::toInt(number);
        server.answer = [](const Fields& request) { return request[0] + "\x1fN E\x1f" "99\x1f\x04"; };
        run(fields[0]);
        const Fields sent = server.requests.back();
        ASSERT_EQ(sent.size(), fields.size() + 2) << fields[0];
        for (std::size_t i = 0; i < fields.size(); ++i) {
            const bool filler = fields[i] == "*" && sent[i].size() >= 2 && sent[i].size() <= 4;
            if (!filler && fields[i] != "#") {
                EXPECT_EQ(sent[i], fields[i]) << fields[0] << " field " << i;
            }
        }
        EXPECT_EQ(sent.back().substr(0, 11), "2026/05/04 ");
    }
}

TEST_F(Net, AReplyThatProvesNothingChangesNothing) {
    const std::string success = joined({"", "900", "50", "0"});
    struct Case {
        const char* what;
        std::function<std::string(ReplyForm)> reply;
    };
    const Case cases[] = {
        {"closed at once", [](const ReplyForm&) { return std::string(); }},
        {"wrong key", [&](ReplyForm form) { form.key = "other"; return form.frame(success); }},
        {"wrong code", [&](ReplyForm form) { form.code = "U27"; return form.frame(success); }},
        {"old deadline", [&](ReplyForm form) { form.deadline = -60; return form.frame(success); }},
        {"damaged body", [&](const ReplyForm& form) { std::string f = form.frame(success); ++f[20]; return f; }},
        {"no status", [](const ReplyForm& form) { return form.frame("900"); }},
        {"plain without status", [](const ReplyForm& form) { return form.code + "\x1fN 900\x04"; }},
        {"missing fields", [](const ReplyForm& form) { return form.code + "\x1fN \x1f" "900\x1f" "50\x1f\x04"; }},
    };
    for (const Case& row : cases) {
        server.answer = [&](const Fields& request) {
            return row.reply({.code = request[0], .key = request[request.size() - 2], .serverAhead = 7200});
        };
        run("U24");
        EXPECT_TRUE(NetProcessF::gConnectRetry) << row.what;
        EXPECT_EQ(MsgBoxF::gMsgBoxMode, 2) << row.what;
        EXPECT_EQ(PubF::gCredits, 500) << row.what;
        EXPECT_EQ(NetProcessF::gServerDiffSec, 7) << row.what;
        answerQuestion(0);
    }
}

// One that came again soon would pass for a request sent twice, and nothing would be booked for it.
TEST_F(Net, NoNumberComesAgainSoon) {
    std::set<int> numbers;
    for (int requests = 0; requests < 998; ++requests) {
        NetProcessF::gTranReset = true;
        NetProcessF::getNewTranNo();
        numbers.insert(NetProcessF::gTranNo);
    }
    EXPECT_EQ(numbers.size(), 998u);
    EXPECT_EQ(*numbers.begin(), 1);
    EXPECT_EQ(*numbers.rbegin(), 998);
}

TEST_F(Net, ALostReplyIsAskedForWithTheSameNumber) {
    int drop = 2;
    const Server::Answer success = answers({"900", "50", "0"});
    server.answer = [&](const Fields& request) { return drop-- > 0 ? request[0] + "\x1f?\x04" : success(request); };
    MsgBoxF::gGetCreditsType = 2;
    const int number = NetProcessF::gTranNo;
    const auto numbers = [&] {
        std::vector<int> sent;
        for (const Fields& request : server.requests) sent.push_back(PubF::toInt(request[8]));
        return sent;
    };
    run("U24");
    EXPECT_EQ(numbers(), std::vector(3, number));
    EXPECT_EQ(PubF::gCredits, 900);
    EXPECT_NE(NetProcessF::gTranNo, number);

    // The server may have booked it: a "yes" sends the same number again.
    const int second = NetProcessF::gTranNo;
    drop = 4;
    run("U24");
    answerQuestion(1);
    finish();
    EXPECT_EQ(numbers(), (std::vector{number, number, number, second, second, second, second, second}));
    EXPECT_FALSE(NetProcessF::gConnectRetry);
    const int third = NetProcessF::gTranNo;
    EXPECT_NE(third, second);

    // So does the same wish after a "no" and a read in between. Another one has a number of its own.
    const auto numberOf = [&](int option) {
        MsgBoxF::gGetCreditsType = option;
        run("U24");
        return numbers().back();
    };
    for (const int wish : {2, 3}) {
        drop = 3;
        const int lost = numberOf(2);
        answerQuestion(0);
        EXPECT_FALSE(NetProcessF::gNetProcessStart);
        server.answer = answers({"0"});
        run("G01");
        server.answer = [&](const Fields& request) { return drop-- > 0 ? request[0] + "\x1f?\x04" : success(request); };
        EXPECT_EQ(numberOf(wish) == lost, wish == 2);
        EXPECT_NE(numberOf(wish), lost) << "once answered, the wish is a new one";
    }
    // Nor is anything open once the stable has come anew.
    drop = 3;
    const int lost = numberOf(2);
    answerQuestion(0);
    EXPECT_TRUE(NetProcessF::gOutOfDate);
    server.answer = answers({"0", "0", "0"});
    run("H01");
    EXPECT_FALSE(NetProcessF::gOutOfDate);
    server.answer = success;
    EXPECT_NE(numberOf(2), lost);
}

// The notice takes the place of the question, and the player buys again once the servers are back.
TEST_F(Net, AMaintenanceNoticeKeepsTheNumberUntilTheNextLogin) {
    const Server::Answer success = answers({"900", "50", "0"});
    MsgBoxF::gGetCreditsType = 2;
    for (const bool loggedIn : {false, true}) {
        NetProcessF::gServerBackupStartTime = dateIn(-60);
        NetProcessF::gServerBackupEndTime = dateIn(3600);
        server.answer = [](const Fields& request) { return request[0] + "\x1f?\x04"; };
        run("U24");
        EXPECT_EQ(MsgBoxF::gMsgBoxMode, MsgBoxF::MsgBox::WithButtons);
        EXPECT_FALSE(NetProcessF::gConnectRetry);
        const std::string lost = server.requests.back()[8];
        MsgBoxF::CloseAll();
        NetProcessF::gServerBackupStartTime.clear();
        if (loggedIn) NetProcessF::reset();          // the title's start
        server.answer = success;
        run("U24");
        EXPECT_EQ(server.requests.back()[8] == lost, !loggedIn);
    }
}

TEST_F(Net, NothingRaisedIsLost) {
    std::vector<std::string> sent;
    const Server::Answer success = answers({"2", "0", "0"});     // U22 chains nothing, H01 a scene
    int drop = 0;
    server.answer = [&](const Fields& request) {
        sent.push_back(request[0]);
        return drop-- > 0 ? request[0] + "\x1f?\x04" : success(request);
    };
    const auto expect = [&](const std::vector<std::string>& codes) {
        EXPECT_EQ(sent, codes);
        sent.clear();
    };
    const int quiet = 1 << 20;
    // In one pass, each once; while one is under way, again.
    for (const char* code : {"U24", "U27", "U24", "U27"}) NetProcessF::raise(code, quiet);
    while (sent.empty()) frame();
    NetProcessF::raise("U24", quiet);
    finish();
    expect({"U24", "U27", "U24"});

    // In a reply's handler: U28 chains the recruitment, which goes before what was raised earlier.
    NetProcessF::raise("U28", quiet);
    NetProcessF::raise("U27", quiet);
    server.answer = [&](const Fields& request) {
        sent.push_back(request[0]);
        return request[0] == "B02" ? request[0] + "\x1fN E\x1f" "99\x1f\x04" : answers({"1", "2", "3", "4"})(request);
    };
    finish();
    expect({"U28", "B02", "U27"});

    // Under the retry question: what was raised meanwhile follows the answer, whichever it is.
    for (const int answer : {0, 1}) {
        drop = 3;
        server.answer = [&](const Fields& request) {
            sent.push_back(request[0]);
            return drop-- > 0 ? request[0] + "\x1f?\x04" : success(request);
        };
        run("U24");
        NetProcessF::raise("U27", quiet);
        for (int i = 0; i < 10; ++i) frame();
        EXPECT_EQ(sent.size(), 3u);
        answerQuestion(answer);
        finish();
        expect(answer ? std::vector<std::string>{"U24", "U24", "U24", "U24", "U27"}
                      : std::vector<std::string>{"U24", "U24", "U24", "U27"});
    }

    NetProcessF::raise("U24");
    NetProcessF::raise("U27");
    NetProcessF::reset();                    // the title's start
    for (int i = 0; i < 10; ++i) frame();
    expect({});
}

TEST_F(Net, ChainedTransactionsWaitTheirTurn) {
    server.answer = [&](const Fields& request) {
        const bool last = request[8] == "7";
        return answers(last ? Fields{"0", "0", "0"} : Fields{"1", "0", "7"})(request);
    };
    const auto framesUntilSent = [&] {
        int frames = 0;
        for (; NetF::gNetStatus == 0 && frames < 100; ++frames) frame();
        return frames;
    };
    PubF::gHorseInfoLastNo = 0;
    NetProcessF::raise("H01");
    EXPECT_EQ(framesUntilSent(), 3) << "50 ms are two frames and a half";
    for (int i = 0; i < 20'000 && PubF::gHorseInfoLastNo == 0; ++i) frame();
    EXPECT_EQ(framesUntilSent(), 3);
    finish();
    EXPECT_EQ(server.requests.size(), 2u);
    EXPECT_EQ(LoadingBoxF::gLoadingScene, "MainScr");
    // A code that nothing can send is reported and ends at once, without taking the last reply for its own.
    allowMistakes();
    const int before = engine::mistakes();
    for (const char* code : {"W01", "B13", "", "nonsense"}) {
        NetProcessF::raise(code);
        for (int i = 0; i < 5; ++i) frame();
        EXPECT_FALSE(NetProcessF::gNetProcessStart) << code;
    }
    EXPECT_EQ(engine::mistakes(), before + 4);
    EXPECT_EQ(server.requests.size(), 2u);
}

TEST_F(Net, SilenceEndsInTimeAndLateAnswersVanish) {
    int answered = 0;
    server.answer = [&](const Fields& request) {
        return request[0] + "\x1fN " + std::to_string(++answered) + "\x1f\x04";
    };
    const auto pass = [&](double seconds) {
        for (double at = 0; at < seconds; at += 0.02) {
            engine::clock::beginFrame();
            server.step();
            NetF::step();
        }
    };
    const auto reach = [&](int status) {
        for (int i = 0; i < 5000 && NetF::gNetStatus != status; ++i) {
            pass(0.0001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_EQ(NetF::gNetStatus, status);
    };
    const std::string request = "U24\x1f" + scrambled(joined({"U24", "key", "time"})) + "\x04";
    // Time is up after so many seconds of the game, none of which pass while it stands still.
    const auto endsAfter = [&](double seconds, int error) {
        const int status = NetF::gNetStatus;
        pass(60);
        engine::clock::setTimeScale(1);
        pass(seconds - 0.1);
        EXPECT_EQ(NetF::gNetStatus, status);
        pass(0.2);
        EXPECT_EQ(NetF::gNetStatus, 0);
        EXPECT_EQ(NetF::gNetError, error);
    };
    const FullListener unreachable;
    engine::clock::setTimeScale(0);
    NetF::NetConnect("127.0.0.1", unreachable.port, request);
    reach(1);
    endsAfter(10, 1);
    server.silent = true;
    engine::clock::setTimeScale(0);
    NetF::NetConnect("127.0.0.1", server.port, request);
    reach(4);
    endsAfter(15, 3);

    NetF::NetConnect("127.0.0.1", server.port, request);
    reach(4);
    engine::clock::setFixedFrame(60);        // the device stands still, and its answer is there when it goes on
    engine::clock::beginFrame();
    NetF::step();
    engine::clock::setFixedFrame(0.02);
    EXPECT_EQ(NetF::gNetStatus, 4);
    server.silent = false;                   // the answer to the first request goes out before that to the second
    reach(0);
    EXPECT_EQ(answered, 2);
    EXPECT_EQ(NetF::gNetError, 0);
    EXPECT_EQ(NetF::gNetReceiveStr, "U24\x1fN 2\x1f\x04");

    const int closedPort = Server().port;
    NetF::NetConnect("127.0.0.1", closedPort, request);
    reach(0);
    EXPECT_EQ(NetF::gNetError, 1);
}

TEST_F(Net, StandardStatuses) {
    allowMistakes();                         // pictures are not there
    struct Case {
        Fields reply;
        int mode;
        std::string text;
    };
    std::vector<Case> cases = {
        {{"V", "1.40", "https://example.org/new"}, 3, TxtF::getMsg("Sys_UpgradeNewVerion", {"1.40"})},
        {{"T", "0", "30"}, 3, "12:30:"},
        {{"B"}, 3, TxtF::getMsg("User_AccountBlock")},
        {{"D"}, 4, TxtF::getMsg("User_AccountLoginOtherDevice")},
        {{"C"}, 2, TxtF::getMsg("Sys_DataTransferError")},
        {{"NG", "31"}, 1, TxtF::getMsg("User_NoGold", {31})},
        {{"NC", "32"}, 1, TxtF::getMsg("User_NoCredits", {32})},
        {{"ND", "33"}, 1, TxtF::getMsg("User_NoCoin", {33})},
        {{"NI", "6", "34"}, 1, TxtF::getMsg("Item_NoEnough", {6, 34})},
        {{"NI", "99", "1"}, 2, TxtF::getMsg("Sys_DataTransferError")},   // no such item: a damaged reply
        {{"NH7"}, 0, ""},
    };
    const auto add = [&](const std::string& status, int mode, const std::vector<std::string>& keys) {
        for (std::size_t i = 0; i < keys.size(); ++i)
            cases.push_back({{status + std::to_string(i + 1)}, mode, TxtF::getMsg(keys[i])});
    };
    for (const auto& [status, name] : {std::pair("NH", "HorseName"), {"NU", "UserName"}, {"NG", "GroupName"}}) {
        std::vector<std::string> keys;
        for (const char* reason : {"1", "2", "3", "4", "5", "6"}) keys.push_back(name + std::string("_Invalid_") + reason);
        add(status, 1, keys);
    }
    add("R", 4, {"Ranch_SystemError", "Ranch_HorseNotFound", "Ranch_HorseRetired", "Ranch_HorseBid", "Ranch_HorseToRace",
                 "Ranch_HorseCombine"});
    add("H", 4, {"Horse_SystemError", "Horse_HorseNotFound", "Horse_HorseRetired"});

    for (const char* code : {"U01", "U26"}) {
        // On the title screen a system error offers to delete everything.
        const bool title = code == std::string("U01");
        const std::string error = TxtF::getMsg(title ? "Sys_SystemError_Login" : "Sys_SystemError");
        std::vector<Case> all = cases;
        for (const char* status : {"U", "P", "S"}) all.push_back({{status}, title ? 5 : 4, error});
        PubF::gGold = PubF::gCredits = PubF::gCoin = PubF::gUserItem[6] = 500;
        for (const Case& row : all) {
            SCOPED_TRACE(code + (" " + row.reply[0]));
            MsgBoxF::CloseAll();
            server.answer = [&](const Fields& request) { return request[0] + "\x1fN " + joined(row.reply) + "\x04"; };
            NetProcessF::raise(code, 1 << 20);
            while (NetProcessF::gNetProcessStart && NetProcessF::gConnectType == code) frame();   // the shop asks for more
            EXPECT_EQ(MsgBoxF::gShowMsgBox, row.mode != 0);
            EXPECT_EQ(MsgBoxF::gShowInputBox, title && row.reply[0].starts_with("NU"));
            EXPECT_EQ(NetProcessF::gConnectRetry, row.mode == 2);
            if (row.mode == 0) continue;
            EXPECT_EQ(MsgBoxF::gMsgBoxMode, row.mode);
            EXPECT_NE(MsgBoxF::gMessage.find(row.text), std::string::npos) << MsgBoxF::gMessage;
            NetProcessF::reset();
        }
        EXPECT_EQ((std::vector{PubF::gGold, PubF::gCredits, PubF::gCoin, PubF::gUserItem[6]}),
                  (std::vector<std::int64_t>{31, 32, 33, 34}));
        EXPECT_EQ(MsgBoxF::gMsgbox_DownloadLink, "https://example.org/new");
    }
    EXPECT_TRUE(LoginScrF::gConfirmDeleteReady);

    // In the maintenance window nobody is asked to retry.
    NetProcessF::gServerBackupStartTime = dateIn(-60);
    NetProcessF::gServerBackupEndTime = dateIn(3600);
    server.answer = [](const Fields& request) { return request[0] + "\x1fN C\x1f\x04"; };
    run("U01");
    EXPECT_EQ(MsgBoxF::gMsgBoxMode, 3);
    EXPECT_FALSE(NetProcessF::gConnectRetry);
    NetProcessF::gServerBackupStartTime.clear();
}

TEST_F(Net, RefusalsCorrectWhatTheyName) {
    const auto refuse = [&](const char* code, const Fields& reply) {
        server.answer = [&](const Fields& request) { return request[0] + "\x1fN E\x1f" + joined(reply) + "\x04"; };
        run(code);
        return MsgBoxF::gMessage;
    };
    PubF::gUserItem[3] = 50;
    PubF::gURG_Horse = PubF::gURG_MaxHorse = 20;
    EXPECT_EQ(refuse("U30", {"2", "9"}), TxtF::getMsg("Item_NotEnough", {3}));
    EXPECT_EQ(PubF::gUserItem[3], 9);
    refuse("U30", {"2"});
    EXPECT_EQ(PubF::gUserItem[3], 9) << "no count is not a count of 0";
    refuse("U30", {"1", "0", "30"});
    EXPECT_EQ(PubF::gURG_Horse, 30);
    EXPECT_EQ(PubF::gURG_MaxHorse, 20);
    EXPECT_EQ(refuse("U24", {"1", "90"}), TxtF::getMsg("GetCredits_AdvRemindTime", {"00:01:30"}));
    EXPECT_EQ(PubF::gUSR_AdvDate2, dateIn(90));
}

TEST_F(Net, TheClockOffsetIsCutTowardZero) {
    engine::clock::setFixedFrame(1e-6);
    // One that differs by a second only depends on when in a second the reply came.
    for (const auto& [ahead, offset] : {std::pair(120, 119), std::pair(-90, -90), std::pair(-91, -90)}) {
        engine::clock::setLocalTime({2026, 5, 4, 12, 0, 0.4});
        NetProcessF::gConnectCheckKey = "key";
        NetF::gNetReceiveStr = ReplyForm{"U22", "key", 3600, ahead}.frame(joined({"E", "1"}));
        NetProcessF::ReceiveProcess("U22", 0);
        EXPECT_EQ(NetProcessF::gServerDiffSec, offset);
    }
}

TEST_F(Net, TheLoginReplyFillsTheAccount) {
    // 76 fields, region record of 28, item list, 47 more.
    const auto login = [](bool region) {
        Fields fields = numbered(76, {{1, "127.0.0.1"}, {5, "elsewhere"}, {17, "0"}, {19, "9007199254740993"},
                                      {23, "3 5A6FC3AB\x1d"}});
        Fields part = numbered(region ? 28 : 2, {{0, region ? "Y" : "N"}});
        fields.insert(fields.end(), part.begin(), part.end());
        for (const char* field : {"2", "6", "10", "99", "5"}) fields.push_back(field);
        for (int i = 0; i < 47; ++i) fields.push_back("L" + std::to_string(i));
        fields[fields.size() - 47] = "86400";
        fields[fields.size() - 47 + 18] = "18";
        return fields;
    };
    PubF::gUserItem[7] = 3;
    PubF::gUserID = 9007199254740993;
    ASSERT_TRUE(handle("U01", login(true)));
    EXPECT_EQ(NetProcessF::gRecordIP, "127.0.0.1");
    EXPECT_EQ(NetProcessF::gRanchCurPort, 12);
    EXPECT_EQ(NetProcessF::gServerBackupStartTime, "");
    EXPECT_EQ(PubF::gUserID, 9007199254740993);
    EXPECT_EQ(PubF::gUserName, "Zoë");
    EXPECT_EQ(PubF::gCoin, 28);
    EXPECT_EQ(PubF::gMaxActionPoint, 32);
    EXPECT_EQ(PubF::gUserLost, 51);
    EXPECT_EQ(PubF::gInAppSales, "75");
    EXPECT_EQ(ChatF::gUserRoomNo, 1);
    EXPECT_EQ(PubF::gURG_Lost, 19);
    EXPECT_EQ(PubF::gPackageOneTime, "27");
    EXPECT_EQ(PubF::gUserItem[6], 10);
    EXPECT_EQ(PubF::gUserItem[7], 0);
    EXPECT_EQ(PubF::gRestartTime, PubF::NowAddSec(86400));
    EXPECT_EQ(RaceListF::gMaxWinG3, 18);
    EXPECT_EQ(PubF::gTrainPoint[4], "L26");
    EXPECT_EQ(PubF::gRaceGift_INT[5], "L46");
    EXPECT_EQ(NetProcessF::gConnectType, "R09");

    ASSERT_TRUE(handle("U01", login(false)));
    EXPECT_EQ(PubF::gURG_Lost, 0);
    EXPECT_EQ(PubF::gRaceGift_INT[5], "L46");

    // Cut anywhere, or with more items than there are, it changes nothing.
    PubF::gCoin = 1234;
    for (std::size_t length : {0u, 20u, 76u, 104u, 110u, 155u}) {
        Fields cut = login(true);
        cut.resize(length);
        EXPECT_FALSE(handle("U01", cut)) << length;
    }
    // Nor does one that would lose the account or the purse, or that counts more than it holds.
    const std::pair<int, const char*> damages[] = {{104, "1000000000"}, {19, ""}, {19, "0"}, {19, "-5"}, {19, "5"},
                                                   {21, ""}, {26, ""}, {27, "many"}, {28, "1e999"}};
    const std::string password = PubF::gPWD;
    for (const auto& [field, text] : damages) {
        Fields reply = login(true);
        reply[std::size_t(field)] = text;
        EXPECT_FALSE(handle("U01", reply)) << field << " " << text;
    }
    for (const Fields& recovery : {Fields{"", "5", "0"}, Fields{"secret", "", "0"}, Fields{"secret", "0", "0"}})
        EXPECT_FALSE(handle("U02", recovery));
    EXPECT_EQ(PubF::gCoin, 1234);
    EXPECT_EQ(PubF::gUserID, 9007199254740993);
    EXPECT_EQ(PubF::gPWD, password);
    NetProcessF::reset();
}

TEST_F(Net, RacesAndLumarsOfTheRegion) {
    const auto races = [](const char* requirements) {
        Fields fields{"3", "1"};
        for (int i = 1; i <= 15; ++i) fields.push_back(std::to_string(i));
        for (const char* field : {"2", "5", "-9999", "3600", "8", "25", "0", "0", "0"}) fields.push_back(field);
        fields.push_back(requirements);
        return fields;
    };
    MainScrF::ClearHorseInfo();              // as the title does
    ASSERT_TRUE(handle("R09", races("1/2/3/4/5/6/7/8")));
    EXPECT_EQ(PubF::gUserRegion, 3);
    EXPECT_TRUE(RaceF::gRacListDataLoad[3]);
    EXPECT_EQ(RecordF::gRaceEvents_StartDate[5], "");
    EXPECT_EQ(RecordF::gRaceEvents_EndDate[5], dateIn(3600));
    EXPECT_EQ(PubF::gGirlUp_NeedItem7[4], 6);
    EXPECT_EQ(PubF::gGirlUp_NeedSameHorse[5], 7);
    EXPECT_EQ(PubF::gGirlUp_NeedSameRegion4Star[5], 0) << "a number without its end doesn't count";
    Fields elsewhere = races("");
    elsewhere[0] = "6";
    EXPECT_FALSE(handle("R09", elsewhere));

    Fields page{"2", "2", "0"};
    for (const char* grade : {"5", "6"}) {
        const Fields horse = numbered(MainScrF::horseRecordFields,
                                      {{0, std::string("70") + grade}, {63, grade}, {64, "5"}, {106, "2"}});
        page.insert(page.end(), horse.begin(), horse.end());
    }
    ASSERT_TRUE(handle("H01", page));
    ASSERT_EQ(PubF::gHORID.size(), 3);
    EXPECT_EQ(PubF::gHORID[1], 706) << "the best comes first";
    for (const bool grown : {false, true}) {
        Fields longer = page;
        if (grown) longer.insert(longer.end(), 2, "");
        testing::internal::CaptureStderr();
        EXPECT_TRUE(handle("H01", longer));
        EXPECT_EQ(testing::internal::GetCapturedStderr().find("108, 109") != std::string::npos, grown);
    }
    page.pop_back();
    EXPECT_FALSE(handle("H01", page));
    EXPECT_EQ(PubF::gHORID.size(), 3);
    page.push_back("107");
    page[2] = "12";
    PubF::gHorseInfoLastNo = 12;
    EXPECT_FALSE(handle("H01", page)) << "a list that never ends";
    NetProcessF::reset();
}

TEST_F(Net, ALastPageWithoutRowsEndsItsList) {
    const struct {
        const char* code;
        std::int64_t& next;
        bool& whole;
        Fields page;
    } lists[] = {{"C01", PubF::gRanchListLastNo, PubF::gRanchListConnected, {"7", "0", "0", "7"}},
                 {"C03", PubF::gBornHorseListLastNo, PubF::gBornHorseListConnected, {"7", "0", "7"}},
                 {"C05", PubF::gLegHorseListLastNo, PubF::gLegHorseListConnected, {"7", "0", "7"}}};
    for (const auto& list : lists) {
        list.next = 7;
        list.whole = false;
        EXPECT_TRUE(handle(list.code, list.page)) << list.code;
        EXPECT_TRUE(list.whole) << list.code;
        EXPECT_EQ(list.next, 0) << list.code;
    }
    NetProcessF::reset();
}

// Whoever isn't listed would be taken for gone, so an end that comes too soon is none.
TEST_F(Net, TheRosterEndsOnceAllAreListed) {
    using PubF::gHorseInfoLastNo, PubF::gHorseInfoConnected, PubF::gHORID;
    MainScrF::ClearHorseInfo();
    Fields first{"3", "2", "2"};
    for (const char* id : {"71", "72"}) {
        const Fields record = numbered(MainScrF::horseRecordFields, {{0, id}});
        first.insert(first.end(), record.begin(), record.end());
    }
    const auto load = [&] {
        EXPECT_TRUE(handle("H01", first));
        EXPECT_EQ(gHorseInfoLastNo, 2);
    };
    for (const char* goesOnAt : {"0", "2"}) {
        load();
        EXPECT_FALSE(handle("H01", {"3", "0", goesOnAt}));
        EXPECT_EQ(gHorseInfoLastNo, 0) << "it begins anew";
        EXPECT_FALSE(gHorseInfoConnected);
        load();
        EXPECT_TRUE(handle("H01", {"2", "0", goesOnAt})) << "the last page may have no rows";
        EXPECT_TRUE(gHorseInfoConnected);
        for (const char* owned : {"2", ""}) {                // asked for again, with nobody listed
            EXPECT_FALSE(handle("H01", {owned, "0", "0"}));
            EXPECT_EQ(gHORID.size(), 3);
        }
        gHorseInfoConnected = false;
    }
    NetProcessF::reset();
}

TEST_F(Net, GiftsAndEvents) {
    using namespace PubF;
    Fields fields{"4", "0", "-9999"};
    for (int day = 1; day <= 7; ++day) {
        const bool last = day == 7;
        const std::string six = last ? "4~A~1~11~6~5~B~1~12~6~5~C~1~13~6~5~D~1~14~6~5~" : "1~X~1~1~6~5~";
        const std::string five = last ? "3~E~2~15~5~5~F~2~16~5~5~G~2~17~5~5~" : "";
        const std::string items = day == 2 ? "6~1~1~" : "1~6~3~";
        for (const std::string& field : Fields{"100", "1", items, "0", five, "0", six}) fields.push_back(field);
    }
    for (const char* field : {"2", "3", "11", "7", "1", "60", "60", "0", "0", "10", "1~6~2~", "50", "0", "1", "0", "",
                              "51", "0", "0", "0", "0", "0", "0", "0", "0", "", "0", "0", "0", "0", "",
                              "1", "link", "http://a", "0", "3600", "1", "2", "call"})
        fields.push_back(field);
    ASSERT_TRUE(handle("U09", fields));
    EXPECT_EQ(gDPY_EndDate, "");
    EXPECT_EQ(gDPY_NoofItem[2], 0) << "more than five items";
    EXPECT_EQ(gDPY_ItemQty[1][7], 3);
    EXPECT_EQ(gDPY_NoofHorse, 5);
    EXPECT_EQ(gDPY_Horse_Name[5], "E");
    EXPECT_EQ(gEVT_NoofGift[3], 3);
    EXPECT_EQ(gEVT_StartDate[3], "") << "only timed events have dates";
    EXPECT_EQ(gEVK_StartDate[1], "");
    EXPECT_EQ(gEVK_EndDate[1], dateIn(3600));

    ASSERT_TRUE(handle("U22", {"0", "3", "0", "0", "10", "77"}));
    EXPECT_EQ(gEVT_Finish[3], 1);
    EXPECT_EQ(gEVT_SortStr[3], "1007");
    EXPECT_EQ(gURG_NewHorse, 77);
}

// While the servers are away, under maintenance or answer nonsense. What the player wants then is asked about as ever.
TEST_F(Net, WhatNobodyAskedForFailsWithoutAWord) {
    const auto none = [](const Fields&) { return std::string("?\x04"); };
    const auto maintenance = [](const Fields& request) { return request[0] + "\x1fN T\x1f" "0\x1f" "30\x1f\x04"; };
    const auto nonsense = [](const Fields& request) { return request[0] + "\x1fN \x1f" "1\x1f\x04"; };
    for (const Server::Answer& answer : {Server::Answer(none), Server::Answer(maintenance), Server::Answer(nonsense)}) {
        server.answer = answer;
        NetProcessF::raiseUnasked("U09");
        finish();
        EXPECT_FALSE(NetProcessF::gConnectRetry);
        EXPECT_FALSE(MsgBoxF::gShowMsgBox);
    }
    run("U09");
    ASSERT_TRUE(NetProcessF::gConnectRetry);
    answerQuestion(0);

    // All that it chains is of its kind: the exchange brings the recruitment, whose reply is lost.
    server.answer = [&](const Fields& request) {
        return request[0] == "B02" ? none(request) : answers({"1", "2", "3", "4"})(request);
    };
    NetProcessF::raiseUnasked("U28");
    finish();
    EXPECT_EQ(server.requests.back()[0], "B02");
    EXPECT_FALSE(NetProcessF::gConnectRetry);
}

TEST_F(Net, RewardsRanksAndWeather) {
    using namespace NetProcessF;
    PubF::gUserItem.clear();
    ReadyEffectItem(1, 1, "6~1~10~2~20~3~30~4~1~5~1~6~1~", "~");
    EXPECT_EQ(gEffectItemNo[1], 100);
    EXPECT_EQ(gEffectItemNo[2], 101);
    EXPECT_EQ(gEffectItemNo[6], 4);
    EXPECT_EQ(PubF::gUserItem[6], 1) << "not shown, but given";
    ReadyEffectItem(0, 0, "1~40~5~", "~");
    EXPECT_EQ(gEffectItemNo[1], 40);

    for (int event : {4, 6, 19}) {
        RecordF::gRaceEvents_StartDate[event] = dateIn(-60);
        RecordF::gRaceEvents_EndDate[event] = dateIn(60);
    }
    PubF::gUserChampLevel = 1;
    PubF::gGRPID = 0;
    for (const char* rank : {"20", "12", "12"}) {
        PubF::gArr = {"3", "4", rank, "25", "1", "6", "2"};
        EXPECT_EQ(FillAllRanking(0), 7);
    }
    EXPECT_EQ(RecordF::gRaceEvents_OldRankNo[4], 20);
    const auto state = [](int event) { return RecordF::gRaceEvents_Register[event]; };
    EXPECT_EQ(state(1) + "," + state(4) + "," + state(6) + "," + state(8) + "," + state(19), "5,,6,0,1");

    PubF::gArr = {"3", "1000", "2", "1a", "2b", "3c"};
    ASSERT_EQ(raceInfoNextEnd(0), 6);
    EXPECT_EQ(UpdateRaceInfoNext(1, 0), 6);
    EXPECT_EQ(RaceF::gRaceInfoNext_Count[1][3], 999);
    EXPECT_EQ(RaceF::gRaceInfoNext_RacNo[1][3], 70);
    EXPECT_EQ(RaceF::gRaceInfoNext_Str[1][3], "3c");
}

TEST_F(Net, RowsOfATableOfColumns) {
    using namespace RoomListF;
    tables::clear(rooms);
    int pageStart = 0;
    for (const char* next : {"31", "0"}) {   // pages follow each other; a row that is cut short counts
        PubF::gArr = {next, "2", "1", "2", "3", "4", "5"};
        NetProcessF::ReplyReader in;
        in.read(pageStart);
        std::vector<int> added;
        for (int row : in.countedRows(rooms)) added.push_back(row);
        EXPECT_EQ(added, pageStart == 31 ? (std::vector{1, 2}) : (std::vector{3, 4}));
    }
    EXPECT_EQ(tables::size(rooms), 5);
    EXPECT_EQ(gRoomList_Type[4], 5);
    EXPECT_EQ(gRoomList_NoofUser[4], 0);
    tables::erase(rooms, 1);
    gRoomList_No[1] = 9;
    tables::reorder(rooms, PubF::SortArray_Int(gRoomList_No, 1));
    EXPECT_EQ(gRoomList_No[3], 9);
    EXPECT_EQ(gRoomList_NoofUser[3], 0);
    EXPECT_EQ(gRoomList_NoofUser[1], 3);
}

TEST_F(Net, SyndicatesAndFoals) {
    using namespace UserGroupF;
    PubF::gArr = numbered(41, {{4, "Ours"}, {37, "-9999"}, {38, "-20000"}});
    EXPECT_EQ(NetProcessF::FillGroupInfo(0), 41);
    EXPECT_EQ(gGroupInfo_Lost, 20);
    EXPECT_EQ(gGroupInfo_InviteOpen, 32);
    EXPECT_EQ(gGroupInfo_ChampStartDate, "");
    EXPECT_EQ(gGroupInfo_ChampEndDate, dateIn(-20000)) << "only -9999 stands for no date";
    EXPECT_EQ(gGroupInfo_ChanpPrize, "40");

    PubF::gArr = {"1", "9000", "50", "5", "77", "", "78", "Theirs"};
    ASSERT_TRUE(NetProcessF::FillGroupChampFightList());
    EXPECT_EQ(gGroupChampFight_GRP_Name1[1] + " " + gGroupChampFight_GRP_Name2[1], "Ours Theirs");
    PubF::gArr[0] = "2";
    EXPECT_FALSE(NetProcessF::FillGroupChampFightList());
    EXPECT_EQ(gGroupChampFight_Coin.size(), 2);

    BreedF::ClearBornHorseList();
    PubF::gArr = numbered(48, {{8, "1200"}, {9, "2400"}, {30, "5"}, {31, "3"}, {46, "0"}});
    EXPECT_EQ(NetProcessF::ChangeBornHorseInfo(0, 1, 0), 48);
    ASSERT_EQ(BreedF::gBHO_ID.size(), 2);
    EXPECT_EQ(BreedF::gBHO_Distance[1], 12002400);
    EXPECT_EQ(BreedF::gBHO_SortGrade[1], 503);
    EXPECT_EQ(BreedF::gBHO_StartDate[1], "");
    EXPECT_EQ(BreedF::gBHO_New[1], 47);
}

TEST_F(Net, SecretsStayOutOfTheLog) {
    testing::internal::CaptureStderr();
    UserInfoF::gUserOldPassword = "0ldSecret";
    UserInfoF::gUserNewPassword = "NewSecret";
    LoginScrF::gRecoverUserPWD = "Rec0very";
    for (const char* code : {"U01", "U02", "U03"}) {
        server.answer = answers({"Passw0rd", "LOGINCODE"});
        run(code);
        NetProcessF::gConnectRetry = false;
    }
    const std::string log = testing::internal::GetCapturedStderr();
    EXPECT_NE(log.find("NetConnect"), log.npos);
    for (const char* secret : {"Passw0rd", "LOGINCODE", "0ldSecret", "NewSecret", "Rec0very", "M "})
        EXPECT_EQ(log.find(secret), log.npos) << secret;
}
