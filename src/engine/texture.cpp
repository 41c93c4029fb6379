// Textures: the cache by path, the worker threads that decode or paint, and the way to the graphics card.
#include "engine/texture_data.h"

#include "engine/app.h"
#include "engine/log.h"
#include "engine/standins.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <SDL_image.h>
#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <utility>

namespace engine {

using Bytes = std::vector<std::uint8_t>;

struct PictureJob {
    std::string file;  // a file to decode, or else
    Standin standin;   // a picture to paint
    int width = 0, height = 0;
    std::atomic<bool> dropped = false;  // nobody waits for it any more
    std::atomic<bool> done = false;
    Bytes bytes;       // empty when the file turned out damaged
};

namespace {

constexpr int maxSide = 8192;
constexpr auto uploadBudget = std::chrono::milliseconds(4);
// Pictures that nobody has drawn for so many frames leave the card, the oldest first, while all of them take more bytes than
// this; the card's driver may need twice as much again.
constexpr std::uint32_t idleFrames = 30;
constexpr std::size_t earlyBytes = 24'000'000, otherBytes = 256'000'000;

struct ImageSize {
    int width = 0, height = 0;
    explicit operator bool() const { return width > 0 && height > 0 && width <= maxSide && height <= maxSide; }
};

ImageSize sceneSize() { return {std::clamp(int(sceneArea().width), 1, maxSide), std::clamp(int(sceneArea().height), 1, maxSide)}; }

ImageSize targetSize(int ownWidth) {
    const ImageSize scene = sceneSize();
    if (ownWidth <= 0) return scene;
    return {std::min(ownWidth, maxSide), std::clamp((scene.height * ownWidth + scene.width - 1) / scene.width, 1, maxSide)};
}

struct CloseSource {
    void operator()(SDL_RWops* source) const { SDL_RWclose(source); }
};
using Source = std::unique_ptr<SDL_RWops, CloseSource>;   // a picture's file, or its bytes in memory

// The size that a PNG or JPEG states, read without decoding it.
ImageSize imageSize(SDL_RWops* in) {
    std::uint8_t h[24] = {};
    const auto read = [&](std::size_t count) { return SDL_RWread(in, h, 1, count) == count; };
    if (!read(sizeof h)) return {};
    const auto big = [](const std::uint8_t* p, int count) {
        std::uint32_t value = 0;
        for (int i = 0; i < count; ++i) value = value << 8 | p[i];
        return int(std::min(value, 1u << 30));
    };
    if (!std::memcmp(h, "\x89PNG\r\n\x1a\n", 8)) return {big(h + 16, 4), big(h + 20, 4)};
    if (h[0] != 0xff || h[1] != 0xd8) return {};
    SDL_RWseek(in, 2, RW_SEEK_SET);
    while (read(4) && h[0] == 0xff) {
        const int length = big(h + 2, 2);
        const bool frame = h[1] >= 0xc0 && h[1] <= 0xcf && h[1] != 0xc4 && h[1] != 0xc8 && h[1] != 0xcc;
        if (frame) return read(5) ? ImageSize{big(h + 3, 2), big(h + 1, 2)} : ImageSize{};
        if (length < 2) return {};
        SDL_RWseek(in, length - 2, RW_SEEK_CUR);
    }
    return {};
}

// Decodes a PNG or JPEG, and nothing else, of exactly the size stated; empty when it is damaged.
Bytes decode(SDL_RWops* source, ImageSize size) {
    static const int decoders = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);   // once, before threads need them at the same time
    if (!source || !decoders) return {};
    SDL_RWseek(source, 0, RW_SEEK_SET);
    SDL_Surface* raw = IMG_isPNG(source) ? IMG_LoadPNG_RW(source) : IMG_LoadJPG_RW(source);
    SDL_Surface* surface = raw ? SDL_ConvertSurfaceFormat(raw, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
    SDL_FreeSurface(raw);
    Bytes bytes;
    if (surface && surface->w == size.width && surface->h == size.height) {
        const std::size_t row = std::size_t(size.width) * 4;
        bytes.resize(row * size.height);
        for (int y = 0; y < size.height; ++y)
            std::memcpy(&bytes[row * y], static_cast<std::uint8_t*>(surface->pixels) + std::size_t(surface->pitch) * y,
                        row);
    }
    SDL_FreeSurface(surface);
    return bytes;
}

// Clear pixels take the colour of a neighbour, so that no dark rim shows where a picture is drawn smaller or larger.
void spreadColour(std::uint8_t* pixels, int width, int height) {
    const int row = width * 4;
    for (int y = 0; y < height; ++y) {
        std::uint8_t* p = pixels + std::size_t(y) * row;
        for (int x = 0; x < width; ++x, p += 4) {
            if (p[3]) continue;   // its alpha
            if (x > 0 && p[3 - 4]) std::memcpy(p, p - 4, 3);
            else if (x + 1 < width && p[3 + 4]) std::memcpy(p, p + 4, 3);
            else if (y > 0 && p[3 - row]) std::memcpy(p, p - row, 3);
            else if (y + 1 < height && p[3 + row]) std::memcpy(p, p + row, 3);
        }
    }
}

// Adds copies of half the size, a quarter and so on behind the picture itself, for where it is drawn small. Workers do it,
// since a graphics card that is only software takes a quarter of a second to make them. Full-screen pictures are drawn
// at about their size and get none.
void addSmallerCopies(Bytes& bytes, int width, int height) {
    if (width * height > 1024 * 1024) return;
    std::size_t from = 0;
    for (; width >= 16 && height >= 16; width /= 2, height /= 2) {
        const std::size_t row = std::size_t(width) * 4, to = bytes.size();
        bytes.resize(to + std::size_t(width / 2) * (height / 2) * 4);
        std::uint8_t* out = &bytes[to];
        for (int y = 0; y + 1 < height; y += 2) {
            const std::uint8_t* p = &bytes[from + row * y];
            for (int x = 0; x + 1 < width; x += 2, p += 8, out += 4) {
                // What is clear has no say in the colour.
                const std::uint8_t* const four[] = {p, p + 4, p + row, p + row + 4};
                unsigned alpha = 0, sum[3] = {};
                for (const std::uint8_t* q : four) {
                    alpha += q[3];
                    for (int i = 0; i < 3; ++i) sum[i] += q[i] * q[3];
                }
                for (int i = 0; i < 3; ++i) out[i] = alpha ? std::uint8_t((sum[i] + alpha / 2) / alpha) : p[i];
                out[3] = std::uint8_t((alpha + 2) / 4);
            }
        }
        spreadColour(&bytes[to], width / 2, height / 2);
        from = to;
    }
}

void run(PictureJob& job) {
    if (job.file.empty()) job.bytes = paintStandin(job.standin);
    else job.bytes = decode(Source(SDL_RWFromFile(job.file.c_str(), "rb")).get(), {job.width, job.height});
    if (job.bytes.empty()) return;
    spreadColour(job.bytes.data(), job.width, job.height);
    addSmallerCopies(job.bytes, job.width, job.height);
}

class Workers {
public:
    Workers() {
        const int count = std::clamp(int(std::thread::hardware_concurrency()) - 1, 1, 4);
        for (int i = 0; i < count; ++i) threads.emplace_back([this] { work(); });
    }
    ~Workers() {
        {
            std::lock_guard lock(mutex);
            ending = true;
        }
        wake.notify_all();
        for (std::thread& thread : threads) thread.join();
    }
    void add(std::shared_ptr<PictureJob> job) {
        {
            std::lock_guard lock(mutex);
            queue.push_back(std::move(job));
        }
        wake.notify_one();
    }
    void wait(const PictureJob& job) {
        std::unique_lock lock(mutex);
        finished.wait(lock, [&] { return job.done.load(); });
    }

private:
    void work() {
        std::unique_lock lock(mutex);
        while (true) {
            wake.wait(lock, [this] { return ending || !queue.empty(); });
            if (ending) return;
            const std::shared_ptr<PictureJob> job = std::move(queue.front());
            queue.pop_front();
            lock.unlock();
            if (!job->dropped) run(*job);
            lock.lock();
            job->done = true;
            finished.notify_all();
        }
    }
    std::mutex mutex;
    std::condition_variable wake, finished;
    std::deque<std::shared_ptr<PictureJob>> queue;
    bool ending = false;
    std::vector<std::thread> threads;
};

std::unique_ptr<Workers> working;

Workers& workers() {
    if (!working) working = std::make_unique<Workers>();
    return *working;
}

// Static Texture fields of the program are destroyed after everything here, so this is never destroyed.
struct Store {
    std::unordered_map<std::string_view, Texture::Data*> byPath;  // keys live in the textures
    std::map<std::string, Texture::Data*, std::less<>> renderTextures;
    std::vector<Texture::Data*> loading, onCard, readOut;         // waiting for a job; holding GL names; with `pixels`
};

Store& store() {
    static Store& instance = *new Store;
    return instance;
}

bool contextLives() { return SDL_GL_GetCurrentContext() != nullptr; }

Texture hold(Texture::Data* data) {
    Texture texture;
    texture.data = data;
    ++data->users;
    return texture;
}

std::uint32_t frame = 0, calmFrames = 0;
bool missing = false;   // a picture in this frame, since its pixels are on their way

// The file of a path in assets/, with its size; none where there is none, or a damaged one.
std::shared_ptr<PictureJob> realPicture(std::string_view path) {
    if (path.empty() || path.find("..") != path.npos) return nullptr;
    for (const char* ending : {".png", ".jpg", ".jpeg"}) {
        const std::string file = assetFolder() + "/" + std::string(path) + ending;
        const Source in(SDL_RWFromFile(file.c_str(), "rb"));
        if (!in) continue;
        const ImageSize size = imageSize(in.get());
        if (!size) {
            logOnce("texture: damaged picture:", file);
            return nullptr;
        }
        auto job = std::make_shared<PictureJob>();
        job->file = file;
        job->width = size.width;
        job->height = size.height;
        return job;
    }
    return nullptr;
}

// How to make the pixels of a path again.
std::shared_ptr<PictureJob> source(std::string_view path) {
    if (auto real = realPicture(path)) return real;
    std::optional<Standin> standin = findStandin(path);
    if (!standin) return nullptr;
    prepareStandins();
    auto job = std::make_shared<PictureJob>();
    job->width = standin->width;
    job->height = standin->height;
    job->standin = std::move(*standin);
    return job;
}

void takeBytes(Texture::Data& data, Bytes&& bytes, const PictureJob& job) {
    data.bytes = std::move(bytes);
    if (!data.bytes.empty()) return;
    logOnce("texture: damaged picture:", job.file);
    data.bytes.resize(std::size_t(data.width) * data.height * 4);
}

void forgetJob(Texture::Data& data) {
    if (!data.job) return;
    data.job->dropped = true;
    data.job = nullptr;
    std::erase(store().loading, &data);
}

// How many pixels within its edges a picture is opaque: panels with round corners hide what lies behind them, too.
int solidWithin(const Texture::Data& data) {
    if (data.bytes.empty()) return -1;
    const auto opaque = [&](int inset) {
        for (int y = inset; y < data.height - inset; ++y) {
            const std::uint8_t* const from = &data.bytes[(std::size_t(y) * data.width + inset) * 4];
            std::uint8_t least = 255;
            for (std::size_t alpha = 3; alpha < std::size_t(data.width - 2 * inset) * 4; alpha += 4) least &= from[alpha];
            if (least != 255) return false;
        }
        return true;
    };
    constexpr int large = 200;
    if (opaque(0)) return 0;
    if (data.width < large || data.height < large) return -1;
    for (const int inset : {8, 16, 28, 44, 64}) {
        if (opaque(inset)) return inset;
    }
    return -1;
}

std::optional<Color> plainColour(const Texture::Data& data) {
    const std::size_t size = std::size_t(data.width) * std::size_t(data.height) * 4;
    if (data.bytes.size() < size || std::memcmp(data.bytes.data(), data.bytes.data() + 4, size - 4)) return std::nullopt;
    const auto part = [&](std::size_t i) { return float(data.bytes[i]) / 255; };
    return Color{part(0), part(1), part(2), part(3)};
}

// The part of a picture outside which it is clear, as fractions. People leave a third or more of their width free.
Rect shownPart(const Texture::Data& data) {
    const int width = data.width, height = data.height;
    if (data.opaque || data.bytes.empty()) return {0, 0, 1, 1};
    int left = width, right = 0, top = height, bottom = 0;
    for (int y = 0; y < height; ++y) {
        const std::uint8_t* const alpha = &data.bytes[std::size_t(y) * width * 4 + 3];
        int from = 0, to = width;
        while (from < width && !alpha[from * 4]) ++from;
        if (from == width) continue;
        while (!alpha[(to - 1) * 4]) --to;
        left = std::min(left, from), right = std::max(right, to);
        top = std::min(top, y), bottom = y + 1;
    }
    constexpr int edge = 4;                 // where the picture is drawn smaller, its edge is smoothed
    left = std::max(left - edge, 0), right = std::min(right + edge, width);
    top = std::max(top - edge, 0), bottom = std::min(bottom + edge, height);
    if (left >= right || top >= bottom) return {0, 0, 1, 1};
    const float w = float(width), h = float(height);
    return {float(left) / w, float(top) / h, float(right - left) / w, float(bottom - top) / h};
}

// Sends the bytes to the graphics card, or makes an empty target when there are none.
void toCard(Texture::Data& data) {
    GLint bound = 0;
    glGetIntegerv(GL_TEXTURE_BINDING_2D, &bound);
    if (!data.gl) {
        glGenTextures(1, &data.gl);
        store().onCard.push_back(&data);
    }
    data.solidWithin = solidWithin(data);
    data.opaque = data.solidWithin == 0;
    data.plain = plainColour(data);
    data.shown = shownPart(data);
    glBindTexture(GL_TEXTURE_2D, data.gl);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    int level = 0, width = data.width, height = data.height;
    std::size_t at = 0;
    do {
        glTexImage2D(GL_TEXTURE_2D, level++, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     data.bytes.empty() ? nullptr : &data.bytes[at]);
        at += std::size_t(width) * height * 4;
        width /= 2, height /= 2;
    } while (at < data.bytes.size());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, level - 1);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, level > 1 ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glBindTexture(GL_TEXTURE_2D, GLuint(bound));
    data.stale = false;
}

void makeTarget(Texture::Data& data) {
    toCard(data);
    GLint bound = 0;
    GLfloat clear[4];
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &bound);
    glGetFloatv(GL_COLOR_CLEAR_VALUE, clear);
    if (!data.framebuffer) glGenFramebuffers(1, &data.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, data.framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, data.gl, 0);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glClearColor(clear[0], clear[1], clear[2], clear[3]);
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(bound));
}

