/*
 * Plays effects and music through the audio classes and checks by name what is heard after each
 * step. The fixture gives every name a real file of one second and moves time by frames, so
 * effects end and loops go on predictably. Basic tests cover limits, intervals, the player's
 * switches, volumes, button clicks and loading. Later ones add popups that replace the music and
 * give it back, and a theme that is paused beneath them, to check that the two undo each other in
 * either order.
 */
#include "app/Client.h"
#include "engine/core/Clock.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "platform/Device.h"
#include "platform/sdk/SdkSimulator.h"
#include "src/Common/RunningTheme.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/AudioConfig.h"
#include "src/HControllers/AudioControl.h"
#include "src/HControllers/Jukebox.h"
#include "src/Ports/Lobby.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/PopupMusic.h"
#include "src/UI/ThemePause.h"

#include <gtest/gtest.h>

namespace {

using namespace std::string_literals;

/// A client whose sounds last a second each, and a lobby that plays its music when it is asked to.
struct Sounds : testing::Test, Object {
    Sounds()
        : client({Files::temporaryFolder("played"), 720, 1470, true, false}),
          audio(AudioControl::getInstance())
    {
        Clock::useVirtual(0);
        Device::shared().use("android");
        // The files are built as std::string by the "s" suffix, which keeps the zero bytes; from a
        // plain literal everything after the first zero would be lost.
        for (const char* name : {"a", "b", "c", "d", "e", "f", "g", "lobby_lobby", "event_bgm", "other_bgm",
                                 "theme_resource/theme12002/audio/base", "common_btn_click_music"})
            Files::writePath(Files::inHome("packages/" + place(name)),
                             "RIFF\x64\x1f\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x40\x1f\0\0\x40\x1f\0\0\1\0\x08\0"
                             "data\x40\x1f\0\0"s +
                                 std::string(8000, '\x80'));
        Files::setSearchPaths({Files::inHome("packages")});
        // Stands in for the lobby, so music that is handed back to it shows up under a known name.
        Ports::Lobby::playLobbyMusic.provide(*this, [] { Jukebox::playMusic("lobby_lobby"); });
        enter("LobbyScene");
        Jukebox::install();
    }
    // The click sound is shared by all buttons and would otherwise outlive this test.
    ~Sounds() override { Button::clickSound = nullptr; }

    static std::string place(const std::string& name)
    {
        // "a" becomes "sounds/a.mp3", while a name with a slash keeps its own folder and just
        // gains the ending.
        return (name.find('/') == name.npos ? "sounds/" : "") + name + ".mp3";
    }
    Scene& enter(const char* name)
    {
        auto scene = std::make_shared<Scene>(name);
        Stage::shared().runScene(scene);
        return *scene;
    }
    void pass(double seconds)
    {
        for (double end = Clock::now() + seconds - 0.001; Clock::now() < end;) client.frame(1 / 60.0);
    }
    /// What is heard, by the last part of its name.
    static std::string heard()
    {
        std::string names;
        for (const std::string& file : Sound::shared().playing()) {
            // Without a slash, rfind gives npos, and adding 1 wraps round to 0, the start of the
            // name.
            size_t start = file.rfind('/') + 1;
            names += (names.empty() ? "" : " ") + file.substr(start, file.rfind('.') - start);
        }
        return names;
    }
    void loop(const char* name, bool exempt = false)
    {
        audio.playEffect(place(name), {.loop = true, .exempt = exempt});
    }

