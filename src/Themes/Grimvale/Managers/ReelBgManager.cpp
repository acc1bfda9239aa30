#include "src/Themes/Grimvale/Managers/ReelBgManager.h"

#include "src/Themes/Grimvale/FreeGame.h"
#include "src/Themes/Grimvale/ThemeEvents.h"
#include "src/Themes/Grimvale/ThemeHost.h"

namespace grimvale {

BaseThemeModule::EventMap ReelBgManager::getExtraEventMap()
{
    using Self = ReelBgManager;
    return {
        on(SlotCommonEvents::RECONNECT::FREE_SPIN, &Self::onReconnectFree),
        on(ThemeEvents::ON_TRANSITION_BASE2FREE, &Self::onTransitionBase2Free),
        on(ThemeEvents::ON_TRANSITION_FREE2BASE, &Self::onTransitionFree2Base),
    };
}

void ReelBgManager::onInit()
{
    const ThemeHost& host = ThemeHost::getInstance();
    Node& reels = host.part("base_reel");
    overlays_ = {
        {host, reels.need<Sprite>("reel_frame.frame_in.image_free"), "reel_frame_in"},
        {host, reels.need<Sprite>("reel_frame.frame_out.image_free"), "reel_frame_out"},
    };
    for (double x : {-196.5, -65.5, 65.5, 196.5})
        host.playLoop("base_reel_idle", "animation", reels.need("reel_divider"), {x, 392}, 10);
}

void ReelBgManager::showType(int fg_type, bool animated)
{
    for (FreeOverlay& overlay : overlays_) overlay.setFreeSceneShowState(animated, fg_type);
}

void ReelBgManager::onTransitionBase2Free(const Value& data)
{
    showType(typeOf(data["free_game_data"]), true);
}

void ReelBgManager::onTransitionFree2Base()
{
    for (FreeOverlay& overlay : overlays_) overlay.setFreeSceneHideState(true);
}

void ReelBgManager::onReconnectFree(const Value& data)
{
    showType(typeOf(resumedFreeGame(data)), false);
}

} // namespace grimvale
