// Starts and stops the local server.
#include "harness/local_server.h"

#include "engine/clock.h"

#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

namespace harness {

LocalServer::LocalServer(const std::string& accounts) : accountsFile(accounts) {
    writeSettings(folder);
    start();
}

void LocalServer::start() {
    const std::string& at = folder.path();
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "localserver";
    const std::string base = at + "/test.conf", game = settings(), violationsFile = at + "/violations";
    const std::string clock = std::to_string(std::int64_t(engine::clock::deviceAhead()));   // the client's and its own agree
    const std::string seed = std::to_string(engine::randomBelow(1'000'000'000));   // so its chances repeat with the client's
    std::vector<const char*> arguments{"localserver", "--settings", base.c_str(), "--free-ports", "--write-settings",
                                       game.c_str(), "--with-parent", "--clock", clock.c_str(), "--seed", seed.c_str()};
    if (!accountsFile.empty()) arguments.insert(arguments.end(), {"--accounts", accountsFile.c_str()});
    arguments.push_back(nullptr);
    int in[2], out[2];
    if (::pipe2(in, O_CLOEXEC) != 0 || ::pipe2(out, O_CLOEXEC) != 0) throw std::runtime_error("no pipes");
    process = ::fork();
    if (process == 0) {
        ::dup2(in[0], STDIN_FILENO);
        ::dup2(out[1], STDOUT_FILENO);
        ::dup2(::open(violationsFile.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600), STDERR_FILENO);
        ::execv(program.c_str(), const_cast<char**>(arguments.data()));
        std::_Exit(127);
    }
    ::close(in[0]);
    ::close(out[1]);
    input = in[1];
    output = out[0];
    if (readLine() != "ready") throw std::runtime_error("the local server doesn't start: " + violations());
}

LocalServer::~LocalServer() { stop(); }

void LocalServer::stop() {
    ::close(input);
    ::kill(process, SIGTERM);
    ::waitpid(process, nullptr, 0);
    ::close(output);
    pending.clear();
}

void LocalServer::restart() {
    stop();
    start();
}

std::string LocalServer::readLine() {
    while (true) {
        if (const auto end = pending.find('\n'); end != pending.npos) {
            const std::string line = pending.substr(0, end);
            pending.erase(0, end + 1);
            return line;
        }
        char buffer[4096];
        const ssize_t size = ::read(output, buffer, sizeof buffer);
        if (size <= 0) return {};
        pending.append(buffer, std::size_t(size));
    }
}

std::string LocalServer::command(std::string_view line) {
    const std::string sent = std::string(line) + "\n";
    if (::write(input, sent.data(), sent.size()) != ssize_t(sent.size())) return {};
    std::string printed;
    for (std::string answer = readLine(); answer != "ok"; answer = readLine()) {
        if (answer.empty() || answer == "what?") throw std::runtime_error("the local server doesn't know: " + std::string(line));
        printed += answer + "\n";
    }
    return printed;
}

std::string LocalServer::violations() const {
    std::ifstream in(folder.path() + "/violations");
    return {std::istreambuf_iterator<char>(in), {}};
}

}  // namespace harness