void leaveCard(Texture::Data& data) {
    if (data.gl && contextLives()) {
        glDeleteTextures(1, &data.gl);
        if (data.framebuffer) glDeleteFramebuffers(1, &data.framebuffer);
    }
    data.gl = data.framebuffer = 0;
}

void destroy(Texture::Data* data) {
    forgetJob(*data);
    Store& all = store();
    if (data->gl) std::erase(all.onCard, data);
    if (!data->pixels.empty()) std::erase(all.readOut, data);
    leaveCard(*data);
    if (!data->path.empty()) all.byPath.erase(data->path);
    if (data->bottomUp) std::erase_if(all.renderTextures, [&](const auto& entry) { return entry.second == data; });
    delete data;
}

// The pixels in main memory, waited for or made here and now where they are not.
const Bytes& bytesOf(Texture::Data& data) {
    if (!data.bytes.empty()) return data.bytes;
    std::shared_ptr<PictureJob> job = data.job;
    if (job) workers().wait(*job);
    else if ((job = source(data.path))) run(*job);
    if (job && job->width == data.width && job->height == data.height) {
        takeBytes(data, data.job ? Bytes(job->bytes) : std::move(job->bytes), *job);
    } else {
        data.bytes.resize(std::size_t(data.width) * data.height * 4);  // its file has gone or changed since
    }
    return data.bytes;
}

}  // namespace

