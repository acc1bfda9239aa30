/*
 * Decides whether the theme has a booster bar and dialog, and keeps both as nodes in the theme's
 * top layer. Events from the theme's bus lead to resetRaroDozuvNode(), which makes or removes the
 * bar, to showDialog() and closeDialog(), which swap the dialog, or to checkPurchaseState(), which
 * has an open dialog redraw itself. The handles `dialog` and `gmBar` double as the state: a null
 * one means that there is no such node. The questions of both nodes are answered from ports, the
 * data center and debug flags at the time of the call, with nothing cached here.
 */
#include "src/SlotGameTheme/RaroDozuv/RaroDozuvManager.h"

#include "engine/io/Store.h"
#include "src/Config/Config.h"
#include "src/Event/AboveReels.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/Packages.h"
#include "src/Ports/ZezuRerez.h"
#include "src/SlotGameTheme/RaroDozuv/RaroDozuvBar.h"
#include "src/SlotGameTheme/RaroDozuv/ThemeBaseRaroDozuvDialogControl.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/UI/Popup/PopupController.h"

namespace {

// Marks the delayed refresh of onRefreshDay(), so that it can be cancelled by a newer one or by
// onDestroy().
constexpr int REFRESH_ACTION_TAG = 1005;

// A stored 1 counts only in appDebugMode. Callers join the result with `||`, so it can switch a
// feature on but not off.
bool isForcedForDebugging(const char* key)
{
    return Config::appDebugMode && Store::shared().integer(key) == 1;
}

} // namespace

BaseThemeModule::EventMap RaroDozuvManager::getEventMap()
{
    return {on(SlotCommonEvents::REFRESH_DAY, &RaroDozuvManager::onRefreshDay),
            on(SlotCommonEvents::ON_VBOOSTER_EXPIRE, &RaroDozuvManager::onVboosterExpire),
            on(SlotCommonEvents::ON_COLLECT_STORE, &RaroDozuvManager::checkPurchaseState),
            on(SlotCommonEvents::ZEZU_REREZ::SHOW_DIALOG, &RaroDozuvManager::onShowDialog),
            on(SlotCommonEvents::ZEZU_REREZ::CLOSE_DIALOG, &RaroDozuvManager::onCloseDialog)};
}

void RaroDozuvManager::onInit()
{
    // This may find no top layer or main view yet and then makes no bar, so FURNISH tries again. A
    // repeated call keeps a bar that exists.
    resetRaroDozuvNode();
    EventCenter::registerObjectEvent(
        EVENTNAMES::ABOVE_REELS::FURNISH, [this](const Value&) { resetRaroDozuvNode(); }, *this);
}

void RaroDozuvManager::onDestroy()
{
    // The pending refresh captures `this` and could make a new bar, so it is cancelled before the
    // nodes go.
    slotUIManager.cancelDelayCallBack(REFRESH_ACTION_TAG);
    closeDialog(true);
    if (gmBar) gmBar->removeFromParent();
}

// --- The dialog ---

void RaroDozuvManager::onShowDialog(const Value& data)
{
    showDialog([callback = data["callback"]] { callback(); }, data["not_count_down"].boolean());
}

ThemeBaseRaroDozuvDialogControl* RaroDozuvManager::showDialog(const Once<>& callback, bool notCountDown)
{
    constexpr int kAboveSideIcons = 1;
    // The content node is checked here because placeDialog() reads its scale without a check of
    // its own.
    if (!shouldShowDialog() || !getThemeViewContentNode()) {
        callback();
        return nullptr;
    }
    // The old dialog goes before the new one is assigned, as `dialog` holds just one; afterwards
    // this call would remove the new one.
    closeDialog(true);
    dialog = slotUIManager.themeTopLayer->add(
        std::make_shared<ThemeBaseRaroDozuvDialogControl>(*this, callback, notCountDown), kAboveSideIcons);
    placeDialog();
    // The dialog itself owns the listener and runs the action. With delay(0) the placing is queued
    // as an action instead of running inside the resize event.
    EventCenter::registerObjectEvent(
        EVENTNAMES::SYSTEM::SCREEN_RESIZE,
        [this](const Value&) { dialog->run(sequence(delay(0), call([this] { placeDialog(); }))); }, *dialog);
    return dialog.get();
}