    Client client;
    AudioControl& audio;
};

TEST_F(Sounds, theEarliestEffectGivesWayWhenTooManyPlay)
{
    auto count = [](const char* name) {
        // The added space lets the last name match like the others, since each is looked for
        // together with the space behind it.
        std::string all = heard() + " ";
        int found = 0;
        for (size_t at = 0; (at = all.find(name + " "s, at)) != all.npos; ++at) ++found;
        return found;
    };
    loop("a", true);
    loop("b");
    for (int i = 0; i < 17; ++i) loop("c");
    audio.playEffect(place("d"));
    audio.playMusic(place("lobby_lobby"));
    // With a, b, 17 of c and d, twenty effects already play. One more makes the earliest that is
    // not exempt give way, which is "b"; the music is left out of the count.
    loop("e");
    EXPECT_EQ(count("a"), 1) << "exempt effects go last";
    EXPECT_EQ(count("b"), 0);
    pass(1.1);
    loop("e");
    EXPECT_EQ(count("c"), 17) << "one that had ended left room, and music does not count";
    // After this long the loops no longer count towards the limit, so three more effects push none
    // of them out.
    pass(31);
    for (int i = 0; i < 3; ++i) loop("f");
    EXPECT_EQ(count("c"), 17) << "old loops are not counted";
}

TEST_F(Sounds, anEffectIsHeldBackByItsIntervalAndAsASingleOne)
{
    auto play = [this] { Jukebox::playEffectWithInterval("a"); };
    play();
    // At 0.05 seconds the repeat is refused; at 0.12 it is played.
    pass(0.05);
    play();
    EXPECT_EQ(heard(), "a");
    pass(0.07);
    play();
    EXPECT_EQ(heard(), "a a");

    AudioControl::Effect single = {.isSingle = true};
    pass(2);
    // For a single effect it is not enough that the earlier "a" has ended. Its name stays taken
    // until stopEffect gives it free.
    EXPECT_EQ(audio.playEffect(place("a"), single), Sound::kNone) << "also when it has ended";
    audio.stopEffect(place("a"));
    EXPECT_NE(audio.playEffect(place("a"), single), Sound::kNone);
}

TEST_F(Sounds, namesPlayOnceAFrameAndMusicOneAtATime)
{
    // The second round falls in the same frame and adds nothing. "missing" has no file and is
    // passed over without disturbing the others.
    for (int i = 0; i < 2; ++i) {
        Jukebox::playMusic("a");
        Jukebox::playMusic("missing");
        Jukebox::playMusic("lobby_lobby");
    }
    EXPECT_EQ(heard(), "a lobby_lobby");
    pass(0.02);
    // Only 0.02 seconds after the first "a", so the new one replaces it. After another 0.1 seconds
    // the two may sound together.
    Jukebox::playMusic("a");
    EXPECT_EQ(heard(), "lobby_lobby a") << "two that start almost together are too loud";
    pass(0.1);
    Jukebox::playMusic("a");
    // Music takes the place of other music, so "lobby_lobby" ends here while both effects go on.
    Jukebox::playMusic("event_bgm");
    EXPECT_EQ(heard(), "a a event_bgm");
    Jukebox::stopMusic("a");
    EXPECT_EQ(heard(), "a event_bgm") << "the latest of the name";
    pass(5);
    EXPECT_EQ(heard(), "event_bgm") << "music loops";
    Jukebox::stopMusic("lobby_lobby");
    EXPECT_EQ(heard(), "") << "any name of music stops what plays";
    Jukebox::playMusicII("sounds/a");
    EXPECT_EQ(heard(), "") << "an effect is no music";
    // Started this way the music does not loop, and it is over after its one second.
    Jukebox::playMusicIII("sounds/event_bgm");
    pass(1.1);
    EXPECT_EQ(heard(), "");
}

TEST_F(Sounds, thePlayersSwitchesHoldAtOnceAndLater)
{
    auto set = [this](const char* what, int on) {
        // Changing the store alone is not enough here; refreshMute applies the new switch to what
        // is already playing.
        Store::shared().set(what, on);
        audio.refreshMute();
    };
    loop("a");
    Jukebox::playMusic("lobby_lobby");
    set("sound", 0);
    Jukebox::playMusic("b");
    audio.volumeGroupAudio(0.5);
    EXPECT_EQ(heard(), "lobby_lobby");
    EXPECT_EQ(audio.getVolume(), 1) << "without effects, music does not fade";
    set("music", 0);
    // Asked for while music is off, it is remembered and heard once the switch comes back. The
    // looping "a", cut off by the sound switch, does not return in that way.
    Jukebox::playMusic("event_bgm");
    EXPECT_EQ(heard(), "");
    set("music", 1);
    EXPECT_EQ(heard(), "event_bgm");
    set("sound", 1);
    Jukebox::playMusic("c");
    EXPECT_EQ(heard(), "event_bgm c");
}

TEST_F(Sounds, volumesAndGroupsReachTheRightSounds)
{
    Jukebox::playMusic("lobby_lobby");
    // The stored value is a percentage: 40 becomes a volume of 0.4. The later call with 1 must
    // leave that as it is.
    Store::shared().set("musicValue", 40);
    audio.setAllMusicVolume(AudioControl::getMusicVolume());
    audio.setAllMusicVolume(1);
    EXPECT_EQ(audio.getVolume(), 0.4) << "a volume equal to the switch changes nothing";

    // A looping singleton: the second call starts nothing while the first still plays.
    auto single = [] { Jukebox::playEffectWithInterval("a", {.loop = true, .singleton = true}, 0); };
    single();
    single();
    EXPECT_EQ(heard(), "lobby_lobby a");
    // Forgets which singletons play without stopping them, so the next call starts a second "a"
    // beside the first.
    audio.cleanAllSingleTag();
    single();
    EXPECT_EQ(heard(), "lobby_lobby a a");
    audio.setAllSoundVolume(0);
    EXPECT_EQ(heard(), "lobby_lobby a") << "the forgotten one plays on";
    // Stops the forgotten effect and silences the music as well, but what was playing as music
    // stays known.
    audio.stopGroupAudio("effect");
    EXPECT_EQ(heard(), "");
    EXPECT_TRUE(audio.getCurMusicParams());
}

TEST_F(Sounds, onlyMisnamedMusicIsReported)
{
    auto& records = SdkSimulator::of(Sdk::Kind::Analytics);
    records.forgetCalls();
    Jukebox::loadAllMusic();
    EXPECT_EQ(records.count("log"), 0);
    // Makes "a" count as music, so playMusicII now plays it and reports the misplaced name. The
    // list is static and has to be emptied again for other tests.
    AudioConfig::MIRT_MUSIC = {"a"};
    Jukebox::playMusicII("sounds/a");
    AudioConfig::MIRT_MUSIC.clear();
    EXPECT_EQ(heard(), "a");
    ASSERT_EQ(records.count("log"), 1);
    EXPECT_EQ(records.calls().back().arguments["current"].text(), "playMusicII");
}

TEST_F(Sounds, buttonsClickUnlessSomethingElseIsHeard)
{
    struct Case {
        // The button's own mark, what its handler plays, and what should be heard. The usual click
        // sounds only when neither is given; an empty mark keeps the button silent.
        const char *own, *handler, *heard;
    } cases[] = {
        {nullptr, nullptr, "common_btn_click_music"}, {"a", nullptr, "a"}, {nullptr, "b", "b"}, {"", "", ""}};
    for (const Case& c : cases) {
        auto button = std::make_shared<Button>();
        if (c.own) button->mark("sound", c.own);
        if (c.handler) button->onClick([&c] { Jukebox::playMusic(c.handler); });
        button->click();
        EXPECT_EQ(heard(), c.heard);
        // Longer than a sound lasts, so the next case starts in silence.
        pass(1.1);
    }
}

TEST_F(Sounds, filesAreLoadedWhileTheirSceneStays)
{
    std::string loaded;
    auto note = [&loaded](const Value& file) {
        loaded += file["file_path"].text("nothing") + (file["isLast"].boolean() ? "! " : " ");
    };
    // An empty list still calls back once, with no path and without the mark of the last file.
    audio.preloadAudio("", {}, note);
    EXPECT_EQ(audio.preloadAudio("sounds/", {"a.mp3", "b.mp3"}, note).back(), "sounds/b.mp3");
    pass(0.2);
    EXPECT_EQ(loaded, "nothing sounds/a.mp3 sounds/b.mp3! ");
    audio.preloadAudio("", {"c", "d"}, note);
    // Long enough for "c" and too short for "d". The new scene drops the rest, so "d" is never
    // told and no "!" follows.
    pass(0.06);
    enter("LobbyScene");
    pass(0.2);
    EXPECT_EQ(loaded, "nothing sounds/a.mp3 sounds/b.mp3! c ");
}

// --- Music of popups ---

TEST_F(Sounds, popupsGiveBackTheMusicTheyFound)
{
    // The nodes serve merely as owners: each popup's music is kept and given back under its owner.
    Node outer, inner, silent;
    Jukebox::playMusic("lobby_lobby");
    pass(0.4);
    PopupMusic::playBgMusic(outer, "sounds/event_bgm");
    PopupMusic::playBgMusic(inner, "sounds/other_bgm");
    EXPECT_EQ(heard(), "other_bgm");
    PopupMusic::recoverLastMusic(inner);
    EXPECT_EQ(heard(), "event_bgm");
    PopupMusic::recoverLastMusic(outer);
    EXPECT_EQ(heard(), "lobby_lobby");
    EXPECT_NEAR(audio.getCurMusicParams()->from, 0.4, 0.01) << "it goes on where it was";
    PopupMusic::playBgMusic(outer, "sounds/event_bgm");
    PopupMusic::playBgMusic(inner, "sounds/other_bgm");
    // The lower popup closes while the upper one's music plays and must not disturb it. When the
    // upper one closes, the music goes back past the lower one, straight to the lobby's.
    PopupMusic::recoverLastMusic(outer);
    EXPECT_EQ(heard(), "other_bgm") << "the lower one may close first";
    PopupMusic::recoverLastMusic(inner);
    EXPECT_EQ(heard(), "lobby_lobby");
    pass(0.1);
    // A looping effect that the next call has to silence together with the music.
    loop("a");
    PopupMusic::recoverLastMusic(silent);
    EXPECT_EQ(heard(), "") << "a popup that brought none leaves silence";
    PopupMusic::newRecoverLastMusic(silent);
    EXPECT_EQ(heard(), "lobby_lobby");
}

TEST_F(Sounds, aPopupThatClosesEarlyNeverStartsItsMusic)
{
    struct Control : Object {
    } controller;
    auto dialog = std::make_shared<Node>();
    Stage::shared().scene()->add(dialog);
    // The owner may be a node in the scene or a plain object; a delayed start has to be called off
    // for both.
    for (Object* owner : {static_cast<Object*>(dialog.get()), static_cast<Object*>(&controller)}) {
        Jukebox::playMusic("lobby_lobby");
        PopupMusic::playBgMusic(*owner, "sounds/event_bgm", 1);
        // Halfway through the delay the old music is already silent and the new one has not begun.
        // Recovering now must also cancel the start that is still to come, which the next second
        // would reveal.
        pass(0.5);
        EXPECT_EQ(heard(), "");
        PopupMusic::recoverLastMusic(*owner);
        pass(1);
        EXPECT_EQ(heard(), "lobby_lobby");
        PopupMusic::playBgMusic(*owner, "sounds/event_bgm", 1);
        pass(1.1);
        EXPECT_EQ(heard(), "event_bgm");
    }
}

// --- A theme under a popup ---

struct Theme : Object, RunningTheme {
    int getThemeId() const override { return 12002; }
    bool isSpinOrFeatureState() const override { return isSpinning; }
    bool isEnterThemePauseLocked() const override { return isEntering; }
    bool isSpinning = false, isEntering = false;
};

struct ThemeSounds : Sounds {
    ThemeSounds() : scene(enter("PlayScene"))
    {
        // ThemePause takes the theme from this mark on the running scene. The cast gives the Value
        // the Object part of a class with two bases.
        scene.mark("theme", Value(std::static_pointer_cast<Object>(theme)));
        for (const char* event : {EVENTNAMES::THEME::PAUSE_THEME, EVENTNAMES::THEME::RESUME_THEME})
            EventCenter::registerObjectEvent(
                event, [this, event](const Value&) { events += event + " "s; }, *this);
    }