// ---- The handle ----

Texture::Texture(const Texture& other) : data(other.data) {
    if (data) ++data->users;
}

Texture& Texture::operator=(Texture other) noexcept {
    std::swap(data, other.data);
    return *this;
}

Texture::~Texture() {
    if (data && --data->users == 0) destroy(data);
}

int Texture::width() const { return data ? data->width : 0; }
int Texture::height() const { return data ? data->height : 0; }
std::string_view Texture::path() const { return data ? std::string_view(data->path) : std::string_view(); }

void Texture::leavesEarly() {
    if (data) data->early = true;
}

std::span<Color> Texture::pixels() {
    if (!data || data->bottomUp) return {};
    if (data->pixels.empty()) {
        static const auto fraction = [] {
            std::array<float, 256> table;
            for (int i = 0; i < 256; ++i) table[i] = float(i) / 255;
            return table;
        }();
        const std::uint8_t* from = bytesOf(*data).data();
        data->pixels.resize(std::size_t(data->width) * data->height);
        store().readOut.push_back(data);
        for (int y = data->height - 1; y >= 0; --y) {
            Color* to = &data->pixels[std::size_t(y) * data->width];
            for (int x = 0; x < data->width; ++x, from += 4)
                to[x] = {fraction[from[0]], fraction[from[1]], fraction[from[2]], fraction[from[3]]};
        }
    }
    return data->pixels;
}

