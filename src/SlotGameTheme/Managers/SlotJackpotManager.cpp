/*
 * Keeps jackpot meters in step with the bet and puts the boost offer between a shown win and the
 * rest of the flow. The meters are read from the node's configuration once at init and redrawn on
 * each bet change. The offer depends on the win's size in bets and on a boost or ticket being
 * there; its dialog reports back through the caller's callback, which is also called when nothing
 * is offered.
 */
#include "src/SlotGameTheme/Managers/SlotJackpotManager.h"

#include "engine/text/Label.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/UI/CreatorUI/MRControllerBase.h"
#include "src/UI/Popup/CreatorNode.h"

namespace Events = SlotCommonEvents;

namespace {

constexpr double kBoostThreshold = 500; // bets

/// The player's tickets are lists: id, multiplier, expiry in seconds. One without an expiry always serves.
bool holdsTicket()
{
    // The server clock counts milliseconds, the expiries seconds.
    double now = ServerClock::getNewServerTime() / 1000;
    // The entries count from 1, so the expiry is entry 3. One valid ticket is enough.
    for (const Value& ticket : DataCenter::get("user.jp_boost_stock").list())
        if (!ticket[3] || ticket[3].toNumber() >= now) return true;
    return false;
}

} // namespace

BaseThemeModule::EventMap SlotJackpotManager::getBaseEventMap()
{
    return {
        on(Events::ON_BET_CHANGE, &SlotJackpotManager::onBetChange),
        on(Events::REQUEST_JACKPOT_BOOST_COLLECT, &SlotJackpotManager::onRequestJackpotBoostCollect),
    };
}

// --- Meters ---

void SlotJackpotManager::initJackpotNode()
{
    Node* node = slotUIManager.getThemeNode(getJackpotNodePath());
    // Without the node jackpot_node stays empty and onBetChange does nothing, so a theme without
    // meters can still use the boost.
    if (!node) return;
    jackpot_node = *node;
    jackpot_list_ = nodeConfig(*node, "jackpotConfig")["jackpotList"];
    // Fills the meters for the current bet, without waiting for the player to change it.
    onBetChange({{"bet", slotDataManager.getCurBet()}});
}

void SlotJackpotManager::onBetChange(const Value& data)
{
    if (!jackpot_node || !data["bet"]) return;
    for (int index = 1; index <= meterCount(); ++index)
        showMeter(index, getMeterValue(index, data["bet"].number()));
}

double SlotJackpotManager::getMeterValue(int index, double bet) const
{
    Value meter = jackpot_list_[index];
    // A bet of 10000 with `division` 100 and `multi` 5000 gives 500000. The lower bound of 1
    // prevents a division by zero.
    return bet / std::max(1.0, meter["division"].number(1)) * meter["multi"].number();
}

void SlotJackpotManager::showMeter(int index, double value)
{
    Value meter = jackpot_list_[index];
    auto& label = jackpot_node->need<Label>(meter["jp_label"].text());
    label.shrinkToWidth(static_cast<float>(meter["maxWidth"].number()));
    label.setText(FONTS::formatCoinsInTheme(value));
}

// --- The boost ---

double SlotJackpotManager::getJackpotWinMultiplierForBoost(const Value& jp_win_data) const
{
    // `win_coins` serves when the data has no `jp_win`.
    double win = jp_win_data["jp_win"].toNumber(jp_win_data["win_coins"].toNumber());
    double bet = slotDataManager.getCurBet();
    // A win of 6000000 at a bet of 10000 gives 600 and reaches the threshold; 4000000 gives 400
    // and doesn't. Without a win or a bet the result is 0, so there is no offer.
    return win > 0 && bet > 0 ? win / bet : 0;
}

bool SlotJackpotManager::shouldOfferJackpotBoostCollect(const Value& jp_win_data) const
{
    if (skipJackpotBoostCollect || getJackpotWinMultiplierForBoost(jp_win_data) < kBoostThreshold)
        return false;
    return jp_win_data["boost"].toNumber() > 0 || holdsTicket(); // or the server has boosted it already
}

void SlotJackpotManager::onRequestJackpotBoostCollect(const Value& data)
{
    tryJackpotBoostCollectAfterPresentation(data["jp_win_data"], data["callback"], data["extra_params"]);
}

void SlotJackpotManager::tryJackpotBoostCollectAfterPresentation(const Value& jp_win_data,
                                                                 const Value& continueCallback,
                                                                 const Value& extra_params)
{
    std::shared_ptr<CreatorNode> dialog;
    if (shouldOfferJackpotBoostCollect(jp_win_data)) {
        // Missing fields are filled in on a copy, which leaves the caller's win data unchanged.
        // Values already given are kept.
        Value record = jp_win_data.deepCopy();
        if (!record["theme_id"]) record.set("theme_id", slotDataManager.getThemeId());
        if (!record["jp_multiplier"])
            record.set("jp_multiplier", getJackpotWinMultiplierForBoost(jp_win_data));
        dialog = ClassRegistry::create<CreatorNode>(
            "common_theme/boosted_jackpot/src/ThemeJackpotBoostCollect", record);
    }
    auto parent = extra_params["parent"].object<Node>();
    Node* layer = parent ? parent.get() : slotUIManager.themeTopLayer.get();
    // No offer, no dialog and no layer to put it on all end the same way: the flow goes on at
    // once, without a result.
    if (!dialog || !layer) {
        continueCallback();
        return;
    }
    // One handler passes on what the jackpot now pays, the other goes on without a result. Both
    // must call back, or the flow that asked would wait forever.
    dialog->onClosed({[continueCallback](const Value& jp_win) { continueCallback(jp_win); },
                      [continueCallback] { continueCallback(); }});
    dialog->show();
    // The high order is meant for the theme's top layer; below a parent of the caller's choice the
    // dialog takes order 0.
    dialog->changeParent(*layer, true, parent ? 0 : getThemeJackpotBoostCollectZOrder());
}

void SlotJackpotManager::reparentJackpotCollectDialogToThemeTopBelowBoost(
    Node& dialog, std::optional<int> under_boost_delta)
{
    if (!slotUIManager.themeTopLayer) return;
    // By default the dialog lands at 5000 - 1000 = 4000, just under the offer. A delta larger than
    // the offer's order ends at 0 and not below.
    int below = under_boost_delta.value_or(getThemeJackpotCollectDialogUnderBoostDelta());
    dialog.changeParent(*slotUIManager.themeTopLayer, true,
                        std::max(0, getThemeJackpotBoostCollectZOrder() - below));
}
