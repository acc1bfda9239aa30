/*
 * Checks that sounds last their length in the game's time, that the shared Sound refuses what it
 * cannot play, and that the Mixer keeps a sum of loud sources below 1. The sound tests run on a
 * virtual clock with files the fixture writes, and time passes only through pass(). The Mixer is
 * tested alone, by filling a buffer and looking at its highest sample.
 */
#include "engine/audio/Sound.h"
#include "engine/audio/Mixer.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"

#include <gtest/gtest.h>

namespace {

struct Sound_ : testing::Test {
    Sound_()
    {
        Clock::useVirtual(0);
        Files::setSearchPaths({folder});
        logs::setSink([this](logs::Level, std::string_view line) { lines.emplace_back(line); });
        // A second of silence, 8 bits at 8000 a second. Sounds are named .mp3 whatever they are.
        std::string wave("RIFF\x64\x1f\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x40\x1f\0\0\x40\x1f\0\0\1\0\x08\0"
                         "data\x40\x1f\0\0",
                         44);
        // In unsigned 8 bit samples silence is the middle, 0x80, and not 0. The header is given
        // with its length since it contains zero bytes, at which a plain literal would end.
        Files::writePath(folder + "/ding.mp3", wave + std::string(8000, '\x80'));
        Files::writePath(folder + "/broken.mp3", "no sound");
    }
    ~Sound_() override
    {
        Stage::shared().clear();
        // The Sound is shared by all tests, so a limit lowered by one would otherwise hold for the
        // next.
        sound.setMostEffects(24);
        logs::setSink(nullptr);
        Files::setSearchPaths({});
    }
    void pass(double seconds) { Stage::shared().frame(seconds); }

    std::string folder = Files::temporaryFolder("sounds");
    std::vector<std::string> lines;
    Sound& sound = Sound::shared();
};

TEST_F(Sound_, lastsItsLengthInTheGamesTimeWithoutADevice)
{
    std::string told;
    auto play = [&](const char* name, bool loop) {
        Sound::Id id = sound.play("ding.mp3", loop);
        // Keeps the name by value, as the call is long over when the sound ends.
        sound.onFinished(id, [&told, name] { told += name; });
        return id;
    };
    Sound::Id once = play("once ", false), held = play("held ", false), stopped = play("stopped ", false);
    Sound::Id loop = play("loop ", true);
    sound.stop(stopped);
    pass(0.6);
    sound.pause(held);
    EXPECT_EQ(sound.state(once), Sound::State::Playing);
    // At 1.2 seconds the first is over; the held one stopped counting at 0.6.
    pass(0.6);
    EXPECT_EQ(sound.state(once), Sound::State::Gone);
    EXPECT_EQ(sound.state(held), Sound::State::Paused);
    EXPECT_EQ(told, "once ");
    sound.resumeAll();
    // The held one had 0.4 seconds left. The stopped one never tells that it finished, and the
    // loop has no end.
    pass(0.6);
    EXPECT_EQ(told, "once held ");
    EXPECT_EQ(sound.state(loop), Sound::State::Playing);
}

TEST_F(Sound_, refusesWhatItCannotPlayAndMoreThanTheMostAtOnce)
{
    EXPECT_EQ(sound.play("broken.mp3"), Sound::kNone);
    EXPECT_EQ(sound.playMusic("missing.mp3"), Sound::kNone);
    // Each refusal writes one line.
    EXPECT_EQ(lines.size(), 2u);
    sound.setMostEffects(2);
    Sound::Id first = sound.play("ding.mp3");
    Sound::Id music = sound.playMusic("ding.mp3"); // does not count
    EXPECT_NE(sound.play("ding.mp3"), Sound::kNone);
    EXPECT_EQ(sound.play("ding.mp3"), Sound::kNone);
    // A stopped effect makes room at once, without a frame.
    sound.stop(first);
    EXPECT_NE(sound.play("ding.mp3"), Sound::kNone);
    // Only one music plays at a time, so the new one ends the old.
    Sound::Id next = sound.playMusic("ding.mp3");
    EXPECT_EQ(sound.state(music), Sound::State::Gone);
    EXPECT_EQ(sound.state(next), Sound::State::Playing);
}

TEST(Mixer_, turnsDownOnlyWhatIsTooLoud)
{
    Mixer mixer;
    std::vector<float> heard(2 * 1000);
    // Mixes one block of 1000 stereo frames. The sources are positive throughout, so the highest
    // sample is the peak.
    auto loudest = [&] {
        mixer.mix(heard.data(), heard.size() / 2);
        return *std::ranges::max_element(heard);
    };
    auto loud = [](float* samples, size_t frames) {
        std::fill_n(samples, 2 * frames, 0.9f);
        return frames;
    };
    mixer.start(1, loud, 1, false);
    float alone = loudest();
    for (int id : {2, 3}) mixer.start(id, loud, 1, false);
    // Makes sure that the three would be too loud if they were just added; otherwise the next line
    // would prove nothing.
    EXPECT_GT(3 * alone, 1);
    EXPECT_LT(loudest(), 1);
    for (int id : {2, 3}) mixer.stop(id);
    // The volume comes back gradually, so some blocks pass before the single source has to sound
    // exactly as it did alone.
    for (int i = 0; i < 30; ++i) loudest();
    EXPECT_EQ(loudest(), alone);
    mixer.start(4, loud, 1, false);
    mixer.setPaused(4, true);
    EXPECT_EQ(loudest(), alone) << "it was paused before it could be heard";
    mixer.setPaused(4, false);
    EXPECT_GT(loudest(), alone);
}

} // namespace