void Texture::upload() {
    if (!data || data->pixels.empty()) return;
    const auto byte = [](float v) { return std::uint8_t(v > 0 ? v < 1 ? v * 255 + 0.5f : 255 : 0); };  // NaN is 0
    forgetJob(*data);
    data->bytes.resize(data->pixels.size() * 4);
    std::uint8_t* to = data->bytes.data();
    for (int y = data->height - 1; y >= 0; --y) {
        const Color* from = &data->pixels[std::size_t(y) * data->width];
        for (int x = 0; x < data->width; ++x) {
            for (const float part : {from[x].r, from[x].g, from[x].b, from[x].a}) *to++ = byte(part);
        }
    }
    if (!data->path.empty()) addSmallerCopies(data->bytes, data->width, data->height);
    data->pixels = std::vector<Color>();
    std::erase(store().readOut, data);
    data->changed = data->stale = true;
}

// ---- Making textures ----

Texture loadTexture(std::string_view path) {
    Store& all = store();
    if (const auto found = all.byPath.find(path); found != all.byPath.end()) return hold(found->second);
    const std::shared_ptr<PictureJob> job = source(path);
    if (!job) return {};
    auto* data = new Texture::Data;
    data->width = job->width;
    data->height = job->height;
    data->path = path;
    all.byPath.emplace(data->path, data);
    return hold(data);
}