    std::shared_ptr<Theme> theme = std::make_shared<Theme>();
    Scene& scene;
    std::string events;
};

TEST_F(ThemeSounds, aThemeGoesOnWhenNobodyHoldsIt)
{
    loop("a");
    ThemePause::pauseTheme({2});
    ThemePause::pauseTheme();
    ThemePause::pauseTheme({7});
    EXPECT_EQ(heard(), "");
    // Pausing all sounds and ending that pause must not wake sounds that the paused theme holds
    // back.
    Sound::shared().pauseAll();
    Sound::shared().endPauseAll();
    EXPECT_EQ(heard(), "") << "also for a player who comes back to a popup";
    events.clear();
    ThemePause::resumeTheme();
    EXPECT_TRUE(scene.isPaused());
    theme->isEntering = true;
    // While entering is locked, the resume is refused and sends no event. That leaves a single
    // RESUME_THEME after `events` was cleared.
    ThemePause::resumeTheme({2});
    EXPECT_TRUE(scene.isPaused());
    theme->isEntering = false;
    ThemePause::resumeTheme({2});
    EXPECT_FALSE(scene.isPaused());
    EXPECT_EQ(heard(), "a");
    EXPECT_EQ(events, "THEME.RESUME_THEME ");
}

TEST_F(ThemeSounds, aThemeStandsStillUntilNothingCoversIt)
{
    // Either one alone keeps the theme still, so taking the dialog away changes nothing while the
    // advert remains.
    std::optional<OnScreen> dialog(std::in_place, Layer::Dialog), advert(std::in_place, Layer::Cover);
    EXPECT_TRUE(scene.isPaused());
    dialog.reset();
    EXPECT_TRUE(scene.isPaused());

    Scene& next = enter("PlayScene");
    auto nextTheme = std::make_shared<Theme>();
    next.mark("theme", Value(std::static_pointer_cast<Object>(nextTheme)));
    // The new scene came while the advert was already there, and its theme was marked only
    // afterwards. This call applies the standing pause to it, and the advert's end then releases
    // scene and theme together.
    OnScreen::holdNewTheme();
    EXPECT_TRUE(next.isPaused());
    advert.reset();
    EXPECT_FALSE(next.isPaused());
    EXPECT_FALSE(nextTheme->isPaused());
}

TEST_F(ThemeSounds, withoutMusicPopupsDoNotUseUpTheChannels)
{
    Store::shared().set("music", 0);
    audio.refreshMute();
    // Not heard, but remembered: after thirty pauses and resumes it still has to start when the
    // music switch comes on.
    Jukebox::playMusic("event_bgm");
    for (int popups = 0; popups < 30; ++popups) {
        loop("a");
        ThemePause::pauseTheme();
        ThemePause::resumeTheme();
        pass(1.1);
    }
    audio.playEffect(place("b"));
    EXPECT_EQ(heard(), "b");
    Store::shared().set("music", 1);
    audio.refreshMute();
    EXPECT_EQ(heard(), "event_bgm b");
}

TEST_F(ThemeSounds, whatBelongsToAMomentDoesNotWaitForTheTheme)
{
    loop("a");
    // Plays once and is not held by the pause, so it ends in its own time. The looping "a" falls
    // silent and returns with the theme.
    audio.playEffect(place("b"));
    ThemePause::pauseTheme();
    EXPECT_EQ(heard(), "b");
    pass(1.1);
    ThemePause::resumeTheme();
    EXPECT_EQ(heard(), "a");
}

TEST_F(ThemeSounds, marksSayWhatMovesOnUnderAPopup)
{
    struct Case {
        const char* mark;
        // The first flag is for the marked node, the second for its child. Two of the marks spare
        // the whole subtree, the last two spare just the node itself while its child is paused.
        bool isPaused, isChildPaused;
    } cases[] = {{"", true, true},
                 {"isHiding", false, false},
                 {"isForbidPause", false, false},
                 {"isThisNodeForbidPause", false, true},
                 {"isScrollView", false, true}};
    for (const Case& c : cases) {
        Node node;
        Node& child = node.add(std::make_shared<Node>());
        node.mark(c.mark, true);
        ThemePause::pauseAllActionsOnNode(node);
        EXPECT_EQ(node.isPaused(), c.isPaused) << c.mark;
        EXPECT_EQ(child.isPaused(), c.isChildPaused) << c.mark;
        // Resuming must reach the child even where the marked node itself was never paused.
        ThemePause::resumeAllActionsOnNode(node);
        EXPECT_FALSE(child.isPaused());
    }
}

TEST_F(ThemeSounds, aThemesMusicComesBackWithTheThemeAndIsHeardWithASpin)
{
    // All four pairs of spinning or idle, and theme or popup first, have to end the same way.
    for (auto [isSpinning, resumesFirst] :
         {std::pair(false, false), {true, false}, {false, true}, {true, true}}) {
        theme->isSpinning = isSpinning;
        Node dialog;
        audio.playMusic("theme_resource/theme12002/audio/base.mp3");
        ThemePause::pauseTheme();
        PopupMusic::playBgMusic(dialog, "sounds/event_bgm");
        EXPECT_EQ(heard(), "event_bgm");
        if (resumesFirst) ThemePause::resumeTheme();
        PopupMusic::recoverLastMusic(dialog);
        // While the theme is still paused, giving its music back stays silent; the theme's own
        // resume makes it heard.
        if (!resumesFirst) {
            EXPECT_EQ(heard(), "");
            ThemePause::resumeTheme();
        }
        EXPECT_EQ(heard(), isSpinning ? "base" : "");
        {
            // Silences music for as long as it lives. A volume set meanwhile must not break
            // through, but it holds once the block ends.
            MusicSilence advert;
            audio.volumeGroupAudio(isSpinning);
            EXPECT_EQ(heard(), "");
        }
        EXPECT_EQ(heard(), isSpinning ? "base" : "") << "after an advert, too";
        // An idle theme's music was running all along at volume zero; raising the volume is enough
        // to hear it.
        audio.volumeGroupAudio(1);
        EXPECT_EQ(heard(), "base");
    }
}

} // namespace
