// The device: files, languages, links, downloads.
#include "engine/device.h"

#include "engine/log.h"
#include "engine/settings.h"
#include "engine/texture_data.h"

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <curl/curl.h>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <list>
#include <random>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <utility>

extern char** environ;

namespace engine::device {
namespace {

std::string folder;
std::string deviceId;
std::string captureName;
Language chosen = Language::Other;
std::string chosenName;                     // "" = the system's own
bool background = true;

constexpr std::size_t largestDownload = 8 << 20;

// A picture on its way from the web or from a file, with a worker of its own.
struct Incoming {
    std::thread worker;
    std::atomic<bool> finished{false}, cancelled{false};
    std::string source;
    Image picture;
    std::function<void(Texture)> done;
};
std::list<Incoming> incoming;

// A name that leads out of the data folder is no name.
std::string pathOf(std::string_view name) {
    if (name.empty() || name == "." || name == ".." || name.find('/') != std::string_view::npos ||
        name.find('\0') != std::string_view::npos)
        return {};
    return folder + "/" + std::string(name);
}

struct Named {
    const char *locale, *name;
    Language language;
};
// The first row that begins the locale counts.
constexpr Named languages[] = {
    {"zh_TW", "ChineseTraditional", Language::ChineseTraditional},
    {"zh_HK", "ChineseTraditional", Language::ChineseTraditional},
    {"zh_MO", "ChineseTraditional", Language::ChineseTraditional},
    {"zh_CN", "ChineseSimplified", Language::ChineseSimplified},
    {"zh_SG", "ChineseSimplified", Language::ChineseSimplified},
    {"zh", "Chinese", Language::Chinese},
    {"ja", "Japanese", Language::Japanese},
    {"es", "Spanish", Language::Spanish},
    {"en", "English", Language::Other},
    {"fr", "French", Language::Other},
    {"de", "German", Language::Other},
    {"it", "Italian", Language::Other},
    {"ko", "Korean", Language::Other},
    {"pt", "Portuguese", Language::Other},
    {"ru", "Russian", Language::Other},
};

const Named& systemLanguage() {
    std::string_view locale;
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (value && *value) {
            locale = value;
            break;
        }
    }
    static constexpr Named unknown{"", "Unknown", Language::Other};
    const auto found = std::ranges::find_if(languages, [&](const Named& row) { return locale.starts_with(row.locale); });
    return found == std::end(languages) ? unknown : *found;
}

// Starts a program of the desktop with one argument, without a shell, and doesn't wait for it. It may outlive the game:
// it gets none of the game's files and pipes, and a session of its own, which the terminal's Ctrl+C doesn't reach.
bool start(const char* program, const std::string& argument) {
    char* arguments[] = {const_cast<char*>(program), const_cast<char*>(argument.c_str()), nullptr};
    posix_spawn_file_actions_t files;
    posix_spawnattr_t session;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
    posix_spawnattr_init(&session);
    posix_spawnattr_setflags(&session, POSIX_SPAWN_SETSID);
    pid_t child = 0;
    const bool started = posix_spawnp(&child, program, &files, &session, arguments, environ) == 0;
    posix_spawnattr_destroy(&session);
    posix_spawn_file_actions_destroy(&files);
    if (!started) return false;
    std::thread([child] { waitpid(child, nullptr, 0); }).detach();   // or it stays as a zombie once it has ended
    return true;
}

std::size_t collect(char* data, std::size_t size, std::size_t count, void* target) {
    auto& bytes = *static_cast<std::string*>(target);
    if (bytes.size() + size * count > largestDownload) return 0;   // ends the download as failed
    bytes.append(data, size * count);
    return size * count;
}

int stopWhenCancelled(void* download, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    return static_cast<Incoming*>(download)->cancelled ? 1 : 0;
}

void fetch(Incoming& download) {
    std::string bytes;
    CURL* curl = curl_easy_init();
    curl_easy_setopt(curl, CURLOPT_URL, download.source.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, 20L);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);              // a name that nobody resolves doesn't hold up the game's end
    curl_easy_setopt(curl, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, collect);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &bytes);
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, stopWhenCancelled);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &download);
    if (curl_easy_perform(curl) == CURLE_OK) download.picture = decodeImage(std::as_bytes(std::span(bytes)));
    curl_easy_cleanup(curl);
}