/// It takes the place and scale of the reels, but lies in a higher layer, where no side icon covers it.
void RaroDozuvManager::placeDialog()
{
    Node& layer = *dialog->parent();
    dialog->setPosition(layer.fromWorld(getMainCtl().getAutoNode()));
    // Dividing by the layer's scale turns a world scale into a local one: with reels at 0.9 in a
    // layer at 0.6 the dialog gets 1.5, and 0.6 * 1.5 is 0.9 again.
    dialog->setScale(getThemeViewContentNode()->worldScale().x / layer.worldScale().x);
}

/// The handle lasts through the dialog's exit, so that the next dialog can take its place even then.
void RaroDozuvManager::closeDialog(bool immediate)
{
    if (!dialog) return;
    immediate ? std::exchange(dialog, nullptr)->removeFromParent() : dialog->close();
}

void RaroDozuvManager::checkPurchaseState()
{
    if (dialog) dialog->checkPurchaseState();
}

// --- The bar ---

int RaroDozuvManager::getSideBarState() const
{
    return gmBar ? gmBar->state() : -1;
}

void RaroDozuvManager::onRefreshDay()
{
    // Several events within half a second end in one refresh, 0.5 seconds after the last.
    slotUIManager.cancelDelayCallBack(REFRESH_ACTION_TAG);
    delayCallBack(
        0.5, [this] { resetRaroDozuvNode(); }, REFRESH_ACTION_TAG);
}

void RaroDozuvManager::onVboosterExpire()
{
    checkPurchaseState();
    resetRaroDozuvNode();
}

// Brings the bar in line with getCurThemeRerezState(). When that is false, the bar goes at once,
// while an open dialog still plays its exit.
void RaroDozuvManager::resetRaroDozuvNode()
{
    constexpr int kBelowSidebar = -2;
    if (!getCurThemeRerezState()) {
        if (gmBar) std::exchange(gmBar, nullptr)->removeFromParent();
        return closeDialog(false);
    }
    if (gmBar || !slotUIManager.themeTopLayer || !slotUIManager.getMainView()) return;
    gmBar = slotUIManager.themeTopLayer->add(std::make_shared<RaroDozuvBar>(*this), kBelowSidebar);
    // During the entrance, a spin or a feature the new bar is left slid out, and nothing here
    // slides it in later.
    if (!getMainCtl().isInEnterThemeProcess() && !slotDataManager.isSpinOrFeatureState()) gmBar->slide(true);
}

// --- What the dialog and the bar ask ---

bool RaroDozuvManager::getPlayerBoosterState() const
{
    return isForcedForDebugging("enableThemeBooster") ||
           Ports::ZezuRerez::getIsThemeGMAvailable(getThemeId());
}

double RaroDozuvManager::getPlayerBoosterEndTimeStamp() const
{
    return DataCenter::get("user.vip.vboost_end").number();
}

bool RaroDozuvManager::getCurThemeRerezState() const
{
    // The packages are required even when the debug flag forces the feature, since the dialog
    // builds its layouts from common_theme.
    return Ports::Packages::isHere({"system", "common_theme"}) &&
           (isForcedForDebugging("enableRaroDozuv") || Ports::ZezuRerez::getIsGMTheme(getThemeId()));
}

double RaroDozuvManager::getCurThemeRerezEndTimeStamp() const
{
    return DataCenter::get("user.vip.gm_end").number();
}

// The dialog also uses the result as a test: an empty function means no store popup is configured,
// and the boost button is hidden.
std::function<void()> RaroDozuvManager::getPlayerBoosterPurchaseRedirectFunc()
{
    constexpr const char* kStore = "store_main_popup";
    if (!PopupController::getInstance().getPopupDialogConfig(kStore)) return {};
    return [] {
        PopupController::getInstance().popupDialogDirectly(kStore, {{"from", "theme_base_control"}});
    };
}
