// A local server of the test's own, on ports that nobody uses, which can be told to misbehave while it runs.
#pragma once
#include "harness/harness.h"

#include <string>
#include <string_view>

namespace harness {

class LocalServer {
public:
    explicit LocalServer(const std::string& accounts = {});   // the file in which it keeps them; none: only in memory
    ~LocalServer();
    LocalServer(const LocalServer&) = delete;
    LocalServer& operator=(const LocalServer&) = delete;

    std::string settings() const { return folder.path() + "/game.conf"; }   // leads a client here
    // A command as on its standard input; what it has printed up to its "ok", none when it doesn't know the command.
    std::string command(std::string_view line);
    // As after a crash: only the accounts file stays, and the game has to be opened anew.
    void restart();
    std::string violations() const;                 // what its clients did wrong

private:
    void start();
    void stop();
    std::string readLine();

    TemporaryFolder folder;
    std::string accountsFile;
    int process = -1, input = -1, output = -1;
    std::string pending;
};

}  // namespace harness
