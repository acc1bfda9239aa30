#include "src/Themes/Grimvale/Managers/BigWinManager.h"

#include "src/UI/ActionTools.h"

namespace grimvale {

namespace {

constexpr int kFinishTag = 1200203, kHowls = 4;
constexpr double kTremble = 2;
constexpr const char* kReels = "down_node.down_node.node_board_root";

} // namespace

BaseThemeModule::EventMap BigWinManager::getExtraEventMap()
{
    return {on(SlotCommonEvents::BEHAVIOR_STEP::BIG_WIN_EFFECT, &BigWinManager::onBigWinEffect)};
}

void BigWinManager::onBigWinEffect(const Value& data)
{
    double wait = data["delay"].number();
    slotUIManager.cancelDelayCallBack(kFinishTag);
    delayCallBack(wait, [this] { howl(); });
    delayCallBack(
        wait + kTremble, [callback = data["callback"]] { callback(); }, kFinishTag);
}

void BigWinManager::howl()
{
    slotAudioManager.playMusicByName("trigger_bell");
    slotAudioManager.playMusicByName("WolfHowl" + std::to_string(howl_));
    howl_ = howl_ % kHowls + 1;
    Node* reels = slotUIManager.getThemeNode(kReels);
    if (!reels) return;
    ActionTools::stopShakeScene(*reels);
    ActionTools::shakeScene(*reels, kTremble, 3);
}

void BigWinManager::onDestroy()
{
    slotUIManager.cancelDelayCallBack(kFinishTag);
}

} // namespace grimvale