void read(Incoming& file) {
    std::ifstream in(file.source, std::ios::binary);
    const std::string bytes(std::istreambuf_iterator<char>(in), {});
    file.picture = decodeImage(std::as_bytes(std::span(bytes)));
}

void receive(std::string source, void (*get)(Incoming&), std::function<void(Texture)> done) {
    Incoming& picture = incoming.emplace_back();
    picture.source = std::move(source);
    picture.done = std::move(done);
    picture.worker = std::thread([&picture, get] {
        if (get) get(picture);
        picture.finished = true;
    });
}

}  // namespace

std::string uniqueId() {
    constexpr std::size_t length = 32;
    std::string& id = deviceId;
    if (id.size() == length || (readFile("device-id", id) && id.size() == length)) return id;
    id.clear();
    std::random_device chance;
    while (id.size() < length) id += "0123456789abcdef"[chance() % 16];
    const int fd = ::open(pathOf("device-id").c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (fd < 0 || ::write(fd, id.data(), id.size()) != ssize_t(id.size())) log("device: can't keep the device id in", folder);
    if (fd >= 0) ::close(fd);
    return id;
}

std::string languageName() { return chosenName.empty() ? systemLanguage().name : chosenName; }
Language language() { return chosenName.empty() ? systemLanguage().language : chosen; }
void setLanguage(Language language, std::string_view name) {
    chosen = language;
    chosenName = name;
}

void setSleepTimeout(int) {}   // a desktop's own settings decide
void setMultiTouch(bool) {}
void setQuality(int) {}
void setRunInBackground(bool enabled) { background = enabled; }
bool runsInBackground() { return background; }

bool fileExists(std::string_view name) {
    const std::string path = pathOf(name);
    std::error_code error;
    return !path.empty() && std::filesystem::is_regular_file(path, error);
}

bool readFile(std::string_view name, std::string& content) {
    if (!fileExists(name)) return false;
    std::ifstream in(pathOf(name), std::ios::binary);
    if (!in) return false;
    content.assign(std::istreambuf_iterator<char>(in), {});
    return true;
}

bool deleteFile(std::string_view name) {
    std::error_code error;
    return fileExists(name) && std::filesystem::remove(pathOf(name), error);
}

void readPicture(std::string_view name, std::function<void(Texture)> done) { receive(pathOf(name), read, std::move(done)); }

void captureScreen(std::string_view name) { captureName = pathOf(name); }
std::string takeCapture() { return std::exchange(captureName, {}); }

bool shareFile(std::string_view name, std::string_view) {
    if (!fileExists(name)) return false;
    if (!services::outcomes().linkOpens) return false;
    return setting("open_links", "yes") != "yes" || start("xdg-open", pathOf(name));
}

bool openLink(std::string_view url) {
    const bool allowed = url.starts_with("https://") || url.starts_with("http://") || url.starts_with("fb://");
    if (!allowed || std::ranges::any_of(url, [](unsigned char c) { return c <= ' ' || c == 127; })) {
        log("device: not a link:", url);
        return false;
    }
    services::noteLink(url);
    if (!services::outcomes().linkOpens) return false;
    return setting("open_links", "yes") != "yes" || start("xdg-open", std::string(url));
}

void downloadPicture(std::string_view url, std::function<void(Texture)> done) {
    receive(std::string(url), services::outcomes().download ? fetch : nullptr, std::move(done));
}

void openDevice(const std::string& dataFolder) {
    folder = dataFolder;
    deviceId.clear();
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    curl_global_init(CURL_GLOBAL_DEFAULT);
}

void stepDevice() {
    services::step();
    for (auto at = incoming.begin(); at != incoming.end();) {
        if (!at->finished) {
            ++at;
            continue;
        }
        at->worker.join();
        const auto done = std::move(at->done);
        Image picture = std::move(at->picture);
        if (picture.bytes.empty()) log("device: no picture came from", at->source.substr(0, at->source.find('?')));
        at = incoming.erase(at);
        done(textureOf(std::move(picture)));
    }
}

bool awaitsPicture() { return !incoming.empty(); }

void closeDevice() {
    for (Incoming& picture : incoming) picture.cancelled = true;
    for (Incoming& picture : incoming) picture.worker.join();
    incoming.clear();
    curl_global_cleanup();
}

}  // namespace engine::device
