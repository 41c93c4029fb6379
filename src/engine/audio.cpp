// Sound clips and sources. A worker thread decodes the clips; sound_card.cpp lets them sound.
#include "engine/audio.h"

#include "engine/app.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/sound_card.h"
#include "engine/standins.h"

#include <SDL.h>
#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <sndfile.hh>
#include <thread>
#include <utility>
#include <vector>

namespace engine {
namespace {

using soundcard::sampleRate;

struct Clip {
    std::string path, file;               // file: "" when there is none
    std::shared_ptr<const Score> score;   // then a stand-in may have its notes here
    std::atomic<bool> decoded{false};
    std::vector<std::int16_t> samples;    // none where nobody hears them; written before `decoded`, like the next one
    double seconds = 0;
    bool asked = false;                   // somebody prepares it or has done so
    double needed = 0;                    // when it was last asked for or played, on the real clock
};

struct Source {
    Object object;
    std::uint32_t generation = 0;
    bool used = false;
    int clip = 0;                         // what play() plays
    int current = 0;                      // what plays now or waits for its decoding; 0: silent
    float volume = 1;
    bool sounding = false;
    double end = 0;                       // on the real clock; of a clip that goes round, the end of this round
    bool over = false;                    // a frame has seen that end
};

std::deque<Clip> clips(1);                // [0] is the empty clip
std::map<std::string, int, std::less<>> clipNumbers;
std::vector<Source> sources;
int lastPlayed = 0;
bool opened = false;
bool unheard = false;                     // in tests: there is no card, and stand-ins have a length but no samples
std::optional<double> heldSince;          // on the real clock, while the app stands still

std::thread decoder;
std::mutex mutex;
std::condition_variable wake;
std::deque<int> waiting;
bool closing = false;

std::string findFile(std::string_view path) {
    for (const char* ending : {".ogg", ".wav", ".mp3"}) {
        std::string file = assetFolder() + "/" + std::string(path) + ending;
        if (std::error_code error; std::filesystem::is_regular_file(file, error)) return file;
    }
    return {};
}

// What the card gets of a file; nothing when it is damaged.
std::vector<std::int16_t> readSamples(const std::string& path) {
    SndfileHandle file(path);
    if (file.error()) return {};
    constexpr int part = 4096;                // since a damaged file may promise more than it has
    std::vector<float> samples, next(part * std::size_t(file.channels()));
    while (const sf_count_t count = file.readf(next.data(), part)) {
        samples.insert(samples.end(), next.begin(), next.begin() + count * file.channels());
    }
    SDL_AudioCVT change;                      // all at once: piece by piece it would crack
    if (SDL_BuildAudioCVT(&change, AUDIO_F32SYS, Uint8(file.channels()), file.samplerate(),
                          AUDIO_S16SYS, 2, sampleRate) < 0) return {};
    change.len = int(samples.size() * sizeof(float));
    samples.resize(samples.size() * std::size_t(change.len_mult));
    change.buf = reinterpret_cast<Uint8*>(samples.data());
    SDL_ConvertAudio(&change);
    const auto* changed = reinterpret_cast<const std::int16_t*>(change.buf);
    return {changed, changed + change.len_cvt / 4 * 2};
}

void prepare(Clip& clip) {
    clip.samples = clip.file.empty() ? playScore(*clip.score) : readSamples(clip.file);
    if (clip.samples.empty()) log("audio: damaged file", clip.file);
    clip.seconds = double(clip.samples.size()) / 2 / sampleRate;
}

void decodeClips() {
    std::unique_lock lock(mutex);
    while (true) {
        wake.wait(lock, [] { return closing || !waiting.empty(); });
        if (closing) return;
        Clip& clip = clips[std::size_t(waiting.front())];   // a deque never moves its elements when it grows
        waiting.pop_front();
        lock.unlock();
        prepare(clip);
        clip.decoded = true;
        lock.lock();
    }
}

Source* find(const AudioSource& handle) {
    if (handle.index >= sources.size()) return nullptr;
    Source& source = sources[handle.index];
    return source.used && source.generation == handle.generation && source.object ? &source : nullptr;
}

int numberOf(const Source& source) { return int(&source - sources.data()); }

// A stand-in made to be repeated: it goes on without a seam when it is asked for again in the frame after its end.
bool goesRound(const Source& source) {
    const Clip& clip = clips[std::size_t(source.current)];
    return clip.score && clip.score->loops;
}

void silence(Source& source) {
    if (source.sounding) soundcard::cut(numberOf(source));
    source.sounding = false;
    source.current = 0;
}

void ask(int number, Clip& clip, bool first) {   // with the lock held
    if (clip.asked && !std::erase(waiting, number)) return;
    clip.asked = true;
    clip.needed = clock::realTime();
    first ? waiting.push_front(number) : waiting.push_back(number);
    wake.notify_one();
}

// Music, above all. How long a file is shows when it is decoded.
bool isLong(const Clip& clip) { return (clip.score ? clip.score->seconds : clip.seconds) > 8; }

// Clips are made ready when they are loaded, but for most stand-ins of music: those when they are played.
void askEarly(int number, Clip& clip) {   // with the lock held
    if (!clip.decoded && !clip.asked && !(clip.score && isLong(clip) && !clip.score->soon)) ask(number, clip, false);
}

// Finds out what the clip plays.
void resolve(int number, Clip& clip) {   // with the lock held, or before the decoder runs
    clip.file = findFile(clip.path);
    clip.score = clip.file.empty() ? findScore(clip.path) : nullptr;
    clip.asked = false;
    if (clip.score && unheard) clip.seconds = clip.score->seconds;
    clip.decoded = clip.file.empty() && (!clip.score || unheard);
    askEarly(number, clip);
}

// Begins the clip, or leaves it waiting until it is decoded.
void begin(Source& source) {
    const Clip& clip = clips[std::size_t(source.current)];
    if (!clip.decoded) return;
    if (clip.seconds <= 0) {
        source.current = 0;
        return;
    }
    if (!clip.samples.empty()) soundcard::begin(numberOf(source), clip.samples, goesRound(source), source.volume);
    source.sounding = true;
    source.over = false;
    source.end = clock::realTime() + clip.seconds;
}

void start(Source& source, int clip) {
    if (source.sounding && clip == source.current && goesRound(source) && clock::realTime() >= source.end) {
        source.end += clips[std::size_t(clip)].seconds;
        source.over = false;
        return;
    }
    silence(source);
    if (clip == 0) return;
    lastPlayed = clip;
    source.current = clip;
    if (!clips[std::size_t(clip)].decoded) {
        std::lock_guard lock(mutex);
        ask(clip, clips[std::size_t(clip)], true);
    }
    begin(source);
}

// Music takes much memory and is soon ready again, so it leaves when nobody has played it for a minute.
void forgetMusic() {
    const double now = clock::realTime();
    for (const Source& source : sources) clips[std::size_t(source.current)].needed = now;
    for (Clip& clip : clips) {
        if (!clip.decoded || clip.samples.empty() || !isLong(clip) || now - clip.needed < 60) continue;
        if (soundcard::sounds(clip.samples)) continue;       // what was cut off does as long as the card stands still
        clip.decoded = clip.asked = false;
        clip.samples = std::vector<std::int16_t>();   // "= {}" would keep the memory
    }
}

}  // namespace

AudioClip loadClip(std::string_view path) {
    std::lock_guard lock(mutex);
    if (const auto found = clipNumbers.find(path); found != clipNumbers.end()) {
        askEarly(found->second, clips[std::size_t(found->second)]);
        return {found->second};
    }
    const int number = int(clips.size());
    clipNumbers.emplace(path, number);
    Clip& clip = clips.emplace_back();
    clip.path = path;
    clip.decoded = true;
    if (!opened) return {number};
    resolve(number, clip);
    if (clip.file.empty() && !clip.score) mistake("a clip without a file or a row in assets/sounds.txt:", path);
    return {number};
}

AudioSource::operator bool() const { return find(*this) != nullptr; }

void AudioSource::playOnce(AudioClip clip, float volume) {
    if (Source* source = find(*this)) {
        source->volume = volume;
        start(*source, clip.id);
    }
}

void AudioSource::setClip(AudioClip clip) {
    if (Source* source = find(*this)) source->clip = clip.id;
}

void AudioSource::setVolume(float volume) {
    Source* source = find(*this);
    if (!source || source->volume == volume) return;
    source->volume = volume;
    soundcard::setVolume(numberOf(*source), volume);
}

float AudioSource::volume() const {
    const Source* source = find(*this);
    return source ? source->volume : 0;
}

void AudioSource::play() {
    if (Source* source = find(*this)) start(*source, source->clip);
}

void AudioSource::stop() {
    if (Source* source = find(*this)) silence(*source);
}

bool AudioSource::playing() const {
    const Source* source = find(*this);
    return source && source->current != 0 && (!source->sounding || clock::realTime() < source->end);
}

AudioSource addAudioSource(Object object) {
    if (!object) return {};
    std::size_t index = 0;
    while (index < sources.size() && sources[index].used) ++index;
    if (index == sources.size()) {
        sources.emplace_back();
    }
    static std::uint32_t generation = 0;      // never the same twice, so that no old handle fits
    sources[index] = {.object = object, .generation = ++generation, .used = true};
    return {std::uint32_t(index), generation};
}

std::string_view lastPlayedClip() { return clips[std::size_t(lastPlayed)].path; }

void openAudio() {
    const char* driver = SDL_GetHint(SDL_HINT_AUDIODRIVER);
    unheard = driver && std::string_view(driver) == "dummy";
    opened = true;
    for (std::size_t number = 1; number < clips.size(); ++number) {   // handles from before the last end stay good
        resolve(int(number), clips[number]);
    }
    closing = false;
    decoder = std::thread(decodeClips);
    if (!unheard) soundcard::open();
}

void stepAudio() {
    for (Source& source : sources) {
        if (!source.used) continue;
        if (!source.object) {
            silence(source);
            source.used = false;
        } else if (source.current && !source.sounding) {
            begin(source);
        } else if (source.sounding && clock::realTime() >= source.end) {
            if (!goesRound(source)) source.sounding = false, source.current = 0;   // the card may be a little behind
            else if (std::exchange(source.over, true)) silence(source);
        }
    }
    forgetMusic();
}

void holdAudio(bool now) {
    if (heldSince.has_value() == now) return;
    soundcard::hold(now);
    if (now) {
        heldSince = clock::realTime();
        return;
    }
    for (Source& source : sources) source.end += clock::realTime() - *heldSince;
    heldSince.reset();
}

void closeAudio() {
    if (!opened) return;
    opened = false;
    heldSince.reset();
    {
        std::lock_guard lock(mutex);
        closing = true;
        waiting.clear();
        wake.notify_one();
    }
    soundcard::close();
    decoder.join();
    for (Clip& clip : clips) {
        clip.samples = std::vector<std::int16_t>();
        clip.seconds = 0;
        clip.decoded = true;
    }
    sources.clear();
    lastPlayed = 0;
}

}  // namespace engine
