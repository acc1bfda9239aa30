#include "src/Themes/Grimvale/Managers/FreeBoardManager.h"

namespace grimvale {

void FreeBoardManager::handleSpinResult(const Value& reply)
{
    endSpecialReel(0);
    MoonBoard::handleSpinResult(reply);
    Value info = slotDataManager.getRetData()["theme_info"];
    if (info["wild_reel_list"]) rollWildReels(info["wild_reel_list"]);
    showSpecialReel(info["gm_special_wild_reel"]);
}

/// The server counts reels from 0.
void FreeBoardManager::rollWildReels(const Value& wild_reel_list)
{
    Value reels = reelConfig()["theme_reels"].deepCopy();
    for (const Value& index : wild_reel_list.list()) {
        auto col = static_cast<int>(index.integer()) + 1;
        if (Value strip = reelConfig()["custom_reels"][col]) reels.set(col, strip);
    }
    resetCurrentReels(reels);
}

// --- The extra wild reel of games that are played with the booster ---

void FreeBoardManager::showSpecialReel(const Value& reel)
{
    constexpr double kColumnWidth = 131, kShown = 1.2, kFade = 0.2;
    Node* holder = slotUIManager.getThemeNode("down_node.down_node.node_board_root.reel_notify");
    if (!reel.isNumber() || reel.number() < 0 || !holder) return;
    specialReel_ = static_cast<int>(reel.integer()) + 1;
    specialEffect_ =
        slotUIManager.art()->addSpineAnimation({.key = "reel_notify",
                                                .parent = holder,
                                                .pos = Vec2(kColumnWidth * (specialReel_ - 3), 0),
                                                .zOrder = 20,
                                                .animation = "animation",
                                                .isRetain = true,
                                                .isLoop = false,
                                                .timeScale = 2});
    if (specialEffect_) specialEffect_->run(sequence(delay(kShown), fadeTo(kFade, 0), removeSelf()));
}

void FreeBoardManager::endSpecialReel(double time)
{
    specialReel_ = 0;
    if (!specialEffect_) return;
    specialEffect_->stopAll();
    if (time > 0) return specialEffect_->run(sequence(fadeTo(time, 0), removeSelf()));
    specialEffect_->removeFromParent();
}

void FreeBoardManager::onReelFallBottomHandler(int col, bool is_fast)
{
    MoonBoard::onReelFallBottomHandler(col, is_fast);
    if (col == specialReel_) endSpecialReel(0.1);
}

void FreeBoardManager::onDestroy()
{
    endSpecialReel(0);
    MoonBoard::onDestroy();
}

} // namespace grimvale
