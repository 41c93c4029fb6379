// Sound without a loudspeaker: real clips, missing and damaged ones, and sources that go with their object.
#include "engine/audio.h"
#include "engine/clock.h"
#include "engine/device.h"
#include "engine/standins.h"
#include "harness/harness.h"
#include "mistakes.h"

#include <SDL.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
#include <malloc.h>
#include <sys/stat.h>
#include <thread>
#include <unistd.h>

using namespace engine;

namespace {

// A WAV file of that length, 8-bit, one channel, 8000 a second: silence unless another value fills it.
std::string wav(double seconds, char value = '\x80') {
    const std::uint32_t size = std::uint32_t(seconds * 8000), rate = 8000, sixteen = 16, whole = 36 + size;
    const std::uint16_t format[] = {1, 1}, frame[] = {1, 8};
    std::string out = "RIFF";
    const auto add = [&](const auto& value) { out.append(reinterpret_cast<const char*>(&value), sizeof value); };
    add(whole), out += "WAVEfmt ", add(sixteen), add(format), add(rate), add(rate), add(frame), out += "data", add(size);
    return out + std::string(size, value);
}

// The game with the folder's sounds.txt; what a loudspeaker would get goes into the file "heard".
void startHeard(const harness::TemporaryFolder& home) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", (home.path() + "/heard").c_str(), 1);
    AppConfig config = harness::sceneOf([] {});
    config.assetFolder = config.dataFolder = home.path();
    setUnattended(true);
    ASSERT_TRUE(startApp(config));
    runFrame();
}

}  // namespace

TEST(Audio, SourcesPlayTheirClipsOnce) {
    allowMistakes();                             // one clip is missing
    const harness::TemporaryFolder assets;
    std::filesystem::create_directory(assets.path() + "/Sound");
    std::ofstream(assets.path() + "/Sound/bell.wav", std::ios::binary) << wav(0.5);
    std::ofstream(assets.path() + "/Sound/torn.wav", std::ios::binary) << "RIFF" << std::string(60, 'x');
    AppConfig config = harness::sceneOf([] {});
    config.assetFolder = assets.path();
    harness::Player player(config);

    Object object = createObject("Bell");
    AudioSource source = addAudioSource(object), other = addAudioSource(object);
    const AudioClip bell = loadClip("Sound/bell"), torn = loadClip("Sound/torn"), missing = loadClip("Sound/none");
    EXPECT_EQ(bell, loadClip("Sound/bell"));
    EXPECT_FALSE(bell == missing);
    source.setClip(bell);
    source.play();
    EXPECT_TRUE(source.playing());               // also while a worker still decodes it
    EXPECT_EQ(lastPlayedClip(), "Sound/bell");
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    player.wait(300);
    EXPECT_TRUE(source.playing());
    EXPECT_FALSE(other.playing());
    player.wait(400);
    EXPECT_FALSE(source.playing());              // no looping

    for (int i = 0; i < 100; ++i) {              // as a screen asks that wants music sixty times a second
        for (const AudioClip clip : {AudioClip(), missing, torn}) other.playOnce(clip, 1);
        player.frame();
    }
    EXPECT_FALSE(other.playing());

    source.play();
    object.destroy();
    EXPECT_FALSE(source);
    EXPECT_FALSE(source.playing());
    player.frame();
    AudioSource next = addAudioSource(createObject("Next"));   // takes the place of the old one, not its handle
    next.playOnce(bell, 0.5f);
    source.stop();
    EXPECT_TRUE(next.playing());
    EXPECT_EQ(next.volume(), 0.5f);
    EXPECT_FALSE(addAudioSource({}));
}

// The stand-ins of the game: each can be heard, none is too loud, and what goes round in a loop doesn't crack there.
TEST(Audio, StandInsAreNeitherSilentNorClipped) {
    AppConfig config = harness::sceneOf([] {});
    config.assetFolder = SOURCE_DIR "/assets";
    const harness::Player player(config);
    const std::vector<std::string> paths = scoredPaths();
    EXPECT_GT(paths.size(), 30u);
    for (const std::string& path : paths) {
        const std::shared_ptr<const Score> score = findScore(path);
        const std::vector<std::int16_t> samples = playScore(*score);
        double power = 0;
        int peak = 0, step = 0;
        for (std::size_t i = 0; i < samples.size(); ++i) {
            power += double(samples[i]) * samples[i];
            peak = std::max(peak, std::abs(int(samples[i])));
            if (i >= 2) step = std::max(step, std::abs(samples[i] - samples[i - 2]));
        }
        EXPECT_GT(std::sqrt(power / double(samples.size())), 600) << path;
        EXPECT_LT(peak, 30000) << path;
        EXPECT_GE(double(samples.size()) / 88200, score->loops ? score->seconds - 0.01 : 0.05) << path;
        if (score->loops) {
            EXPECT_LE(std::abs(samples[0] - samples[samples.size() - 2]), step) << path;
        }
    }
}

