/*
 * Decides which feature's node stands above the reels, and swaps it at moments that do not disturb
 * the game. Features register as systems; the first running one by priority is chosen, and
 * rebuild() puts its node into a holder in the theme's header layer. Entering a theme or an update
 * event rebuilds at once. Other changes are merely marked as pending, and are carried out after a
 * spin, on a time tick between spins, or when executePendingRefresh() is called.
 */
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderControl.h"

#include "src/Common/Feature.h"
#include "src/Event/AboveReels.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/SuspensionHeader.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/SlotGameTheme/core/PlayScene.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/UI/Popup/OnScreen.h"

const Feature<SuspensionHeaderControl> suspensionHeaderFeature;

SuspensionHeaderControl::SuspensionHeaderControl()
{
    // Before THEME::ON_ENTER_THEME, which the features' nodes listen to.
    on("enter_theme", [this](const Value&) { addToTheme(); });
    onEvent(EVENTNAMES::HEADER::UPDATE_SUSPENSION_HEADER, [this](const Value& data) {
        rebuild(data["withSpineLight"].boolean());
        // Called after the rebuild, so the sender finds the new node in place.
        data["callback"]();
    });
    onEvent(EVENTNAMES::ABOVE_REELS::FURNISH, [this](const Value&) {
        const System* system = chosenSystem();
        // Only a different choice asks for a refresh; "" stands for no system on either side.
        if ((system ? system->key : "") != shownKey_) requestRefresh();
    });
    // Auto spins leave no other gap than this one.
    onEvent(EVENTNAMES::THEME::SYSTEM_SPIN_END, [this](const Value&) { refreshUnlessBusy(); });
    onEvent(EVENTNAMES::HEADER::REFRESH_TIME, [this](const Value&) {
        auto theme = RunningTheme::get();
        // The tick also comes in the middle of spins and features, when the node must not change.
        if (theme && !theme->isSpinOrFeatureState()) refreshUnlessBusy();
    });
    namespace ports = Ports::SuspensionHeader;
    ports::getCurrentSystemKey.provide(*this, &SuspensionHeaderControl::getCurrentSystemKey);
    ports::isEnableNode.provide(*this, &SuspensionHeaderControl::isEnableNode);
    ports::getHeight.provide(*this, [this] {
        // Includes the holder's shrinking: at a scale of 0.8 the height is 96 points, and without
        // a node it is 0.
        return isEnableNode() ? SuspensionHeaderBaseNode::kHeight * SuspensionNode::fittingScale() : 0;
    });
    ports::executePendingRefresh.provide(*this, &SuspensionHeaderControl::executePendingRefresh);
}

void SuspensionHeaderControl::addSystem(System system)
{
    systems_.push_back(std::move(system));
    // Highest priority first, and equals in the order of their adding: 10, 30, 10 becomes 30, then
    // the first 10, then the second.
    std::ranges::stable_sort(systems_, std::greater(), &System::priority);
}

const SuspensionHeaderControl::System* SuspensionHeaderControl::chosenSystem() const
{
    if (CurrentScene::inTheme() && SlotDataManager::getInstance().isRewardTheme()) return nullptr;
    for (const System& system : systems_)
        if (system.isRunning()) return &system;
    return nullptr;
}

std::string SuspensionHeaderControl::getCurrentSystemKey() const
{
    // In a theme this names what is shown, which can differ from the present choice while a
    // refresh is pending.
    if (suspensionNode()) return shownKey_;
    const System* system = chosenSystem();
    return system ? system->key : "";
}

SuspensionNode* SuspensionHeaderControl::suspensionNode() const
{
    // The handle can outlast its scene, so a holder that is gone or no longer running counts as
    // none.
    return holder_ && holder_->isRunning() ? holder_.get() : nullptr;
}

void SuspensionHeaderControl::addToTheme()
{
    constexpr int kBehindGameHeader = -1;
    auto* scene = dynamic_cast<PlayScene*>(Stage::shared().scene());
    if (!scene || suspensionNode()) return;
    holder_ = Handle<SuspensionNode>(
        scene->getLayerNode("header")->add(std::make_shared<SuspensionNode>(), kBehindGameHeader));
    // The key may still be that of the theme before.
    shownKey_.clear();
    rebuild(false);
}

void SuspensionHeaderControl::rebuild(bool withSpineLight)
{
    // Cleared even when there is no holder, so an old request cannot reach the next theme.
    isRefreshPending_ = false;
    if (!suspensionNode()) return;
    const System* system = chosenSystem();
    // Asked before and after the swap. One system replacing another leaves the room as it was, and
    // then the theme need not be laid out again.
    bool hadRoom = isEnableNode();
    shownKey_ = system ? system->key : "";
    holder_->replace(system ? system->create() : nullptr, withSpineLight);
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    if (hadRoom == isEnableNode()) return;
    if (theme && !theme->isLeft()) theme->adaptToScreen();
    EventCenter::pushEvent(EVENTNAMES::HEADER::SUSPENSION_HEIGHT_CHANGED);
}

void SuspensionHeaderControl::requestRefresh()
{
    // Without a holder the request is dropped, since entering a theme builds the node afresh
    // anyway.
    isRefreshPending_ = suspensionNode() != nullptr;
}

void SuspensionHeaderControl::executePendingRefresh(const Once<>& next)
{
    // Does not ask whether the node is busy; the caller picks the moment. `next` follows in either
    // case.
    if (isRefreshPending_) rebuild(true);
    next();
}

void SuspensionHeaderControl::refreshUnlessBusy()
{
    if (!isRefreshPending_ || !suspensionNode()) return;
    // An empty holder is never busy, so a first node can move in. When refused, the request stays
    // pending for the next event.
    bool isBusy = holder_->node() && holder_->node()->isBusy();
    if (!isBusy && OnScreen::isFree(Layer::Win, holder_.get())) rebuild(true);
}
