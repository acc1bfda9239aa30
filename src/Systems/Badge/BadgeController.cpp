/*
 * Keeps the player's badge status in step with the server and decides when the badge screens open.
 * Replies update the status, and the badges that setTaskStatus returns go to announce, which
 * gathers them by theme until showBadgeGetDialog can show them. The base status is asked for until
 * a first reply has come, and again after a reconnect or refreshed blocks. The theme's events
 * supply the entered theme and the bet, by which the sidebar's icon shows its lock.
 */
#include "src/Systems/Badge/BadgeController.h"

#include "src/Common/Feature.h"
#include "src/Common/RunningTheme.h"
#include "src/Config/ThemeList.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/Systems/Badge/BadgeEvents.h"
#include "src/Systems/Badge/BadgeLobbyIcon.h"
#include "src/Systems/Badge/Badge_Theme_Icon_Node.h"
#include "src/UI/Popup/MayOpen.h"
#include "src/UI/Popup/PopupController.h"

namespace {

// The tip is remembered for each theme and each player.
std::string tipKey()
{
    return "badge_enter_theme_tip" + std::to_string(BadgeThemes::getCurrentThemeId()) +
           std::to_string(User::getInstance().getUserID());
}

} // namespace

const Feature<BadgeController> badgeFeature;

BadgeController::BadgeController()
    : Controller(ResetTurn::BadgeController),
      package_({.getResource =
                    [] {
                        return DownloadResource::List{{DOWNLOAD_TYPE::SYSTEM, "badge"}};
                    },
                .isDownloadResLevelAvailable = &BadgeController::isDownloadResLevelAvailable})
{
    on("get_badge_base_status", &BadgeController::onGetBadgeBaseStatus);
    on("batch_spin", &BadgeController::onBatchSpin);
    for (const char* command : {"collect_coins", "theme_store", "theme_map"})
        on(command, &BadgeController::onCollectCoins);
    on("enter_theme", &BadgeController::onEnterTheme);
    on("keepalive", [this](const Value&) { start(); }); // the first reply may have been lost
    on("reconnect", [this](const Value&) { sendGetBadgeBaseStatus(); });
    onEvent(EVENTNAMES::LOBBY::THEMES_KNOWN, [this](const Value&) {
        package_.checkForceDownloadResource();
        start();
    });
    onEvent(EVENTNAMES::USER::LEVEL, [this](const Value&) { start(); });
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, [this](const Value&) { sendGetBadgeBaseStatus(); });
    // Unlike actionOnEnterTheme, it also comes when free games had to be finished first.
    onEvent(EVENTNAMES::THEME::ON_ENTER_THEME, [this](const Value&) { onThemeReady(); });
    onEvent(EVENTNAMES::THEME::CHANGE_BET, [this](const Value& data) { updateBet(data["bet"].number()); });
    onEvent(EVENTNAMES::THEME::SYSTEM_SPIN_END, [this](const Value& data) {
        // Badges earned during free games wait for a spin end that is not marked isFG.
        if (!data["isFG"]) showBadgeGetDialog();
    });
}

void BadgeController::reset()
{
    clearStatus();
    // Without this, start would not ask for the next player's status.
    hasStatus_ = false;
    curBet_.reset();
    toShow_.clear();
}

// True from `levels` levels before the badge level on, provided that the server has switched
// badges on. If kLevel were 20, a value of 5 would let level 15 pass.
bool BadgeController::isWithinLevels(int levels)
{
    const User& user = User::getInstance();
    return user.loginValue("badge_switch").toNumber() == 1 && user.getLevel() >= BadgeConfig::kLevel - levels;
}

void BadgeController::start()
{
    // Several events lead here, since the badges may become available only later. Once a status
    // has come, the call does nothing.
    if (!hasStatus_) sendGetBadgeBaseStatus();
}

// --- The server's replies ---

void BadgeController::sendGetBadgeBaseStatus()
{
    if (isAvailable()) Socket::getInstance().send("get_badge_base_status", Value::table());
}

