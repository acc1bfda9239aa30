/*
 * Turns sound names and win sizes into files and hands them to AudioControl, which does the
 * playing. Names go through the theme's audio list to a path, and a missing file ends as an empty
 * path that is not played. Wins are first sorted into tiers that give a sound and a voice. Fades
 * are timed steps on a node in the content layer, so loadNewTheme() has to run once that layer
 * exists, or fades do nothing.
 */
#include "src/SlotGameTheme/core/SlotAudioManager.h"

#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "rules/Slots/WinTiers.h"
#include "src/HControllers/AudioControl.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/SlotGameTheme/core/SlotUIManager.h"

#include <cmath>

namespace {

constexpr double kFadeStep = 0.1; // seconds

/// From how many bets on a win counts up in which way, the largest first.
struct Tier {
    double mul;
    int sound, voice; // 0: none
};
constexpr Tier TIERS[] = {{WinTiers::kBets[3], 4, 4},
                          {WinTiers::kBets[2], 4, 3},
                          {WinTiers::kHuge, 4, 2},
                          {WinTiers::kBig, 3, 1},
                          {5, 2, 5}};

Tier tierOf(double mul)
{
    // The first match wins, so TIERS must stay in descending order. A win of 5 bets gives sound 2
    // and voice 5; one of 4.9 falls through to sound 1 without a voice.
    for (const Tier& tier : TIERS)
        if (mul >= tier.mul) return tier;
    return {0, mul > 0 ? 1 : 0, 0};
}

std::string soundOf(const Tier& tier)
{
    return "rollup0" + std::to_string(tier.sound);
}

std::string voiceOf(int level)
{
    return "peopelrollup0" + std::to_string(level);
}

/// For themes without a voice of their own.
const char* const COMMON_VOICES[] = {"",
                                     "sounds/bigwin/win_bigwin.mp3",
                                     "sounds/bigwin/win_hugewin.mp3",
                                     "sounds/bigwin/win_massivewin.mp3",
                                     "sounds/bigwin/voice_sensationalwin.mp3",
                                     ""};

/// The outside maker's themes have no sounds of their own, and no voice.
std::string zrvSound(double mul, const char* end)
{
    // The upper bounds are exclusive: 9.9 bets give "zrv_win1" and 10 give "zrv_win2". Start and
    // stop must pass the same win, or they name different files.
    const char* tier = mul < 10 ? "zrv_win1" : mul < 25 ? "zrv_win2" : mul < 50 ? "win3" : "win4";
    return std::string("sounds/bigwin/common_") + tier + end + ".mp3";
}

/// The file of an entry of the theme's list; empty when it does not exist.
std::string pathOf(const Value& entry)
{
    std::string name = entry.text();
    std::string path = name.starts_with('/')
                           ? name.substr(1)
                           : SlotDataManager::getInstance().getThemeResourcePath() + "audio/" + name;
    return !name.empty() && Files::exists(path) ? path : "";
}

Value audioList()
{
    return SlotDataManager::getInstance().getResourceConfig()["audio_list"];
}

AudioControl& audio()
{
    return AudioControl::getInstance();
}

} // namespace

void SlotAudioManager::loadNewTheme(BaseSlotControl& themeCtl)
{
    // Takes the earlier theme's fader out of its layer before the handle is overwritten.
    onExit();
    themeCtl_ = themeCtl;
    if (Node* layer = SlotUIManager::getInstance().contentLayer.get())
        fader_ = layer->add(std::make_shared<Node>());
}

void SlotAudioManager::onExit()
{
    if (fader_) fader_->removeFromParent();
    fader_ = {};
    themeCtl_ = {};
}

// --- Sounds ---

std::string SlotAudioManager::getAudioFile(std::string_view name) const
{
    Value entry = audioList()[name];
    int count = static_cast<int>(entry.length());
    // Entries count from 1: with turn_ at 5 and three files, 5 % 3 + 1 picks the third. A key with
    // a single file has no length and is used as it is, which also avoids a division by zero.
    // Asking does not advance the turn, so repeated calls give the same file until one is played.
    return pathOf(count > 0 ? entry[turn_ % count + 1] : entry);
}

std::set<std::string> SlotAudioManager::getAudioFiles() const
{
    std::set<std::string> files;
    for (const auto& [key, entry] : audioList().fields()) {
        files.insert(pathOf(entry));
        for (const Value& one : entry.list()) files.insert(pathOf(one));
    }
    files.erase("");
    return files;
}

void SlotAudioManager::playMusicByName(std::string_view name, bool singleton, bool loop)
{
    int64_t frame = Stage::shared().frameNumber();
    // The first sound of a new frame stores the frame number and forgets the names of the last
    // one.
    if (std::exchange(frame_, frame) != frame) playedInFrame_.clear();
    // The name is noted even if its file turns out to be missing.
    if (!playedInFrame_.emplace(name).second) return;
    playCommonMusic(getAudioFile(name), singleton, loop);
    if (audioList()[name].length() > 0) ++turn_;
}

