/*
 * Checks which sound files a theme plays and how loud its music is. The fixture writes a table of
 * keys and files, opens the small theme and then asks the shared sound player what is being heard.
 * Because a sound outlasts most steps, the list shows everything started so far and not just the
 * latest call. Tests step a frame between calls, since a key that was already played in the same
 * frame stays silent.
 */
#include "engine/audio/Sound.h"
#include "src/HControllers/AudioControl.h"
#include "src/SlotGameTheme/core/SlotAudioManager.h"
#include "tests/slots/SmallTheme.h"

namespace {

using namespace std::string_literals;

/// Sounds last ten seconds each.
struct ThemeAudioTest : SmallTheme {
    ThemeAudioTest()
    {
        // The gaps are needed by the tests: "lost" has an entry but no file below, and the second
        // and third rollup have no "_end" entry. "stop" lists two files, one of the theme and one
        // of the shared folder.
        write("ResourceConfig", R"({"audio_list": {"bell": "bell.mp3", "base": "base.mp3", "free": "free.mp3",
                                    "rollup01": "roll1.mp3", "rollup01_end": "end1.mp3",
                                    "rollup02": "roll2.mp3", "rollup03": "roll3.mp3", "rollup04": "roll4.mp3", "rollup04_end": "end4.mp3",
                                    "peopelrollup03": "own3.mp3", "lost": "lost.mp3",
                                    "stop": ["bell.mp3", "/sounds/bigwin/win_bigwin.mp3"]}})");
        // The s suffix keeps the zero bytes within the literal; as a plain char pointer it would
        // end at the first of them.
        for (const char* name :
             {"small/audio/bell", "small/audio/base", "small/audio/free", "small/audio/roll1",
              "small/audio/roll2", "small/audio/roll3", "small/audio/roll4", "small/audio/end4",
              "small/audio/own3", "small/audio/end1", "sounds/bigwin/win_bigwin", "sounds/bigwin/win_hugewin",
              "sounds/bigwin/voice_sensationalwin", "sounds/bigwin/common_zrv_win1",
              "sounds/bigwin/common_zrv_win2", "sounds/bigwin/common_zrv_win2end",
              "sounds/bigwin/common_win3", "sounds/bigwin/common_win4"})
            Files::writePath(folder + "/" + name + ".mp3",
                             "RIFF\xa4\x38\x01\0WAVEfmt \x10\0\0\0\1\0\1\0\x40\x1f\0\0\x40\x1f\0\0\1\0\x08\0"
                             "data\x80\x38\x01\0"s +
                                 std::string(80000, '\x80'));
        open();
    }

    static SlotAudioManager& audio() { return SlotAudioManager::getInstance(); }
    /// What is heard, by the last part of its name.
    static std::string heard()
    {
        std::string names;
        for (const std::string& file : Sound::shared().playing()) {
            size_t start = file.rfind('/') + 1;
            names += file.substr(start, file.rfind('.') - start) + " ";
        }
        return names;
    }
    // With no volume to report this gives -1, which no test can mistake for silence.
    static double volume() { return AudioControl::getInstance().getVolume().value_or(-1); }
};

TEST_F(ThemeAudioTest, playsAKeyOnceAFrame)
{
    audio().playMusicByName("bell");
    audio().playMusicByName("bell");
    audio().playMusicByName("lost");
    audio().playMusicByName("unknown");
    // The second "bell" falls into the same frame and is dropped; the key without a file and the
    // unknown key add nothing and do not fail.
    EXPECT_EQ(heard(), "bell ");
    step(kFrame);
    audio().playMusicByName("bell");
    EXPECT_EQ(heard(), "bell bell ");
}

TEST_F(ThemeAudioTest, filesOfOneKeyTakeTurns)
{
    for (const char* name : {"stop", "stop", "free", "stop"}) {
        audio().playMusicByName(name);
        step(kFrame);
    }
    // The turn belongs to the key: "free" in between does not disturb it, and the third "stop"
    // starts again with the first file.
    EXPECT_EQ(heard(), "bell win_bigwin free bell ");
}

TEST_F(ThemeAudioTest, aWinSoundsGranderTheLargerItIs)
{
    struct Case {
        double mul;
        const char *counting, *after;
    };
    auto check = [this](const Case& c) {
        // The same multiple goes to the start and to the stop, as it also picks the closing sound.
        // Stopping ends the counting sound at once, so only the closing one is left to hear.
        audio().playRollupSound(c.mul);
        EXPECT_EQ(heard(), c.counting) << c.mul;
        step(kFrame);
        audio().stopRollupSound(c.mul);
        EXPECT_EQ(heard(), c.after) << c.mul;
        AudioControl::getInstance().stopAllEffects();
        step(kFrame);
    };
    // Limits belong to the higher class: 10 already adds win_bigwin. A win of 0.9 is not counted
    // aloud but still gets its closing sound. At 50 the theme's own "peopelrollup03" is heard
    // beside the rollup.
    for (const Case& c :
         {Case{0, "", ""}, Case{0.9, "", "end1 "}, Case{1, "roll1 ", "end1 "}, Case{5, "roll2 ", ""},
          Case{10, "roll3 win_bigwin ", ""}, Case{25, "roll4 win_hugewin ", "end4 "},
          Case{50, "roll4 own3 ", "end4 "}, Case{100, "roll4 voice_sensationalwin ", "end4 "}})
        check(c);
    // Opened with 12002, the theme plays shared files in place of its rollup keys, although the
    // table is the same.
    open({}, 12002);
    for (const Case& c :
         {Case{9.9, "common_zrv_win1 ", ""}, Case{10, "common_zrv_win2 ", "common_zrv_win2end "},
          Case{25, "common_win3 ", ""}, Case{50, "common_win4 ", ""}})
        check(c);
}

TEST_F(ThemeAudioTest, eachSpinBringsTheMusicBack)
{
    audio().playBackgroundMusic("base");
    step(1);
    // The fade waits five seconds and then takes one second from 1 to 0, so after 5.55 seconds it
    // is about half way.
    audio().dealMusic_FadeLoopMusic(1, 1, 0, 5);
    step(5.55);
    EXPECT_NEAR(volume(), 0.5, 0.01);
    audio().playBackgroundMusic("base");
    EXPECT_EQ(volume(), 1);
    step(1);
    EXPECT_EQ(volume(), 1) << "the fade is over";
    EXPECT_EQ(heard(), "base ");

    audio().dealMusic_FadeLoopMusic(1, 1, 0, 5);
    step(1);
    AudioControl::getInstance().volumeGroupAudio(0); // by a dialog
    // Together with the second before, this is again 5.55 seconds, the moment at which the first
    // fade stood at one half.
    step(4.55);
    EXPECT_EQ(volume(), 0) << "the fade must not bring the music back";
    audio().playBackgroundMusic("base");

    audio().dealMusic_FadeLoopMusic(0.3, 1, 0);
    step(1);
    EXPECT_NEAR(volume(), 0, 0.01);
    audio().playBackgroundMusic("free");
    EXPECT_EQ(heard(), "free ");
    audio().dealMusic_MuteLoopMusic();
    EXPECT_EQ(volume(), 0);
}

} // namespace