bool isReal(std::string_view path) { return realPicture(path) != nullptr; }

Texture createTexture(int width, int height) {
    if (width < 1 || height < 1 || width > maxSide || height > maxSide) return {};
    auto* data = new Texture::Data;
    data->width = width;
    data->height = height;
    data->bytes.resize(std::size_t(width) * height * 4);
    data->changed = data->stale = true;
    return hold(data);
}

Image decodeImage(std::span<const std::byte> bytes) {
    const Source source(SDL_RWFromConstMem(bytes.data(), int(bytes.size())));
    const ImageSize size = source ? imageSize(source.get()) : ImageSize();
    Image image{size.width, size.height, {}};
    if (size) image.bytes = decode(source.get(), size);
    if (!image.bytes.empty()) spreadColour(image.bytes.data(), size.width, size.height);
    return image;
}

std::vector<Image> readImages(std::span<const std::string> paths) {
    std::vector<std::shared_ptr<PictureJob>> jobs;
    for (const std::string& path : paths) {
        if (jobs.emplace_back(source(path))) workers().add(jobs.back());
    }
    std::vector<Image> images;
    for (const auto& job : jobs) {
        Image& image = images.emplace_back();
        if (!job) continue;
        workers().wait(*job);
        if (job->bytes.empty()) {
            logOnce("texture: damaged picture:", job->file);
            continue;
        }
        image = {job->width, job->height, std::move(job->bytes)};
        image.bytes.resize(std::size_t(image.width) * image.height * 4);   // without the smaller copies
    }
    return images;
}

Texture textureOf(Image image) {
    if (image.bytes.empty()) return {};
    Texture texture = createTexture(image.width, image.height);
    addSmallerCopies(image.bytes, image.width, image.height);
    texture.data->bytes = std::move(image.bytes);
    texture.data->changed = false;           // the card's copy is enough: those of twenty runners take 200 MB
    return texture;
}

Texture renderTexture(std::string_view name, int width) {
    Store& all = store();
    if (const auto found = all.renderTextures.find(name); found != all.renderTextures.end()) return hold(found->second);
    auto* data = new Texture::Data;
    data->ownWidth = width;
    data->width = targetSize(width).width;
    data->height = targetSize(width).height;
    data->bottomUp = true;
    all.renderTextures.emplace(name, data);
    if (contextLives()) makeTarget(*data);
    return hold(data);
}

