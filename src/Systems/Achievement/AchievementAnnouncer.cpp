/*
 * Collects the achievement news that server replies bring and decides when and how the player sees
 * it. News is merged into `pending_`, waits there while a flag for manual mode, a spin, a payout
 * or an entrance holds it back, and is taken out by switchToAutoMode. From there openFinishDialog
 * shows a popup or a banner, or puts the news back when neither can be shown.
 */
#include "src/Systems/Achievement/AchievementAnnouncer.h"

#include "engine/io/Store.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Ports/CoinPusher.h"
#include "src/SlotGameTheme/core/PlayScene.h"
#include "src/Systems/Achievement/AchievementBanner.h"
#include "src/Systems/Achievement/AchievementConfig.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/UI/Popup/HandsFree.h"
#include "src/UI/Popup/MayOpen.h"
#include "src/UI/Popup/OnScreen.h"

namespace {

// A newer entry replaces the one under the same key, except that task flags add up: with 1,0,0,0,0
// waiting and 0,0,1,0,0 arriving, the store holds 1,0,1,0,0, so a task not yet announced is not
// lost.
void mergeAnnouncements(const Value& store, const Value& data)
{
    for (std::string_view part : {"new_ach", "new_theme_ach", "delta_theme_ach"})
        for (const auto& [key, value] : data[part].fields()) {
            if (!store[part]) store.set(part, Value::table());
            // Copied because the flags are set on it below, which would otherwise write into the
            // caller's data.
            Value merged = value.deepCopy();
            if (part == "delta_theme_ach" && merged.isTable())
                for (const auto& [task, flag] : store[part][key].fields())
                    if (flag == 1) merged.set(task, 1);
            store[part].set(key, merged);
        }
}

} // namespace

void AchievementAnnouncer::announce(const Value& reply, const std::string& command)
{
    // This has to precede the next test, which then stores the news of such a command instead of
    // announcing it.
    if (autoSwitchProtocols.contains(command)) switchToManualMode();
    if (isManual_ || isPaying_) return storePendingAchievementData(reply);
    if (std::ranges::count(kUltimateJpCommands, command) > 0) {
        awaitsUltimateJp_ = true;
        return storePendingAchievementData(reply);
    }
    // What the reply itself opens comes first.
    constexpr double kMoment = 0.5;
    // Stored before the wait, so that the news outlasts a change of mode. Replies within the same
    // half second share one popup: the first timer takes everything, and the next finds nothing
    // waiting.
    storePendingAchievementData(reply);
    auto tell = [this] {
        // Asked again because the mode may have changed during the wait, and switchToAutoMode
        // would itself end manual mode.
        if (!isManual_ && !isPaying_) switchToAutoMode({.isShow = true, .place = OpenStyle::Tail});
    };
    TimerCallFunc::addCallFunc(tell, kMoment, AchievementController::getInstance());
}

void AchievementAnnouncer::notifyUltimateJpCollectDialogClosed()
{
    // The exchange lets only the first closing count. In manual mode the news stays in the store.
    if (std::exchange(awaitsUltimateJp_, false) && !isManual_) switchToAutoMode({.isShow = true});
}

void AchievementAnnouncer::resetAnnouncements()
{
    // `pending_` is left alone; keepAnnouncementsFor decides about that.
    isManual_ = isSpinning_ = isPaying_ = isEntering_ = awaitsUltimateJp_ = false;
}

void AchievementAnnouncer::keepAnnouncementsFor(int64_t player)
{
    // The same player signing in again keeps the news. Another gets a new table instead of an
    // emptied one, because a popup still queued may hold the old table and write its news back
    // there.
    if (std::exchange(player_, player) != player) pending_ = Value::table();
}

void AchievementAnnouncer::storePendingAchievementData(const Value& data)
{
    mergeAnnouncements(pending_, data);
}

bool AchievementAnnouncer::hasPendingAchievementData() const
{
    // Flags in `delta_theme_ach` alone announce nothing.
    return !pending_["new_ach"].empty() || !pending_["new_theme_ach"].empty();
}

