// The software instruments of the stand-in sounds, and the room that they play in.
#include "engine/standins.h"

#include "engine/log.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <iterator>
#include <span>

namespace engine {
namespace {

constexpr float rate = 44100, turn = 6.2831853f;

struct Stereo {
    std::vector<float> left, right;
    explicit Stereo(std::size_t size) : left(size), right(size) {}
    void add(const Stereo& sound, std::size_t start, float loudness) {
        const std::size_t end = std::min(sound.left.size(), left.size() - std::min(start, left.size()));
        for (std::size_t i = 0; i < end; ++i) {
            left[start + i] += sound.left[i] * loudness;
            right[start + i] += sound.right[i] * loudness;
        }
    }
};

struct Noise {
    std::uint32_t state;
    float next() {
        state = state * 1664525u + 1013904223u;
        return float(std::int32_t(state)) / 2147483648.f;
    }
};

// Lets a band around a frequency through; a low `damping` makes it ring.
struct Band {
    float low = 0, band = 0, tuning, damping;
    Band(float frequency, float damping)
        : tuning(2 * std::sin(3.1415927f * std::min(frequency, 7000.f) / rate)), damping(damping) {}
    float next(float in) {
        low += tuning * band;
        band += tuning * (in - low - damping * band);
        return band;
    }
};

// An instrument as a sum of partials: how high each lies above the note, how loud it is and how fast it fades.
struct Partial {
    float ratio, amplitude, fade;   // fade: seconds until a third is left; 0 holds for as long as the note lasts
};
struct Instrument {
    std::string_view name;
    float attack, release, vibrato;  // seconds, seconds, part of the pitch
    bool wide;                       // two copies, a little apart in pitch, left and right
    std::array<Partial, 8> partials;
};
constexpr Instrument instruments[] = {
    {"piano", 0.003f, 0.14f, 0, false,
     {{{1, 1, 1.5f}, {2, 0.46f, 1}, {3, 0.24f, 0.7f}, {4, 0.13f, 0.5f}, {5.01f, 0.07f, 0.35f}, {6.02f, 0.04f, 0.25f}}}},
    {"harp", 0.002f, 0.5f, 0, false,
     {{{1, 1, 0.8f}, {2, 0.5f, 0.5f}, {3, 0.2f, 0.3f}, {4, 0.16f, 0.2f}, {5, 0.08f, 0.14f}, {7, 0.05f, 0.09f}}}},
    {"bell", 0.001f, 1.2f, 0, false, {{{1, 1, 0.8f}, {2.76f, 0.3f, 0.3f}, {5.4f, 0.1f, 0.12f}}}},
    {"marimba", 0.002f, 0.2f, 0, false, {{{1, 1, 0.32f}, {3.98f, 0.22f, 0.1f}, {9.1f, 0.05f, 0.04f}}}},
    {"flute", 0.05f, 0.12f, 0.005f, false, {{{1, 1, 0}, {2, 0.2f, 0}, {3, 0.09f, 0}, {4, 0.02f, 0}}}},
    {"strings", 0.22f, 0.4f, 0.003f, true,
     {{{1, 1, 0}, {2, 0.52f, 0}, {3, 0.32f, 0}, {4, 0.2f, 0}, {5, 0.12f, 0}, {6, 0.07f, 0}, {7, 0.04f, 0}}}},
    {"brass", 0.035f, 0.12f, 0.002f, true,
     {{{1, 0.9f, 0}, {2, 1, 0}, {3, 0.75f, 0}, {4, 0.5f, 0}, {5, 0.3f, 0}, {6, 0.18f, 0}, {7, 0.1f, 0}, {8, 0.05f, 0}}}},
    {"bass", 0.006f, 0.08f, 0, false, {{{1, 1, 1.1f}, {2, 0.36f, 0.5f}, {3, 0.14f, 0.25f}, {4, 0.05f, 0.1f}}}},
};

// Nobody plays like a clock.
float loudnessOf(const ScorePart& part, int number) {
    return part.loudness * (0.92f + 0.08f * std::sin(float(number) * 2.4f));
}

// Samples that the processor works out at once.
constexpr std::size_t row = 4;
using Row = float __attribute__((vector_size(row * sizeof(float))));

// Adds a sine that fades by `fade` at every sample. `out` holds whole rows, and each is the one before, turned further.
void addSine(std::span<float> out, float frequency, float phase, float amplitude, float fade, float vibrato) {
    constexpr std::size_t steady = 256;                // for so long the vibrato leaves the pitch alone
    const float rowFade = std::pow(fade, float(row));
    Row x = {amplitude * std::cos(phase)}, y = {amplitude * std::sin(phase)};
    for (std::size_t at = 0; at < out.size();) {
        const float time = float(at) / rate, bend = time > 0.25f ? vibrato * std::sin(turn * 5.3f * time) : 0,
                    angle = turn * frequency * (1 + bend) / rate;
        float cosine = fade * std::cos(angle), sine = fade * std::sin(angle);
        for (std::size_t i = 1; i < row; ++i) {
            x[i] = x[i - 1] * cosine - y[i - 1] * sine;
            y[i] = x[i - 1] * sine + y[i - 1] * cosine;
        }
        cosine = rowFade * std::cos(angle * row);
        sine = rowFade * std::sin(angle * row);
        for (const std::size_t end = vibrato > 0 ? std::min(at + steady, out.size()) : out.size(); at < end; at += row) {
            Row sum;
            std::memcpy(&sum, &out[at], sizeof sum);
            sum += y;
            std::memcpy(&out[at], &sum, sizeof sum);
            const Row before = x;
            x = x * cosine - y * sine;
            y = before * sine + y * cosine;
        }
    }
}

// A note from its start to its last trace.
Stereo playNote(const Instrument& instrument, const Note& note, float pan, int number) {
    float longest = note.length + instrument.release;
    if (instrument.partials[0].fade > 0) longest = std::min(longest, instrument.partials[0].fade * 5);
    const std::size_t end = std::size_t(std::min(longest, 180.f) * rate) / row * row;
    Stereo out(end);
    // Strings take their time to swell, which would bring quick notes after their beat.
    const float swell = std::min(instrument.attack, std::max(0.05f, note.length / 8));
    const float attack = 1 / (swell * rate), release = 1 / (instrument.release * rate);
    const float held = note.length * rate;
    for (int copy = 0; copy < (instrument.wide ? 2 : 1); ++copy) {
        const float side = instrument.wide ? (copy ? 0.75f : -0.75f) : pan,
                    detune = instrument.wide ? (copy ? 1.0022f : 0.9979f) : 1;
        const float left = std::sqrt((1 - side) / 2), right = std::sqrt((1 + side) / 2);
        std::vector<float> tone(end);
        for (const Partial& partial : instrument.partials) {
            const float frequency = note.pitch * partial.ratio * detune;
            if (partial.amplitude <= 0 || frequency > 16000) continue;
            // High notes fade faster than low ones.
            const float fade = partial.fade > 0
                                   ? std::exp(-1 / (rate * partial.fade * std::sqrt(330 / std::max(note.pitch, 60.f))))
                                   : 1;
            addSine(tone, frequency, 0.7f * float(number + copy * 3), partial.amplitude, fade, instrument.vibrato);
        }
        for (int i = 0; i < int(end); ++i) {
            const float at = float(i), envelope = std::clamp(std::min(at * attack, 1 - (at - held) * release), 0.f, 1.f);
            out.left[i] += tone[i] * envelope * left;
            out.right[i] += tone[i] * envelope * right;
        }
    }
    return out;
}

// Music repeats its notes, and each is worked out once.
void playTones(Stereo& out, const Instrument& instrument, const ScorePart& part, int number) {
    std::vector<bool> played(part.notes.size());
    for (std::size_t first = 0; first < played.size(); ++first) {
        if (played[first]) continue;
        const Note& note = part.notes[first];
        const Stereo sound = playNote(instrument, note, part.pan, number + int(first));
        for (std::size_t i = first; i < played.size(); ++i) {
            const Note& again = part.notes[i];
            if (again.pitch != note.pitch || again.length != note.length) continue;
            out.add(sound, std::size_t(again.start * rate), 0.4f * loudnessOf(part, number + int(i)));
            played[i] = true;
        }
    }
}

// Everything that is no tone: `shape` gives the value at a time in seconds since its start.
template <class Shape>
void playShape(Stereo& out, const Note& note, float seconds, float loudness, float pan, Shape&& shape) {
    const std::size_t start = std::size_t(note.start * rate),
                      end = std::min(out.left.size(), start + std::size_t(seconds * rate));
    const float left = loudness * std::sqrt((1 - pan) / 2), right = loudness * std::sqrt((1 + pan) / 2);
    for (std::size_t i = start; i < end; ++i) {
        const float value = shape(float(i - start) / rate);
        out.left[i] += value * left;
        out.right[i] += value * right;
    }
}

void playDrum(Stereo& out, const Note& note, float loudness, float pan, Noise noise) {
    float phase = 0;
    const auto thump = [&](float high, float low, float fall, float fade) {
        return [=, &phase](float t) {
            phase += turn * (low + (high - low) * std::exp(-t / fall)) / rate;
            return std::sin(phase) * std::exp(-t / fade) * std::min(t * 800, 1.f);
        };
    };
    switch (int(note.pitch)) {
        case 0: return playShape(out, note, 0.4f, loudness, pan, thump(150, 46, 0.03f, 0.12f));
        case 1: {
            Band band(1900, 0.9f);
            return playShape(out, note, 0.25f, loudness * 0.6f, pan, [&](float t) {
                phase += turn * 185 / rate;
                return std::sin(phase) * std::exp(-t / 0.04f) * 0.7f + band.next(noise.next()) * std::exp(-t / 0.07f);
            });
        }
        case 4: {
            Band band(1250, 0.5f);
            return playShape(out, note, 0.2f, loudness * 0.7f, pan, [&](float t) {
                const float burst = t < 0.024f ? 1 - std::fmod(t, 0.008f) * 90 : std::exp(-(t - 0.024f) / 0.045f);
                return band.next(noise.next()) * burst;
            });
        }
        case 5: return playShape(out, note, 0.6f, loudness, pan, thump(190, 82, 0.06f, 0.2f));
        case 6: {
            Band band(6200, 1.3f);
            return playShape(out, note, 1.8f, loudness * 0.5f, pan,
                             [&](float t) { return band.next(noise.next()) * std::exp(-t / 0.5f); });
        }
        default: {   // hat and shaker
            const bool shaker = int(note.pitch) == 3;
            Band band(shaker ? 5200 : 6900, 0.7f);
            return playShape(out, note, 0.12f, loudness * 0.45f, pan, [&](float t) {
                return band.next(noise.next()) *
                       (shaker ? std::min(t * 60, 1.f) * std::exp(-t / 0.03f) : std::exp(-t / 0.018f));
            });
        }
    }
}

// The sounds of the racecourse and of the screens, by name. A note's pitch shifts them, its length lets them last.
bool playEffect(Stereo& out, std::string_view name, const Note& note, float loudness, float pan, Noise noise) {
    const float length = note.length, pitch = note.pitch / 261.63f;   // c4 leaves them as they are
    float phase = 0;
    if (name == "drop") {          // a soft tap: a short tone that falls or rises into place
        playShape(out, note, 0.16f, loudness, pan, [&](float t) {
            phase += turn * 620 * pitch * (1 + 0.5f * std::exp(-t / 0.012f)) / rate;
            return std::sin(phase) * std::exp(-t / 0.03f) * std::min(t * 700, 1.f);
        });
    } else if (name == "sweep") {  // air: a card that turns, a curtain
        Band band(900 * pitch, 0.6f);
        playShape(out, note, length, loudness, pan, [&](float t) {
            const float part = t / length;
            band.tuning = 2 * std::sin(3.1415927f * pitch * (500 + 2600 * part) / rate);
            return band.next(noise.next()) * std::sin(3.1415927f * part) * 0.8f;
        });
    } else if (name == "turf" || name == "dirt") {   // one hoof
        const bool turf = name == "turf";
        Band band(turf ? 480 : 950, 0.8f);
        playShape(out, note, 0.2f, loudness, pan, [&](float t) {
            phase += turn * (turf ? 78 : 92) * pitch * (1 + std::exp(-t / 0.012f)) / rate;
            // The tone is too low for small speakers: they have the noise only.
            return std::sin(phase) * std::exp(-t / (turf ? 0.05f : 0.032f)) +
                   band.next(noise.next()) * std::exp(-t / 0.022f) * (turf ? 4.f : 2.4f);
        });
    } else if (name == "gate") {   // iron doors that spring open
        for (const float ratio : {1.f, 1.47f, 2.09f, 2.56f, 3.9f}) {
            playShape(out, note, 0.7f, loudness * 0.3f / std::sqrt(ratio), pan, [&](float t) {
                return std::sin(turn * 310 * pitch * ratio * t + ratio) * std::exp(-t * (5 + 4 * ratio)) *
                       std::min(t * 900, 1.f);
            });
        }
        Band band(1500, 0.6f);
        playShape(out, note, 0.3f, loudness, pan,
                  [&](float t) { return band.next(noise.next()) * std::exp(-t / 0.05f); });
    } else if (name == "crowd" || name == "cheer") {   // many voices: bands of noise that swell each by itself
        const bool cheer = name == "cheer";
        const float edge = cheer ? 0.5f : 0.01f;   // how long it takes to rise and to fall
        for (int voice = 0; voice < 9; ++voice) {
            const float centre = (cheer ? 420.f : 300.f) * std::exp2(float(voice) * 0.32f) * pitch;
            Band band(centre, 0.28f);
            Noise own{noise.state + std::uint32_t(voice) * 977u};
            const float wave =
                turn * std::round((0.35f + 0.23f * float(voice % 4)) * length) / length;  // ends where it began
            playShape(out, note, length, loudness * 0.5f / std::sqrt(1 + float(voice) * 0.35f),
                      (float(voice % 5) - 2) * 0.4f, [&](float t) {
                          const float swell = 0.66f + 0.34f * std::sin(wave * t + float(voice) * 1.7f);
                          return band.next(own.next()) * swell * std::min({1.f, t / edge, (length - t) / edge});
                      });
        }
    } else if (name == "voice") {  // a short call: a buzz through the two bands of an open vowel
        Band first(820, 0.16f), second(1350, 0.14f), third(2900, 0.2f);
        playShape(out, note, length, loudness, pan, [&](float t) {
            const float part = t / length;
            phase += note.pitch * (1 + 0.16f * std::sin(3.1415927f * part) - 0.1f * part) / rate;
            phase -= std::floor(phase);
            const float buzz = 1 - 2 * phase + noise.next() * 0.08f;
            return (first.next(buzz) + 0.6f * second.next(buzz) + 0.2f * third.next(buzz)) *
                   std::sin(3.1415927f * std::sqrt(part)) * 0.5f;
        });
    } else {
        return false;
    }
    return true;
}

// A room: four echoes of different length that feed themselves, spread by two short ones.
void addRoom(std::vector<float>& sound, float share, int shift) {
    struct Echo {
        std::vector<float> line;
        float soft = 0;
        std::size_t at = 0;
        float next(float in) {
            const float back = line[at];
            soft += 0.45f * (back - soft);
            line[at] = in + soft * 0.76f;
            at = at + 1 == line.size() ? 0 : at + 1;
            return back;
        }
    };
    const auto echo = [shift](int delay) { return Echo{std::vector<float>(std::size_t(delay + shift))}; };
    Echo a = echo(1687), b = echo(1601), c = echo(2053), d = echo(2251);
    std::vector<float> wet(sound.size());
    for (std::size_t i = 0; i < sound.size(); ++i)
        wet[i] = 0.25f * (a.next(sound[i]) + b.next(sound[i]) + c.next(sound[i]) + d.next(sound[i]));
    for (const int delay : {347, 113}) {
        std::vector<float> line(std::size_t(delay + shift / 4));
        for (std::size_t i = 0, at = 0; i < wet.size(); ++i, at = at + 1 == line.size() ? 0 : at + 1) {
            const float back = line[at], in = wet[i] + back * 0.6f;
            line[at] = in;
            wet[i] = back - in * 0.6f;
        }
    }
    for (std::size_t i = 0; i < sound.size(); ++i) sound[i] += wet[i] * share;
}

}  // namespace

std::vector<std::int16_t> playScore(const Score& score) {
    const std::size_t length = std::size_t(score.seconds * rate), tail = std::size_t((score.dry ? 0.1f : 1.2f) * rate);
    Stereo out(length + tail);
    int number = 1;
    for (const ScorePart& part : score.parts) {
        const auto instrument = std::find_if(std::begin(instruments), std::end(instruments),
                                             [&](const Instrument& one) { return one.name == part.instrument; });
        if (instrument != std::end(instruments)) {
            playTones(out, *instrument, part, number);
            number += int(part.notes.size());
            continue;
        }
        for (const Note& note : part.notes) {
            const float loudness = loudnessOf(part, number);
            const Noise noise{std::uint32_t(number++) * 2654435761u};
            if (part.instrument == "drums") playDrum(out, note, loudness, part.pan, noise);
            else if (!playEffect(out, part.instrument, note, loudness, part.pan, noise))
                mistake("sounds: no such instrument:", part.instrument);
        }
    }
    if (!score.dry) {
        addRoom(out.left, 0.32f, 0);
        addRoom(out.right, 0.32f, 23);
    }
    std::size_t end = out.left.size();
    if (score.loops) {
        for (std::size_t i = length; i < end; ++i) {
            out.left[i - length] += out.left[i];
            out.right[i - length] += out.right[i];
        }
        end = length;
    }
    float peak = 1e-6f;
    for (std::size_t i = 0; i < end; ++i) peak = std::max({peak, std::abs(out.left[i]), std::abs(out.right[i])});
    while (end > 1 && std::abs(out.left[end - 1]) + std::abs(out.right[end - 1]) < peak * 0.0004f) --end;
    std::vector<std::int16_t> samples(end * 2);
    const float scale = score.level * 32767 / peak;
    for (std::size_t i = 0; i < end; ++i) {
        // The last moments fade out, so that no end clicks.
        const float fade = score.loops ? scale : scale * std::min(1.f, float(end - i) / 400);
        samples[i * 2] = std::int16_t(out.left[i] * fade);
        samples[i * 2 + 1] = std::int16_t(out.right[i] * fade);
    }
    return samples;
}

}  // namespace engine
