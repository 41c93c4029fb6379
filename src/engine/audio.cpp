// Sound clips and sources. A worker thread decodes the clips, another one keeps the sound card, and the card's own thread
// mixes what sounds.
#include "engine/audio.h"

#include "engine/app.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/standins.h"

#include <SDL.h>
#include <algorithm>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <future>
#include <map>
#include <memory>
#include <mutex>
#include <sndfile.hh>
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
bool opened = false;                      // written with the voices' lock, since mix() asks
bool unheard = false;                     // in tests: there is no card, and stand-ins have a length but no samples
double heldSince = 0;

using Moment = std::chrono::steady_clock::time_point;

// A clip that sounds. No loudness ever jumps, which would crack: what is cut off dies away while the next clip begins.
struct Voice {
    int source;
    std::span<const std::int16_t> samples;
    bool goesRound;
    float volume, now;                    // `now` follows the volume
    Moment taken = std::chrono::steady_clock::now();   // when the card was at `at`
    std::size_t at = 0;
    bool cut = false;
};
std::mutex voicesMutex;
std::vector<Voice> voices;
bool held = false;
std::vector<float> sum;                   // what the card gets next: its thread's own

std::promise<void> noMoreSound;           // tells the thread that keeps the card to close it
std::future<void> cardClosed;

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

// Forgets what is over. What the card hasn't taken for a while, as it stands still or is away, passes by unheard.
void dropWhatIsOver(Moment now) {   // with the lock held
    for (Voice& voice : voices) {
        const std::chrono::duration<double> missed = now - voice.taken;
        if (missed.count() < 0.5) continue;
        if (!held) voice.at += std::size_t(missed.count() * sampleRate) * 2;
        if (voice.goesRound) voice.at %= voice.samples.size();
        voice.now = 0;
        voice.taken = now;
    }
    std::erase_if(voices, [](const Voice& voice) {
        return voice.at >= voice.samples.size() || (voice.cut && voice.now == 0);
    });
}

// The sound card's thread asks for the next moment.
void mix(void*, Uint8* stream, int bytes) {
    constexpr float slope = 1 / (0.015f * sampleRate);    // from silent to full in 15 ms
    std::fill_n(stream, bytes, Uint8(0));
    std::lock_guard lock(voicesMutex);
    if (!opened) return;                      // a card that stood still at the program's end finds nothing here any more
    sum.assign(std::size_t(bytes) / 2, 0);
    const Moment now = std::chrono::steady_clock::now();
    dropWhatIsOver(now);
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
        voice.taken = now;
    }
    std::ranges::transform(sum, reinterpret_cast<std::int16_t*>(stream),
                           [](float sample) { return std::int16_t(std::clamp(sample, -32768.f, 32767.f)); });
}

// Where ALSA lists no card, opening one would only make it print many lines.
bool mayHaveCard() {
    const char* driver = SDL_GetCurrentAudioDriver();
    return driver && (driver != std::string_view("alsa") || SDL_GetNumAudioDevices(false) != 0);
}

// Keeps a sound card open, and looks for one again when it has gone, as when the sound server is started anew. A server
// that hangs lets whoever talks to it wait, so only this thread does.
void keepCard(const std::future<void>& noMoreSound) {
    SDL_AudioSpec wanted{};
    wanted.freq = sampleRate;
    wanted.format = AUDIO_S16SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = mix;
    SDL_AudioDeviceID card = 0;
    std::string driver;                       // of the first card: while its sound server starts anew, none other gets it
    do {
        if (card && SDL_GetAudioDeviceStatus(card) != SDL_AUDIO_STOPPED) continue;
        if (card) SDL_CloseAudioDevice(card);
        // SDL crashes when it begins while PulseAudio has no card at all, so with Debian 12's it doesn't begin again once a
        // card was found. Later versions must, else they don't find a server that was started anew.
        if (driver.empty() || SDL_VERSION_ATLEAST(2, 27, 0)) {
            SDL_AudioQuit();
            SDL_AudioInit(driver.empty() ? nullptr : driver.c_str());
        }
        card = mayHaveCard() ? SDL_OpenAudioDevice(nullptr, false, &wanted, nullptr, 0) : 0;
        if (card) {
            driver = SDL_GetCurrentAudioDriver();
            SDL_PauseAudioDevice(card, false);
        } else {
            logOnce("audio: no sound card:", SDL_GetError());
        }
    } while (noMoreSound.wait_for(std::chrono::seconds(2)) == std::future_status::timeout);
    SDL_AudioQuit();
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
void resolve(int number, Clip& clip) {   // with the lock held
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
    if (!clip.samples.empty()) {
        // One that goes round begins in the middle of its echo.
        const bool round = goesRound(source);
        std::lock_guard lock(voicesMutex);
        dropWhatIsOver(std::chrono::steady_clock::now());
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

// Music takes much memory and is soon ready again, so it leaves when nobody has played it for a minute.
void forgetMusic() {
    const double now = clock::realTime();
    for (const Source& source : sources) clips[std::size_t(source.current)].needed = now;
    const auto sounds = [](const Clip& clip) {   // what was cut off does, too, as long as the card stands still
        std::lock_guard lock(voicesMutex);
        return std::ranges::any_of(voices, [&](const Voice& voice) { return voice.samples.data() == clip.samples.data(); });
    };
    for (Clip& clip : clips) {
        if (!clip.decoded || clip.samples.empty() || !isLong(clip) || now - clip.needed < 60 || sounds(clip)) continue;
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
    const char* driver = SDL_GetHint(SDL_HINT_AUDIODRIVER);
    unheard = driver && std::string_view(driver) == "dummy";
    {
        std::lock_guard lock(voicesMutex);
        opened = true;
    }
    for (std::size_t number = 1; number < clips.size(); ++number) {   // handles from before the last end stay good
        resolve(int(number), clips[number]);
    }
    closing = false;
    decoder = std::thread(decodeClips);
    if (unheard) return;
    noMoreSound = {};
    std::packaged_task<void()> keeper([end = noMoreSound.get_future()] { keepCard(end); });
    cardClosed = keeper.get_future();
    std::thread(std::move(keeper)).detach();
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
    std::lock_guard lock(voicesMutex);
    if (held == now) return;
    dropWhatIsOver(std::chrono::steady_clock::now());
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
        std::lock_guard lock(voicesMutex);
        voices.clear();
        held = opened = false;
    }
    {
        std::lock_guard lock(mutex);
        closing = true;
        waiting.clear();
        wake.notify_one();
    }
    decoder.join();
    if (const std::future<void> closed = std::move(cardClosed); closed.valid()) {
        noMoreSound.set_value();
        closed.wait_for(std::chrono::seconds(1));   // a card that stands still is left to itself
    }
    for (Clip& clip : clips) {
        clip.samples = std::vector<std::int16_t>();
        clip.seconds = 0;
        clip.decoded = true;
    }
    sources.clear();
    lastPlayed = 0;
}

}  // namespace engine
