/*
 * Each START_SPIN runs up to two checks: a coin comparison, skipped in free games and for spins
 * flagged `ooc_spin_res`, and an action report while the user is at level 1. The comparison
 * rebuilds what the client held before the stake and sets it against the server's last figure.
 * Mismatches in a row are counted in `errorCount_`, which decides when a CoinError goes out.
 */
#include "src/SlotGameTheme/Managers/SlotDebugManager.h"

#include "engine/core/Text.h"
#include "engine/io/Store.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "src/Config/ClientRecord.h"
#include "src/Config/Config.h"
#include "src/Model/User.h"
#include "src/Ports/HeaderFooter.h"

#include <cmath>

BaseThemeModule::EventMap SlotDebugManager::getBaseEventMap()
{
    return {on(SlotCommonEvents::START_SPIN, &SlotDebugManager::onStartSpin)};
}

void SlotDebugManager::onStartSpin(const Value& data)
{
    // Skipped spins leave errorCount_ as it is, so a row of mismatches carries on across free
    // games.
    if (!data["ooc_spin_res"] && !slotDataManager.getFreeGameState()) checkSpinCoins();
    if (User::getInstance().getLevel() == 1) reportFirstSpin();
}

/// The stake is off the player's coins already, and bonuses of new levels may not be on them yet.
void SlotDebugManager::checkSpinCoins()
{
    constexpr double kTolerance = 10000;
    constexpr int kReported = 3;
    const User& user = User::getInstance();
    // With 900000 coins, a bet of 50000 and 20000 coins not shown yet, `local` is 970000. A server
    // figure of 985000 then differs by 15000, which is over the tolerance.
    double local = user.getCoins() + slotDataManager.getCurBet() + Ports::HeaderFooter::unshownCoins();
    double difference = user.serverCoins - local;
    if (Config::appDebugMode && user.serverCoins > 0) showDifference(user.serverCoins, local);
    // A server figure of 0 or less can't be compared and ends the row just as a match does. A gap
    // of exactly 10000 still passes.
    bool isWrong = user.serverCoins > 0 && std::abs(difference) > kTolerance;
    errorCount_ = isWrong ? errorCount_ + 1 : 0;
    // The third mismatch in a row is reported, and so is each one that follows directly, because
    // sending doesn't reset the count.
    if (errorCount_ < kReported) return;
    send_codeInfo_VL(Splunk_Type::CoinError, {{"aid", 639},
                                              {"serverC", user.serverCoins},
                                              {"localC", local},
                                              {"coin_diff", difference},
                                              {"tid", slotDataManager.getThemeId()},
                                              {"event_type", 3}});
}

void SlotDebugManager::reportFirstSpin() const
{
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::theme_game},
                                           {"aid", 101},
                                           {"current", "first_spin"},
                                           {"tid", slotDataManager.getThemeId()},
                                           {"spin_count", User::getInstance().getSpinCount()}});
}

/// A developer turns it off with "popup_coins_diff" 0.
void SlotDebugManager::showDifference(double server, double local)
{
    constexpr double kAlarming = 100000;
    constexpr int kAboveAll = 100;
    double difference = std::abs(server - local);
    Scene* scene = Stage::shared().scene();
    if (Store::shared().integer("popup_coins_diff", 1) != 1 || !scene) return;
    // Only a gap above 100000 creates the label. Once it is there, smaller gaps update it too, so
    // it also shows when the two sides agree again.
    if (!alert_) {
        if (difference <= kAlarming) return;
        alert_ = scene->add(std::make_shared<Label>("commonfonts/ziti18.ttf", 28.f), kAboveAll);
        alert_->setColor({255, 60, 60});
        alert_->setPosition(Screen::width() / 2, Screen::height() / 2);
    }
    alert_->setText(format("SERVER %.0f\nCLIENT %.0f\nDIFFERENCE %.0f", server, local, difference));
}