// ---- Towards the screen ----

unsigned drawable(Texture::Data& data) {
    data.drawn = frame;
    if ((data.gl && !data.stale) || !contextLives()) return data.gl;
    if (data.bottomUp) makeTarget(data);
    else if (!data.bytes.empty()) {
        toCard(data);
        if (!data.changed) data.bytes = Bytes();   // "= {}" would keep the memory
    } else if (!data.job && (data.job = source(data.path))) {
        store().loading.push_back(&data);
        workers().add(data.job);
    }
    if (!data.gl && data.job) missing = true;
    return data.gl;
}

bool prepare(const Texture& texture) { return !texture || !drawsFrames() || drawable(*texture.data); }

void awaitPictures() { calmFrames = 0; }

bool picturesSettled() { return calmFrames > 1 || !drawsFrames(); }

static void makeRoom(bool early, std::size_t most) {
    std::vector<Texture::Data*> idle;
    std::size_t bytes = 0;
    for (Texture::Data* data : store().onCard) {
        if (data->path.empty() || data->changed || data->early != early) continue;   // what can't be made again stays
        bytes += std::size_t(data->width) * std::size_t(data->height) * 4;
        if (frame - data->drawn > idleFrames) idle.push_back(data);
    }
    if (bytes <= most) return;
    std::ranges::sort(idle, {}, &Texture::Data::drawn);
    for (Texture::Data* data : idle) {
        if (bytes <= most) return;
        bytes -= std::size_t(data->width) * std::size_t(data->height) * 4;
        leaveCard(*data);
        std::erase(store().onCard, data);
    }
}

// Sends what the workers have finished to the graphics card, within the time that a frame has for it.
static void takeLoaded() {
    const auto end = std::chrono::steady_clock::now() + uploadBudget;
    std::vector<Texture::Data*>& loading = store().loading;
    for (std::size_t i = 0; i < loading.size();) {
        Texture::Data& data = *loading[i];
        // Who scrolls quickly past many pictures waits for those in view only, and the others take no memory.
        if (data.early && frame - data.drawn > idleFrames) {
            forgetJob(data);
            continue;
        }
        if (!data.job->done) {
            ++i;
            continue;
        }
        const std::shared_ptr<PictureJob> job = std::move(data.job);
        loading.erase(loading.begin() + std::ptrdiff_t(i));
        if (data.width != job->width || data.height != job->height) job->bytes = {};  // another file since
        takeBytes(data, std::move(job->bytes), *job);
        drawable(data);
        if (std::chrono::steady_clock::now() >= end) return;
    }
}

void stepTextures() {
    for (Texture::Data* data : store().readOut) data->pixels = std::vector<Color>();
    store().readOut.clear();
    if (!contextLives()) return;
    ++frame;
    calmFrames = std::exchange(missing, false) || !store().loading.empty() ? 0 : calmFrames + 1;
    if (frame % 32 == 0) {
        makeRoom(true, earlyBytes);
        makeRoom(false, otherBytes);
    }
    for (const auto& [name, data] : store().renderTextures) {
        const ImageSize size = targetSize(data->ownWidth);
        if (data->gl && data->width == size.width && data->height == size.height) continue;
        data->width = size.width;
        data->height = size.height;
        makeTarget(*data);
    }
    takeLoaded();
}

void finishTextures() {
    while (contextLives() && !store().loading.empty()) {
        workers().wait(*store().loading.front()->job);
        takeLoaded();
    }
}

std::size_t pictureBytes() {
    const auto size = [](const Texture::Data* data) { return std::size_t(data->width) * std::size_t(data->height) * 4; };
    std::size_t all = 0;
    for (const Texture::Data* data : store().onCard) all += size(data) + (data->path.empty() ? data->bytes.capacity() : 0);
    for (const Texture::Data* data : store().loading) all += size(data);
    for (const auto& [path, data] : store().byPath) all += data->bytes.capacity();
    return all;
}

void closeTextures() {
    working.reset();     // the program may end now, and what they paint with must outlive them
    while (!store().loading.empty()) forgetJob(*store().loading.back());
    for (Texture::Data* data : store().onCard) {
        leaveCard(*data);
        data->stale = data->changed;
    }
    store().onCard.clear();
}

}  // namespace engine
