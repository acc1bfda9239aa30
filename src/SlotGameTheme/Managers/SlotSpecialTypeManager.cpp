/*
 * Plays `start_audio` when a special result starts; when all reels have stopped, ends it and plays
 * `stop_audio`.
 */
#include "src/SlotGameTheme/Managers/SlotSpecialTypeManager.h"

BaseThemeModule::EventMap SlotSpecialTypeManager::getBaseEventMap()
{
    return {
        on(SlotCommonEvents::SPECIAL_TYPE::START, &SlotSpecialTypeManager::onSpecialTypeStart),
        on(SlotCommonEvents::ON_ALL_REEL_STOP, &SlotSpecialTypeManager::onAllReelStop),
    };
}

void SlotSpecialTypeManager::onSpecialTypeStart(const Value& data)
{
    running_ = data;
    slotAudioManager.playMusicByName(data["start_audio"].text());
}

void SlotSpecialTypeManager::onAllReelStop()
{
    // Emptied at once, so later stops without a special result stay silent.
    Value ended = std::exchange(running_, {});
    if (!ended) return;
    slotAudioManager.stopMusicByName(ended["start_audio"].text());
    slotAudioManager.playMusicByName(ended["stop_audio"].text());
}