void SlotAudioManager::playEffectWithInterval(std::string_view name, double interval, bool loop)
{
    std::string file = getAudioFile(name);
    if (!file.empty()) audio().playEffectWithInterval(file, interval, {.loop = loop});
}

void SlotAudioManager::stopMusicByName(std::string_view name)
{
    stopCommonMusic(getAudioFile(name));
}

void SlotAudioManager::playCommonMusic(std::string_view file, bool singleton, bool loop)
{
    if (!file.empty() && Files::exists(file))
        audio().playEffect(std::string(file), {.loop = loop, .isSingle = singleton});
}

void SlotAudioManager::stopCommonMusic(std::string_view file)
{
    audio().stopEffect(std::string(file));
}

// --- Music ---

void SlotAudioManager::playBackgroundMusic(std::string_view name)
{
    std::string file = getAudioFile(name);
    if (file.empty()) return;
    // Comes before the check for the same piece, so that music which was faded out but still plays
    // is heard again.
    dealMusic_OutMuteLoopMusic();
    auto playing = audio().getCurMusicParams();
    if (!playing || playing->audioFile != file) audio().playMusic(file);
}

void SlotAudioManager::stopBackgroundMusic()
{
    audio().stopMusic();
}

void SlotAudioManager::dealMusic_SetLoopMusic(double volume)
{
    // A fade left running would overwrite this volume at its next step.
    dealMusic_OutLoopMusicFade();
    audio().volumeGroupAudio(volume);
}

void SlotAudioManager::dealMusic_OutLoopMusicFade()
{
    if (fader_) fader_->stopAll();
}

void SlotAudioManager::dealMusic_FadeLoopMusic(double duration, double beginVolume, double endVolume,
                                               double delayed)
{
    double start = audio().getVolume().value_or(beginVolume);
    if (!fader_ || std::abs(start - endVolume) < 0.01) return;
    // The default duration of 1 second gives 10 steps.
    int count = static_cast<int>(duration / kFadeStep);
    std::vector<Action> steps = {delay(delayed)};
    for (int left = count; left > 0; --left) {
        steps.push_back(delay(kFadeStep));
        steps.push_back(call([left, start, endVolume] {
            double now = audio().getVolume().value_or(start); // a dialog may have silenced the music
            // Each step closes an equal share of the gap that is left. From 1 to 0 in ten steps,
            // the first takes 1/10 of 1 and gives 0.9, the second 1/9 of 0.9 and gives 0.8; the
            // last has left = 1 and lands on the end volume, even if something else changed the
            // volume meanwhile.
            audio().volumeGroupAudio(now + (endVolume - now) / left);
        }));
    }
    // Only one fade may run, or two would pull the volume in different directions.
    fader_->stopAll();
    fader_->run(sequenceOf(std::move(steps)));
}

// --- Wins ---

/// Of less than the bet only the end is heard.
void SlotAudioManager::playRollupSound(double mul)
{
    // A theme that returns true has dealt with the sound itself, so nothing more is played.
    if (!themeCtl_ || mul < 1 || themeCtl_->checkPlayCustomRollSound(mul)) return;
    if (themeCtl_->isZRVThemeGame()) return playCommonMusic(zrvSound(mul, ""), true, true);
    Tier tier = tierOf(mul);
    // Loops until stopRollupSound() is called with a win of the same tier.
    playMusicByName(soundOf(tier), true, true);
    playVoice(tier.voice, true);
}

void SlotAudioManager::stopRollupSound(double mul)
{
    // The limit is lower than for the start: a win of 0.5 bets started no loop, but still reaches
    // tier sound 1 and plays "rollup01_end".
    if (!themeCtl_ || mul <= 0 || themeCtl_->checkStopCustomRollSound(mul)) return;
    if (themeCtl_->isZRVThemeGame()) {
        stopCommonMusic(zrvSound(mul, ""));
        return playCommonMusic(zrvSound(mul, "end"));
    }
    std::string sound = soundOf(tierOf(mul));
    stopMusicByName(sound);
    playMusicByName(sound + "_end");
    stopNormalRollUpVoice(mul);
}

void SlotAudioManager::playVoice(int level, bool prefersOwn)
{
    if (level == 0) return;
    std::string own = voiceOf(level);
    // The theme's own voice is taken only if its file exists; otherwise the shared one of that
    // level plays.
    if (prefersOwn && !getAudioFile(own).empty()) return playMusicByName(own);
    playCommonMusic(COMMON_VOICES[level]);
}

void SlotAudioManager::playNormalRollUpVoice(double mul)
{
    int level = tierOf(mul).voice;
    // Level 4 uses the shared voice here even if the theme has its own, unlike in
    // playRollupSound().
    playVoice(level, level != 4);
}

void SlotAudioManager::stopNormalRollUpVoice(double mul)
{
    int level = tierOf(mul).voice;
    if (level == 0) return;
    // Which of the two voices was started is not recorded, so both are stopped.
    stopMusicByName(voiceOf(level));
    stopCommonMusic(COMMON_VOICES[level]);
}