void BadgeController::onGetBadgeBaseStatus(const Value& reply)
{
    Value block = reply["badge_system"];
    if (!block) return;
    // Set only for a reply that has the block; after an empty one the next keepalive asks again.
    hasStatus_ = true;
    setGameStatus(block["game_status"]);
    if (block["all_brief_status"]) {
        setBriefStatus(block["all_brief_status"]);
        dealAllBriefStatusOrder();
    }
    announce(setTaskStatus(block["task_status"]));
    // The events come last, so that their listeners find the new status. The icon in the lobby
    // depends on the brief status set above.
    EventCenter::pushEvent(EVENTNAMES::BADGE::GET_BADGE_BASE_STATUS);
    EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON);
}

void BadgeController::onEnterTheme(const Value& reply)
{
    announce(setTaskStatus(reply["task_status"]));
}

/// What a spin completes is announced by the message that follows it.
void BadgeController::onBatchSpin(const Value& reply)
{
    setTaskStatus(reply["task_status"]);
    setGameStatus(reply["game_status"]);
}

void BadgeController::onCollectCoins(const Value& reply)
{
    // These commands also reply without badge data, which must not touch the status.
    if (!reply["task_status"]) return;
    setGameStatus(reply["game_status"]);
    announce(setTaskStatus(reply["task_status"]));
}

// Badges of a theme that is not being played wait under its ID. During a spin or feature the
// dialog waits too, and SYSTEM_SPIN_END brings it. An empty list is of use as well: it shows what
// has been waiting.
void BadgeController::announce(const std::vector<Badge>& earned)
{
    for (auto [theme, task] : earned) toShow_[theme].push_back(task);
    auto running = enteredTheme();
    if (running && !running->isSpinOrFeatureState()) showBadgeGetDialog();
}

void BadgeController::sendPickBadgeBonusGame(std::function<void()> failed)
{
    // `failed` serves twice: for an answer that refuses the pick, and for a request that fails.
    pick_.send({}, {[failed](const Prize& answer) {
                        if (answer.isRefused()) failed();
                    },
                    failed});
}

void BadgeController::onPickBadgeBonusGame(const Value& reply)
{
    setPickInfo(reply);
    setGameStatus(reply["game_status"]);
    toShow_.clear(); // who uses the picks knows of the badges that brought them
    if (reply["pick_info"]) EventCenter::pushEvent(EVENTNAMES::BADGE::PICK_BADGE_BONUS_GAME);
}

void BadgeController::onCollectBadgeBonusGame(const Value& reply)
{
    setGameStatus(reply["game_status"]);
    if (reply["badge_bonus_prize"]) EventCenter::pushEvent(EVENTNAMES::BADGE::COLLECT_BADGE_BONUS_GAME);
}

/// The reply tells coins and chips as a reward descriptor, and packs as any other reply does.
void BadgeController::sendCollectBadgeBonusGame(const Once<Prize, Prize>& paid)
{
    auto answered = [paid](const Prize& packs) {
        Rewards won = Rewards::described(packs.reply()["badge_bonus_prize"]);
        // The first prize has the coins and chips of the descriptor added to the reply's own; the
        // second is the reply's alone.
        paid(packs.beside({{"win", won.amountOf(RewardKind::Coins)},
                           {"delta_chips", won.amountOf(RewardKind::Chips)}}),
             packs);
    };
    collect_.send({}, {answered, [paid] { paid.drop(); }});
}

// --- Screens ---

void BadgeController::showBadgeDialog() const
{
    if (canPlay()) PopupController::getInstance().popupDialogDirectly("badge_main");
}

void BadgeController::showBadgeInfoDialog() const
{
    if (canPlay()) PopupController::getInstance().popupDialogDirectly("badge_info");
}

void BadgeController::showBadgeThemeMainDialog() const
{
    if (canPlay()) PopupController::getInstance().addDialogToPopupFront("badge_theme_main");
}

// With `overlap` the dialog opens directly; otherwise it goes to the front of the waiting popups.
void BadgeController::showBadgePickDialog(bool overlap) const
{
    PopupController& popups = PopupController::getInstance();
    if (!canPlay()) return;
    overlap ? popups.popupDialogDirectly("badge_pick") : popups.addDialogToPopupFront("badge_pick");
}

void BadgeController::showBadgePickInfoDialog() const
{
    if (canPlay()) PopupController::getInstance().popupDialogDirectly("badge_pick_info");
}

void BadgeController::showBadgePickWinDialog(const Once<>& closed) const
{
    // `closed` is called even when there is nothing to show, so that the caller's sequence goes
    // on.
    if (!canPlay() || !hasPickPrize()) return closed();
    PopupController::getInstance().popupDialogDirectly("badge_pick_win", {},
                                                       [closed](const Value&) { closed(); });
}