TEST(Audio, ARowSoundsWhereverATuneHasIt) {
    const harness::TemporaryFolder assets;
    std::ofstream(assets.path() + "/sounds.txt") << "Tune 120 bass 1 \"c2:2\"\nTune 120 bell 1 at=2,8 pan=20 \"c4:1 d4:2\"\n";
    AppConfig config = harness::sceneOf([] {});
    config.assetFolder = assets.path();
    const harness::Player player(config);
    const std::shared_ptr<const Score> tune = findScore("Tune");
    std::vector<float> starts;
    for (const Note& note : tune->parts.at(1).notes) starts.push_back(note.start);
    EXPECT_EQ(starts, (std::vector<float>{1, 1.5f, 4, 4.5f}));
    EXPECT_EQ(tune->seconds, 5.5f);              // a loop begins again right behind the last of them
}

// What a loudspeaker would get: a tone that goes round, pauses, is stopped, begins again and gives way to the next one.
TEST(Audio, NothingCracksWhereItGoesRoundOrIsCutOff) {
    const harness::TemporaryFolder home;
    std::ofstream(home.path() + "/sounds.txt") << "Tone 60 flute 1 loops dry level=50 \"a3:0.5\"\n";
    startHeard(home);
    AudioSource source = addAudioSource(createObject("Flute"));
    const std::vector<std::int16_t> tone = playScore(*findScore("Tone"));
    source.setClip(loadClip("Tone"));
    const auto frames = [&](int count, bool asking) {
        for (int i = 0; i < count; ++i) {
            if (asking && !source.playing()) source.play();
            runFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
    };
    frames(130, true);
    source.play();                               // so that it sounds for long enough, however busy the machine is
    frames(3, false);
    device::setRunInBackground(false);
    pauseApp(true);                              // as when the window is minimised
    frames(8, false);
    pauseApp(false);
    EXPECT_TRUE(source.playing());
    frames(20, true);
    source.stop();
    frames(20, false);
    for (int times = 0; times < 4; ++times) {
        source.playOnce(loadClip("Tone"), 1);
        frames(17, false);
    }
    source.stop();
    frames(20, false);                           // the end of the program cuts off what still sounds
    stopApp();
    setUnattended(false);

    const auto largestStep = [](const std::vector<std::int16_t>& samples) {
        int step = 0;
        for (std::size_t i = 2; i < samples.size(); ++i) step = std::max(step, std::abs(samples[i] - samples[i - 2]));
        return step;
    };
    std::ifstream in(home.path() + "/heard", std::ios::binary);
    const std::string bytes(std::istreambuf_iterator<char>(in), {});
    std::vector<std::int16_t> heard(bytes.size() / 2);
    std::memcpy(heard.data(), bytes.data(), heard.size() * 2);
    EXPECT_GT(std::ranges::count_if(heard, [](int sample) { return std::abs(sample) > 1000; }), 44100);
    EXPECT_LT(largestStep(heard), 2 * largestStep(tone));
}

// Here the sound card is a pipe: it takes only what is read from it.
TEST(Audio, NobodyWaitsForTheSoundCard) {
    std::signal(SIGPIPE, SIG_IGN);
    const harness::TemporaryFolder home;
    std::ofstream(home.path() + "/sounds.txt") << "Music 60 flute 1 loops dry level=20 \"a3:0.5\"\n"
                                                  "Click 60 flute 1 dry level=50 \"a4:0.1\"\n";
    const auto plugIn = [file = home.path() + "/heard"] {
        const std::string next = file + ".new";
        mkfifo(next.c_str(), 0600);
        const int card = open(next.c_str(), O_RDWR);   // to write, too, so that nobody has to come before its size is set
        EXPECT_GE(fcntl(card, F_SETPIPE_SZ, 4096), 0);
        std::filesystem::rename(next, file);
        return card;
    };
    int card = plugIn();
    startHeard(home);
    AudioSource music = addAudioSource(createObject("Music")), click = addAudioSource(createObject("Click"));
    music.setClip(loadClip("Music"));
    const auto loudest = [&](int parts) {        // of 23 ms each
        int peak = 0;
        for (std::array<std::int16_t, 2048> heard; parts > 0; --parts) {
            if (!music.playing()) music.play();
            runFrame();
            if (read(card, heard.data(), sizeof heard) <= 0) return -1;
            for (const int sample : heard) peak = std::max(peak, std::abs(sample));
        }
        return peak;
    };
    while (loudest(1) == 0) {}                   // until it is decoded
    const int musicAlone = loudest(40);
    do click.playOnce(loadClip("Click"), 1);
    while (loudest(4) < 2 * musicAlone);

    // It stands still, and the player taps on.
    for (int taps = 0; taps < 20; ++taps) {
        click.playOnce(loadClip("Click"), 1);
        runFrame();
    }
    std::this_thread::sleep_for(std::chrono::seconds(1));
    EXPECT_GE(loudest(fcntl(card, F_GETPIPE_SZ) / 4096 + 2), 0);   // from before: a pipe holds a page at least
    const int after = loudest(40);
    EXPECT_GT(after, musicAlone / 2);
    EXPECT_LT(after, musicAlone * 3 / 2);

    // It goes, and another one comes.
    close(std::exchange(card, plugIn()));
    EXPECT_GT(loudest(40), musicAlone / 2);

    // The game ends while it stands still.
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    stopApp();
    setUnattended(false);
    close(card);
    while (SDL_GetCurrentAudioDriver()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
}

TEST(Audio, AFileOfThePlayersWinsOverItsStandIn) {
    allowMistakes();                             // of the damaged rows
    const harness::TemporaryFolder assets;
    std::ofstream(assets.path() + "/sounds.txt")
        << "Long 60 bell 1 \"c4:3\"\nBoth 60 bell 1 \"c4:3\"\nBad 60 bell 1 \"h9\"\nBad 60 bell\nBad 60 bell 1 at=-4 \"c4:3\"\n";
    std::ofstream(assets.path() + "/Both.wav", std::ios::binary) << wav(0.5);
    AppConfig config = harness::sceneOf([] {});
    config.assetFolder = assets.path();
    harness::Player player(config);
    AudioSource one = addAudioSource(createObject("One")), two = addAudioSource(createObject("Two"));
    one.playOnce(loadClip("Long"), 1);
    two.playOnce(loadClip("Both"), 1);
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    player.wait(1000);
    EXPECT_TRUE(one.playing());
    EXPECT_FALSE(two.playing());
    player.wait(2500);
    EXPECT_FALSE(one.playing());
    one.playOnce(loadClip("Bad"), 1);
    player.frame();
    EXPECT_FALSE(one.playing());
}

TEST(Audio, MusicLeavesMemoryAfterALongSilenceAndComesBack) {
    const harness::TemporaryFolder home;
    std::ofstream(home.path() + "/sounds.txt") << "StandIn 60 flute 1 loops level=50 \"a3:30\"\n";
    std::ofstream(home.path() + "/File.wav", std::ios::binary) << wav(30, '\xff');
    startHeard(home);
    AudioSource source = addAudioSource(createObject("Flute"));
    const auto heard = [&home] {                 // how many samples were loud
        std::ifstream in(home.path() + "/heard", std::ios::binary);
        int count = 0;
        for (std::int16_t sample; in.read(reinterpret_cast<char*>(&sample), sizeof sample);) count += std::abs(sample) > 1000;
        return count;
    };
    const auto playUntilHeard = [&](std::string_view clip) {
        const int before = heard();
        source.playOnce(loadClip(clip), 1);
        for (int i = 0; i < 1000 && heard() < before + 20'000; ++i) {
            runFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        return heard() - before;
    };
    const auto largeBlocks = [] { return double(mallinfo2().hblkhd) / 1e6; };
    for (const char* clip : {"StandIn", "File"}) {
        EXPECT_GE(playUntilHeard(clip), 20'000) << clip;
        source.stop();
        std::this_thread::sleep_for(std::chrono::milliseconds(200));   // it dies away
        const double before = largeBlocks();
        clock::setFixedFrame(70);
        for (int i = 0; i < 3; ++i) runFrame();
        clock::setFixedFrame(0);
        if (before > 0) {                        // sanitizers don't tell
            EXPECT_LT(largeBlocks(), before - 5) << clip;
        }
        EXPECT_GE(playUntilHeard(clip), 20'000) << clip;
    }
    stopApp();
    setUnattended(false);
}
