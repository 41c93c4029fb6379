// One thread keeps the sound card, and the card's own thread mixes what sounds.
#include "engine/sound_card.h"

#include "engine/log.h"

#include <SDL.h>
#include <algorithm>
#include <atomic>
#include <chrono>
#include <future>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

namespace engine::soundcard {
namespace {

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
std::mutex mutex;                         // for the next three, since mix() runs in the card's thread
std::vector<Voice> voices;
bool opened = false, held = false;

std::vector<float> sum;                   // what the card gets next: its thread's own
std::atomic<bool> asked = false;          // by the card for more, since it was last looked at

std::promise<void> noMoreSound;           // tells the thread that keeps the card to close it
std::future<void> closed;

// Forgets what is over. What the card hasn't taken for a while, as it stands still or is away, passes by unheard.
void dropWhatIsOver(Moment now) {         // with the lock held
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
    asked = true;
    std::lock_guard lock(mutex);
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

// The voice that plays for the source, if any does.
template <class Change>
void changeVoice(int source, Change&& change) {
    std::lock_guard lock(mutex);
    for (Voice& voice : voices) {
        if (voice.source == source && !voice.cut) change(voice);
    }
}

// The SDL that runs may be a later one than the program was built with.
bool sdlIsAtLeast(int major, int minor, int patch) {
    SDL_version version;
    SDL_GetVersion(&version);
    return SDL_VERSIONNUM(version.major, version.minor, version.patch) >= SDL_VERSIONNUM(major, minor, patch);
}

// Where ALSA lists no card, opening one would only make it print many lines.
bool mayHaveCard() {
    const char* driver = SDL_GetCurrentAudioDriver();
    return driver && (driver != std::string_view("alsa") || SDL_GetNumAudioDevices(false) != 0);
}

// Whether the card plays no more. SDL 2 over SDL 3 (2.32.50 and up) doesn't tell when the sound server has gone: with
// PipeWire the card then asks for nothing, with PulseAudio it goes on for nobody to hear, but no card is listed any more.
bool hasGone(SDL_AudioDeviceID card) {
    if (SDL_GetAudioDeviceStatus(card) == SDL_AUDIO_STOPPED) return true;
    return sdlIsAtLeast(2, 32, 50) && (!asked.exchange(false) || SDL_GetNumAudioDevices(false) == 0);
}

// Keeps a sound card open, and looks for one again when it has gone, as when the sound server is started anew. A server
// that hangs lets whoever talks to it wait, so only this thread does.
void keepCard(const std::future<void>& end) {
    SDL_AudioSpec wanted{};
    wanted.freq = sampleRate;
    wanted.format = AUDIO_S16SYS;
    wanted.channels = 2;
    wanted.samples = 2048;                    // PipeWire takes it in quarters; with 1024 they often come too late
    wanted.callback = mix;
    SDL_AudioDeviceID card = 0;
    std::string driver;                       // of the first card: while its sound server starts anew, none other gets it
    do {
        if (card && !hasGone(card)) continue;
        if (card) SDL_CloseAudioDevice(card);
        // SDL crashes when it begins while PulseAudio has no card at all, also Debian 13's. So with Debian 12's it doesn't
        // begin again once a card was found. Later versions must, else they don't find a server that was started anew.
        if (driver.empty() || sdlIsAtLeast(2, 27, 0)) {
            SDL_AudioQuit();
            SDL_AudioInit(driver.empty() ? nullptr : driver.c_str());
            SDL_ResetHint(SDL_HINT_AUDIODRIVER);   // SDL 2 over SDL 3 would keep the name there, also for the next open()
        }
        card = mayHaveCard() ? SDL_OpenAudioDevice(nullptr, false, &wanted, nullptr, 0) : 0;
        if (card) {
            driver = SDL_GetCurrentAudioDriver();
            asked = true;                     // it gets time to begin
            SDL_PauseAudioDevice(card, false);
        } else {
            logOnce("audio: no sound card:", SDL_GetError());
        }
    } while (end.wait_for(std::chrono::seconds(2)) == std::future_status::timeout);
    SDL_AudioQuit();
}

}  // namespace

void open() {
    {
        std::lock_guard lock(mutex);
        opened = true;
    }
    // Nothing needs these events, and over SDL 3 whoever takes them in may wait for a card that stands still.
    SDL_EventState(SDL_AUDIODEVICEADDED, SDL_IGNORE);
    SDL_EventState(SDL_AUDIODEVICEREMOVED, SDL_IGNORE);
    noMoreSound = {};
    std::packaged_task<void()> keeper([end = noMoreSound.get_future(), before = std::move(closed)] {
        if (before.valid()) before.wait();        // SDL can't close one card and open another at once
        keepCard(end);
    });
    closed = keeper.get_future();
    std::thread(std::move(keeper)).detach();
}

void close() {
    {
        std::lock_guard lock(mutex);
        voices.clear();
        held = false;
        if (!std::exchange(opened, false)) return;
    }
    noMoreSound.set_value();
    closed.wait_for(std::chrono::seconds(1));     // a card that stands still is left to itself
}

void hold(bool now) {
    std::lock_guard lock(mutex);
    dropWhatIsOver(std::chrono::steady_clock::now());
    held = now;
}

void begin(int source, std::span<const std::int16_t> samples, bool goesRound, float volume) {
    std::lock_guard lock(mutex);
    dropWhatIsOver(std::chrono::steady_clock::now());
    // One that goes round begins in the middle of its echo.
    voices.push_back({source, samples, goesRound, volume, goesRound ? 0 : volume});
}

void setVolume(int source, float volume) {
    changeVoice(source, [volume](Voice& voice) { voice.volume = volume; });
}

void cut(int source) {
    changeVoice(source, [](Voice& voice) { voice.cut = true; });
}

bool sounds(std::span<const std::int16_t> samples) {
    std::lock_guard lock(mutex);
    return std::ranges::any_of(voices, [&](const Voice& voice) { return voice.samples.data() == samples.data(); });
}

}  // namespace engine::soundcard