Value AchievementAnnouncer::takePendingAchievementData()
{
    Value taken = pending_.deepCopy();
    // Empties the parts but keeps the table itself, which queued popups share. The loop runs over
    // the copy, so the store can change meanwhile.
    for (const auto& [part, news] : taken.fields()) pending_.set(part, {});
    return taken;
}

bool AchievementAnnouncer::switchToAutoMode(const Switch& how, const Once<>& callback)
{
    auto skip = [&] {
        callback();
        return false;
    };
    if (isSpinning_ || (isEntering_ && !how.LobbyState && !how.pay_end)) return skip();
    if (how.pay_end) isPaying_ = false;
    if (isPaying_) return skip();
    // Manual mode ends here even if nothing waits to be announced.
    if (!how.LobbyState) isManual_ = false;
    // A call that would show news leaves it stored during the coin pusher's scene, while one
    // without `isShow` goes on and drops it below.
    if ((how.isShow && Ports::CoinPusher::isInXmasScene()) || !hasPendingAchievementData()) return skip();
    Value data = takePendingAchievementData();
    if (!how.isShow || !AchievementController::getInstance().isAvailable()) return skip();
    openFinishDialog(data, callback, how.place, how.collectToHeader);
    return true;
}

void AchievementAnnouncer::openFinishDialog(const Value& data, const Once<>& callback, OpenStyle place,
                                            bool collectToHeader)
{
    // The package is fetched long before the first announcement. If it is missing, the news waits for it, and
    // not the player.
    if (Ports::CoinPusher::isInXmasScene() ||
        !AchievementPackages::isAchievementResourceReady(AchievementConfig::kAchievedPop)) {
        storePendingAchievementData(data);
        return callback();
    }
    // The popup's option goes into a copy, so that `data` can return to the store without it.
    Value shown = data.isTable() ? data.deepCopy() : Value::table();
    shown.set("collectToHeader", collectToHeader);
    // The banner covers no reels, so auto spin always has it.
    bool isSmall = Store::shared().integer(kSmallSetting) != 0 && CurrentScene::inTheme();
    // The setting counts only inside a theme, but auto spin and a refusal by mayOpen lead to the
    // banner anywhere.
    if (isSmall || HandsFree::isOn() || !mayOpen(Reason::News)) {
        showBanner(shown);
        return callback();
    }

    // A popup that leaves the queue unseen, as when a theme is entered, gives its news back: to the store of
    // this player, not of the next.
    auto unseen = [callback, data, store = pending_] {
        mergeAnnouncements(store, data);
        callback.drop();
    };
    Once<> closed{[callback] { callback(); }, unseen};
    // Icons that could not be fetched have placeholders.
    auto open = [place, shown, closed](bool) {
        OnScreen::await(Layer::Dialog, [place, shown, closed] {
            popupAchievementDialog(place, "achievement_finish_dialog", shown, closed);
        });
    };
    auto icons = AchievementPackages::forPopupQueue(AchievementPackages::getFinishDialogResourceList(data));
    PopupController::getInstance().waitForPackages(icons, false, open);
}

void AchievementAnnouncer::showBanner(const Value& data)
{
    auto* showing = dynamic_cast<AchievementBanner*>(banner_.get());
    // A banner that has begun to leave takes no more news, so a new one is made then.
    if (showing && banner_->isRunning() && showing->isShowing()) return showing->addNewAchievement(data);

    auto* scene = dynamic_cast<PlayScene*>(Stage::shared().scene());
    auto banner =
        scene ? ClassRegistry::create<Node>(AchievementBanner::kClass, {{"achievementData", data}}) : nullptr;
    // Without a PlayScene, or without a registered banner class, the news goes back to wait.
    if (!banner) return storePendingAchievementData(data);
    banner_ = scene->getLayerNode("footer_header_top")->add(banner, 10);
    dynamic_cast<AchievementBanner&>(*banner).show(data);
}

void AchievementAnnouncer::popupAchievementDialog(OpenStyle place, const std::string& key, const Value& data,
                                                  const Once<>& callback)
{
    PopupController::getInstance().open(place, key, data, [callback](const Value&) { callback(); });
}