/// Only of the theme that is played, since that brings the badges' names and pictures.
void BadgeController::showBadgeGetDialog()
{
    int theme = getCurrentThemeId();
    if (!toShow_.contains(theme) || !canPlay()) return;
    // Sent before the check below, so listeners hear of waiting badges even if the dialog may not
    // open yet, and hear it again at each new try.
    EventCenter::pushEvent(EVENTNAMES::BADGE::GET_BADGE);
    if (!mayOpen(Reason::News)) return; // it is asked again after each spin
    // The entry is taken out only after all checks have passed; earlier, a refused dialog would
    // lose the badges. Taking it out also keeps the same badges from being shown twice.
    auto completed = toShow_.extract(theme);
    Value tasks = Value::table();
    for (int task : completed.mapped()) tasks.add(task);
    PopupController::getInstance().addDialogToPopupFront("badge_get",
                                                         {{"tid", completed.key()}, {"taskIdList", tasks}});
}

void BadgeController::downloadThemeLoadingRes() const
{
    auto& downloads = DownloadController::getInstance();
    for (const Brief& theme : getAllBriefStatus()) {
        const ThemeEntry* entry = findTheme(theme.tid);
        std::string key = entry ? entry->resourceId : "";
        // Skips themes that the list does not know and those whose loading pictures need no
        // download.
        if (!entry || !downloads.needDownload(DOWNLOAD_TYPE::THEMELOADING, key)) continue;
        downloads.downloadRes({.resType = DOWNLOAD_TYPE::THEMELOADING,
                               .resKey = key,
                               .onSuccess =
                                   [](const std::string&) {
                                       EventCenter::pushEvent(EVENTNAMES::BADGE::DOWNLOAD_THEME_LOADING);
                                   },
                               .cbKey = "BadgeController"});
    }
}

// --- The sidebar's icon ---

bool BadgeController::isActivityThemeBListAvailable() const
{
    // Inside a theme that theme itself must have badges; in the lobby any brief status is enough.
    bool hasBadges =
        CurrentScene::inTheme() ? isBagdeTheme(getCurrentThemeId()) : !getAllBriefStatus().empty();
    return isAvailable() && hasBadges;
}

std::shared_ptr<BaseTipItem> BadgeController::createActivityThemeBListNode()
{
    if (!CurrentScene::inTheme()) return std::make_shared<BadgeLobbyIcon>();
    auto icon = std::make_shared<Badge_Theme_Icon_Node>();
    themeIconNode_ = icon;
    // An icon made after the theme was entered has missed onThemeReady and catches up here. One
    // made earlier is refreshed by onThemeReady.
    if (enteredTheme()) icon->refreshUnlockNode(true);
    return icon;
}

// Gives the running theme only after onThemeReady has noted it. While a new theme still loads,
// entered_ points to the former one or to nothing, and the result is null.
std::shared_ptr<RunningTheme> BadgeController::enteredTheme() const
{
    auto theme = RunningTheme::get();
    return theme == entered_.lock() ? theme : nullptr;
}

void BadgeController::onThemeReady()
{
    // Noted first, because announce asks enteredTheme whether a dialog may be shown.
    entered_ = RunningTheme::get();
    curBet_ = SlotDataManager::getInstance().getCurBet();
    if (themeIconNode_) themeIconNode_->refreshUnlockNode(true);
    announce({});
}

void BadgeController::updateBet(double bet)
{
    // The lock depends on curBet_, so it is read before and after the change. The icon plays an
    // animation only when the result differs, and an empty result now counts as unlocked.
    auto before = isThemeLockBet();
    curBet_ = bet;
    auto now = isThemeLockBet();
    if (before == now || !themeIconNode_) return;
    now.value_or(false) ? themeIconNode_->showLockSpine() : themeIconNode_->showUnlockSpine();
}

// True until setEnterThemeTipFlag has stored 1. The key follows the current theme, so both calls
// have to be made while the same theme is current.
bool BadgeController::isEnterThemeTipFlag()
{
    return libMM::getIntegerForKey(tipKey()) == 0;
}

void BadgeController::setEnterThemeTipFlag()
{
    libMM::setIntegerForKey(tipKey(), 1);
}
