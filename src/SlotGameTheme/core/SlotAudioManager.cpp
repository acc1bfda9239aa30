#include "src/SlotGameTheme/core/SlotAudioManager.h"

#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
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
constexpr Tier TIERS[] = {{100, 4, 4}, {50, 4, 3}, {25, 4, 2}, {10, 3, 1}, {5, 2, 5}};

Tier tierOf(double mul)
{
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

/// The outside maker's themes have two sounds and no voice.
std::string zrvSound(double mul, const char* end)
{
    return std::string("sounds/bigwin/common_zrv_win") + (mul < 10 ? "1" : "2") + end + ".mp3";
}

AudioControl& audio()
{
    return AudioControl::getInstance();
}

} // namespace

void SlotAudioManager::loadNewTheme(BaseSlotControl& themeCtl)
{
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
    const SlotDataManager& data = SlotDataManager::getInstance();
    Value file = data.getResourceConfig()["audio_list"][name];
    if (!file.isText()) return "";
    std::string path = data.getThemeResourcePath() + "audio/" + file.text();
    return Files::exists(path) ? path : "";
}

void SlotAudioManager::playMusicByName(std::string_view name, bool singleton, bool loop)
{
    int64_t frame = Stage::shared().frameNumber();
    if (std::exchange(frame_, frame) != frame) playedInFrame_.clear();
    if (playedInFrame_.emplace(name).second) playCommonMusic(getAudioFile(name), singleton, loop);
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
    dealMusic_OutMuteLoopMusic();
    const auto& playing = audio().getCurMusicParams();
    if (!playing || playing->audioFile != file) audio().playMusic(file);
}

void SlotAudioManager::stopBackgroundMusic()
{
    audio().stopMusic();
}

void SlotAudioManager::dealMusic_SetLoopMusic(double volume)
{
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
    int count = static_cast<int>(duration / kFadeStep);
    std::vector<Action> steps = {delay(delayed)};
    for (int i = 1; i <= count; ++i) {
        double volume = start + (endVolume - start) * i / count;
        steps.push_back(delay(kFadeStep));
        steps.push_back(call([volume] { audio().volumeGroupAudio(volume); }));
    }
    fader_->stopAll();
    fader_->run(sequenceOf(std::move(steps)));
}

// --- Wins ---

void SlotAudioManager::playRollupSound(double mul)
{
    if (!themeCtl_ || mul <= 0 || themeCtl_->checkPlayCustomRollSound(mul)) return;
    if (themeCtl_->isZRVThemeGame()) return playCommonMusic(zrvSound(mul, ""), true, true);
    Tier tier = tierOf(mul);
    playMusicByName(soundOf(tier), true, true);
    playVoice(tier.voice, true);
}

void SlotAudioManager::stopRollupSound(double mul)
{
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
    if (prefersOwn && !getAudioFile(own).empty()) return playMusicByName(own);
    playCommonMusic(COMMON_VOICES[level]);
}

void SlotAudioManager::playNormalRollUpVoice(double mul)
{
    int level = tierOf(mul).voice;
    playVoice(level, level != 4);
}

void SlotAudioManager::stopNormalRollUpVoice(double mul)
{
    int level = tierOf(mul).voice;
    if (level == 0) return;
    stopMusicByName(voiceOf(level));
    stopCommonMusic(COMMON_VOICES[level]);
}
