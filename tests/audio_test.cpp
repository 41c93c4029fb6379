// Sound without a loudspeaker: real clips, missing and damaged ones, and sources that go with their object.
#include "engine/audio.h"
#include "engine/clock.h"
#include "harness/harness.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <thread>

using namespace engine;

namespace {

// Silence of that length as a WAV file: 8-bit, one channel, 8000 a second.
std::string wav(double seconds) {
    const std::uint32_t size = std::uint32_t(seconds * 8000), rate = 8000, sixteen = 16, whole = 36 + size;
    const std::uint16_t format[] = {1, 1}, frame[] = {1, 8};
    std::string out = "RIFF";
    const auto add = [&](const auto& value) { out.append(reinterpret_cast<const char*>(&value), sizeof value); };
    add(whole), out += "WAVEfmt ", add(sixteen), add(format), add(rate), add(rate), add(frame), out += "data", add(size);
    return out + std::string(size, '\x80');
}

}  // namespace

TEST(Audio, SourcesPlayTheirClipsOnce) {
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
