/*
 * Compares the current bet with the lower boost line and shows or removes a lock over the folded
 * header. A flag remembers whether the lock is up, so the unlock animation plays only on the
 * change from locked to unlocked. Both the lock and its lights start hidden, and hide() brings
 * them back to that state from any point of an animation.
 */
#include "src/Systems/BigGuyClash/ClashBetLock.h"

#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"
#include "src/Systems/BigGuyClash/ClashLook.h"
#include "src/UI/ActionTools.h"

ClashBetLock::ClashBetLock(Node& fold_node)
    : lock_(fold_node.need("bet_lock_node")), lights_(fold_node.need("ani_node_1"))
{
    hide();
}

void ClashBetLock::updateFoldBetLockNode(int state, bool withoutAnimation)
{
    double lockBet = BigGuyClashControl::getInstance().getBoostBet().lower;
    if (SlotDataManager::getInstance().getCurBet() >= lockBet) {
        // exchange() clears the flag and returns its old value. A second call with a high enough
        // bet therefore does nothing, and leaves a running unlock animation alone.
        if (std::exchange(isLocked_, false)) withoutAnimation ? hide() : playBetUnlockAnim(state);
        return;
    }
    hide(); // ends an unlock animation
    isLocked_ = true;
    lock_.setVisible(true);
    // The unlock animation fades the lock to 0, so a lock that returns has to be made opaque
    // again.
    lock_.setOpacity(255);
    bool isExtra = ActivityCenterControl::getInstance().getIsAnyExtraCoinRateActivityAvailable();
    lock_.need("normal_node").setVisible(!isExtra);
    lock_.need("extra_node").setVisible(isExtra);
    lock_.need<Label>(isExtra ? "extra_node.bet_lbl" : "normal_node.bet_lbl")
        .setText(ClashLook::betText(lockBet));
    ActionTools::showOnlyChild(lock_.need("bg_node"), "bg_" + std::to_string(state));
}

void ClashBetLock::hide()
{
    isLocked_ = false;
    for (Node* node : {&lock_, &lights_}) {
        node->stopAll();
        node->setVisible(false);
    }
}

void ClashBetLock::playBetUnlockAnim(int state)
{
    // Indexed by state - 1, so the state must be 1 to 3. The order is not numerical: state 2 plays
    // bet_jiesuo3 and state 3 plays bet_jiesuo2.
    constexpr const char* kAnimations[] = {"bet_jiesuo1", "bet_jiesuo3", "bet_jiesuo2"};
    // The leading :: picks the scene action; a plain hide() would call this class's own method at
    // once. The lock is gone after 20/30 of a second, the lights after 32/30.
    lock_.run(sequence(delay(10.0 / 30), fadeOut(10.0 / 30), ::hide()));
    std::string light = "s" + std::to_string(state);
    lights_.setVisible(true);
    ActionTools::showOnlyChild(lights_, light);
    lights_.need<Skeleton>(light).play(kAnimations[state - 1], false);
    lights_.run(sequence(delay(32.0 / 30), ::hide()));
}
