// Sound clips and sources. SDL_mixer reads the files and keeps the sound card; a worker thread decodes the clips, and
// the card's thread mixes what sounds.
#include "engine/audio.h"

#include "engine/app.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/standins.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <span>
#include <thread>
#include <utility>
#include <vector>

namespace engine {
namespace {

constexpr int sampleRate = 44100;         // 16-bit stereo, as the card is opened

struct Clip {
    std::string path, file;               // file: "" when there is none
    std::shared_ptr<const Score> score;   // then a stand-in may have its notes here
    std::atomic<bool> decoded{false};
    Mix_Chunk* chunk = nullptr;           // of a file; written before `decoded`, like the next three
    std::vector<std::int16_t> made;       // of a stand-in
    std::span<const std::int16_t> samples;   // either's; none where nobody hears them
    double seconds = 0;
    bool asked = false;                   // somebody prepares it or has done so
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
bool opened = false, unheard = false;     // unheard: without a sound card stand-ins are only as long as they would be
double heldSince = 0;

// A clip that sounds. No loudness ever jumps, which would crack: what is cut off dies away while the next clip begins.
struct Voice {
    int source;
    std::span<const std::int16_t> samples;
    bool goesRound;
    float volume, now;                    // `now` follows the volume
    std::size_t at = 0;
    bool cut = false;
};
std::mutex voicesMutex;
std::vector<Voice> voices;
bool held = false;
std::vector<float> sum;                   // what the card gets next: its thread's own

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

void prepare(Clip& clip) {
    if (!clip.file.empty()) {
        clip.chunk = Mix_LoadWAV(clip.file.c_str());
        if (!clip.chunk) return log("audio: damaged file", clip.file);
        clip.samples = {reinterpret_cast<const std::int16_t*>(clip.chunk->abuf), clip.chunk->alen / 4 * 2};
    } else {
        clip.made = playScore(*clip.score);
        clip.samples = clip.made;
    }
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

// The sound card's thread asks for the next moment.
void mix(void*, Uint8* stream, int bytes) {
    constexpr float slope = 1 / (0.015f * sampleRate);    // from silent to full in 15 ms
    sum.assign(std::size_t(bytes) / 2, 0);
    std::lock_guard lock(voicesMutex);
    for (Voice& voice : voices) {
        const float wanted = voice.cut || held ? 0 : std::clamp(voice.volume, 0.f, 1.f);
        for (std::size_t i = 0; i < sum.size() && voice.at < voice.samples.size(); i += 2) {
            voice.now += std::clamp(wanted - voice.now, -slope, slope);
            if (held && voice.now == 0) break;            // it will go on from here
            sum[i] += voice.now * voice.samples[voice.at];
            sum[i + 1] += voice.now * voice.samples[voice.at + 1];
            voice.at += 2;
            if (voice.goesRound && voice.at == voice.samples.size()) voice.at = 0;
        }
    }
    std::erase_if(voices, [](const Voice& voice) {
        return voice.at == voice.samples.size() || (voice.cut && voice.now == 0);
    });
    std::ranges::transform(sum, reinterpret_cast<std::int16_t*>(stream),
                           [](float sample) { return std::int16_t(std::clamp(sample, -32768.f, 32767.f)); });
}

int numberOf(const Source& source) { return int(&source - sources.data()); }

// The voice that plays for the source, if any does.
template <class Change>
void changeVoice(const Source& source, Change&& change) {
    std::lock_guard lock(voicesMutex);
    for (Voice& voice : voices) {
        if (voice.source == numberOf(source) && !voice.cut) change(voice);
    }
}

// A stand-in made to be repeated: it goes on without a seam when it is asked for again in the frame after its end.
bool goesRound(const Source& source) {
    const Clip& clip = clips[std::size_t(source.current)];
    return clip.score && clip.score->loops;
}

void silence(Source& source) {
    if (source.sounding) changeVoice(source, [](Voice& voice) { voice.cut = true; });
    source.sounding = false;
    source.current = 0;
}

void ask(int number, Clip& clip, bool first) {   // with the lock held
    if (clip.asked && !std::erase(waiting, number)) return;
    clip.asked = true;
    first ? waiting.push_front(number) : waiting.push_back(number);
    wake.notify_one();
}

// Finds out what the clip plays. Short ones are made ready at once, stand-ins of music when they are first played.
void resolve(int number, Clip& clip) {   // with the lock held
    clip.file = findFile(clip.path);
    clip.score = clip.file.empty() ? findScore(clip.path) : nullptr;
    clip.asked = false;
    if (clip.score && unheard) clip.seconds = clip.score->seconds;
    clip.decoded = clip.file.empty() && (!clip.score || unheard);
    if (!clip.decoded && !(clip.score && clip.score->seconds > 8 && !clip.score->soon)) ask(number, clip, false);
}

// Begins the clip, or leaves it waiting until it is decoded.
void begin(Source& source) {
    const Clip& clip = clips[std::size_t(source.current)];
    if (!clip.decoded) return;
    if (clip.seconds <= 0) {
        source.current = 0;
        return;
    }
    if (!clip.samples.empty()) {
        // One that goes round begins in the middle of its echo.
        const bool round = goesRound(source);
        std::lock_guard lock(voicesMutex);
        voices.push_back({numberOf(source), clip.samples, round, source.volume, round ? 0 : source.volume});
    }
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

}  // namespace

AudioClip loadClip(std::string_view path) {
    if (const auto found = clipNumbers.find(path); found != clipNumbers.end()) return {found->second};
    const int number = int(clips.size());
    clipNumbers.emplace(path, number);
    std::lock_guard lock(mutex);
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
    changeVoice(*source, [volume](Voice& voice) { voice.volume = volume; });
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
    const auto open = [] {
        return SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
               Mix_OpenAudioDevice(sampleRate, AUDIO_S16SYS, 2, 1024, nullptr, 0) == 0;
    };
    opened = open();
    if (!opened) {
        // Without a sound card the dummy driver keeps everything else as it is.
        log("audio: no sound card:", SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        opened = open();
    }
    if (!opened) return log("audio: stays silent:", SDL_GetError());
    const char* driver = SDL_GetCurrentAudioDriver();
    unheard = driver && std::string_view(driver) == "dummy";
    Mix_AllocateChannels(0);
    Mix_HookMusic(mix, nullptr);
    for (std::size_t number = 1; number < clips.size(); ++number) {   // handles from before the last end stay good
        resolve(int(number), clips[number]);
    }
    closing = false;
    decoder = std::thread(decodeClips);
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
}

void holdAudio(bool now) {
    std::lock_guard lock(voicesMutex);
    if (held == now) return;
    held = now;
    if (held) {
        heldSince = clock::realTime();
        return;
    }
    for (Source& source : sources) source.end += clock::realTime() - heldSince;
}

void closeAudio() {
    if (!opened) return;
    {
        std::lock_guard lock(mutex);
        closing = true;
        waiting.clear();
        wake.notify_one();
    }
    decoder.join();
    Mix_HookMusic(nullptr, nullptr);      // waits for the card's thread
    voices.clear();
    held = false;
    for (Clip& clip : clips) {
        if (clip.chunk) Mix_FreeChunk(std::exchange(clip.chunk, nullptr));
        clip.made = {};
        clip.samples = {};
        clip.seconds = 0;
        clip.decoded = true;
    }
    sources.clear();
    lastPlayed = 0;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    opened = false;
}

}  // namespace engine
