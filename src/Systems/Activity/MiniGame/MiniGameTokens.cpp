/*
 * Carries a game's tokens between server, stored block and sidebar: the choice of a multiplier,
 * the exchange of chips, the booster and the gains from spins. Requests remember what was asked,
 * and the handlers bound in the constructor store, announce and finish them when the reply comes.
 * A spin is handled in two steps, as its reply arrives while the reels turn: onBatchSpin()
 * collects the gain, and onCheckSpin() later shows it as bubbles and flying tokens.
 */
#include "src/Systems/Activity/MiniGame/MiniGameTokens.h"

#include "engine/core/Text.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/MiniGame/MiniGameEvents.h"
#include "src/Systems/Activity/MiniGame/MoveNews.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/Systems/CommonRewards/Spending.h"
#include "src/UI/Banner.h"

MiniGameTokens::MiniGameTokens(MiniGameDescriptor descriptor)
    : MiniGameMarks(std::move(descriptor)), spins_(getActivityName(), [this] { onCheckSpin(); })
{
    on("batch_spin", &MiniGameTokens::onBatchSpin);
    on("b_system_choose_multi", &MiniGameTokens::onReceiveChooseMulti);
    onGranted("consume_chips", &MiniGameTokens::onReceiveConverseToken);
    onEvent(EVENTNAMES::ACTIVITY_C::ON_CHOOSE_MUL, [this](const Value& choice) {
        if (canPlay() || choice["act_id"] == getActId()) onChooseMulti();
    });
    // The parameter `descriptor` hides the method of that name and has been moved from, hence
    // `this->`.
    std::string_view startBooster = this->descriptor().boosterCommand;
    // The booster's handler has to stay last, since a game without a booster command leaves here.
    if (startBooster.empty()) return;
    on(startBooster, [this](const Value& reply) {
        if (tellReply(reply)) EventCenter::pushEvent(eventName("ON_START_BOOSTER"));
    });
}

void MiniGameTokens::reset()
{
    MiniGameMarks::reset();
    clearDeltaToken();
    tokensSinceCheck_ = 0;
}

std::string MiniGameTokens::eventName(std::string_view name) const
{
    return descriptor().eventGroup + "." + std::string(name);
}

// --- Multiplier ---

void MiniGameTokens::sendChooseMulti(int chosen_multi, Once<> chosen)
{
    _recordSelectMulti = chosen_multi;
    // The handle is tested before anything else, because the controller may be gone when this
    // runs. If the multiplier is still open, the choice did not hold, and `chosen` is dropped
    // without a call.
    auto known = [self = Handle<MiniGameTokens>(*this), this, chosen] {
        if (!self || isNeedChooseMul()) return chosen.drop();
        tellChoice();
        chosen();
    };
    // Without a reply, only the server knows whether the choice holds.
    choice_.send("b_system_choose_multi", {{"id", getActId()}, {"chosen_multi", chosen_multi}},
                 {[chosen] { chosen(); }, known});
}

void MiniGameTokens::onReceiveChooseMulti(const Value& reply)
{
    if (!tellReply(reply)) {
        // A reply without the game's block counts as consent only while a choice is waiting, no
        // refusal came with it and there is a block to write to.
        if (!choice_.waiting() || Refusal::unlessEmpty(reply) || isEmptyData()) return;
        // The server has agreed without telling the block. The prizes of this multiplier come with the
        // refresh.
        state().set("chosen_multi", _recordSelectMulti);
        // This clears the question that isNeedChooseMul() asks below. Without it the choice would
        // stay unfinished.
        state().set("confirm_flag", 0);
        Balance::getInstance().refresh();
    }
    // The block has come but still asks for a multiplier, so the request is left waiting and
    // nothing is announced.
    if (isNeedChooseMul()) return;
    choice_.finish();
    tellChoice();
}

/// An earlier choice, whose reply was lost, may be the one that holds.
void MiniGameTokens::tellChoice() const
{
    if (getChoseMulti() != _recordSelectMulti)
        Banner::show(format("You play at X%d this round.", getChoseMulti()));
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_C::ON_CHOOSE_MUL, {{"act_id", getActId()}});
}

void MiniGameTokens::onChooseMulti()
{
    if (descriptor().choiceClearsNewMark)
        ActivitySidebarController::getInstance().sendSidebarPopUpInfo(getActivityName());
    // Both held values are renewed before the popup closes, so that the screens behind it do not
    // show the block and count from before the choice.
    getData(true);
    getCurToken(true);
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_C::QUIT_CHOOSE_MODE);
}

// --- Chips ---

void MiniGameTokens::requestConverseToken(int index, const Once<Value>& bought)
{
    // onReceiveConverseToken() adds this index to what it announces, so that listeners know which
    // offer was bought.
    _recordSendConverseTokenIndex = index;
    requestConsumeChips(
        {{"type", "b_system"}, {"id", getActId()}, {"index", index}}, [this] { return getToken(); }, bought);
}

bool MiniGameTokens::requestConsumeChips(const Value& fields, const std::function<Value()>& goods,
                                         const Once<Value>& bought)
{
    if (fields.empty()) return false;
    // The callback holds `fields` by reference, so it may run only while start() does.
    return Spending::getInstance().start(goods, bought, [&](const Once<Value>& answered) {
        conversion_.send("consume_chips", fields, answered);
    });
}

void MiniGameTokens::onReceiveConverseToken(const Value& reply)
{
    Value told = reply["activity_data"][std::to_string(getActId())], delta = reply["delta_token"];
    // The server may tell the gain alone. 12 stored tokens and a `delta_token` of 5 then make 17.
    // This comes before tellReply(), whose listeners read the stored count.
    if (delta && conversion_.waiting() && told.isTable() && !told.has(descriptor().currency))
        state().set(descriptor().currency, getTokenByName(descriptor().currency) + delta.number());
    if (!tellReply(reply)) return; // of another game, or a purchase that only the state will tell
    Value rest = reply.deepCopy();
    // tellReply() has announced this block already, so it is emptied in the copy that goes on to
    // listeners and to the buyer.
    rest["activity_data"].set(std::to_string(getActId()), {});
    bool isConversion = reply["type"].text("b_system") == "b_system";
    if (isConversion) rest.set("sendConverseTokenIndex", _recordSendConverseTokenIndex);
    EventCenter::pushEvent(eventName(isConversion ? "ON_COLLECT_CONVERSE_TOKEN" : "ON_CONSUME_CHIPS"), rest);
    conversion_.finish(rest);
}

// --- Spins ---

void MiniGameTokens::requestStartBooster() const
{
    std::string_view command = descriptor().boosterCommand;
    if (!command.empty() && state()["chance"][GameFacts::kBoosterCard].number() > 0)
        Socket::getInstance().send(command, Value::table());
}

MiniGameIcon::SpinGain MiniGameTokens::gainOf(const Value& spinReply) const
{
    // The reply gives progress as a share of the bar, so 0.25 becomes 25 percent.
    return {.progress = spinReply[descriptor().progressKey()].number() * 100,
            .token = spinReply[descriptor().tokenKey()].number()};
}

void MiniGameTokens::onBatchSpin(const Value& reply)
{
    MiniGameIcon::SpinGain fromBar = gainOf(reply);
    // A reply without progress leaves an earlier gain in place until onCheckSpin() takes it.
    // Tokens add up instead, as several replies may come before one check.
    if (fromBar.progress > 0) gain_ = fromBar;
    tokensSinceCheck_ += fromBar.token + MoveNews::tokensFromLadder(descriptor(), reply);

    Value block = reply["activity_data_updated"][std::to_string(getActId())];
    if (block.empty()) return;
    BaseTipItem* item = ActivitySidebarController::getInstance().getSideBarItemNode(getActivityName());
    // The cast also gives null when the sidebar has no icon, so one test covers both cases.
    if (auto* icon = dynamic_cast<MiniGameIcon*>(item)) icon->updateMaxAndBooster(block);
}

void MiniGameTokens::onCheckSpin()
{
    getData(true);
    // The bubbles come before the search for the icon, so they do not depend on it.
    if (ActivityCenterControl::getInstance().canPlay(getActivityName())) showTokenTips();
    auto& sidebar = ActivitySidebarController::getInstance();
    BaseTipItem* item = sidebar.getSideBarItemNode(getActivityName());
    if (!item) return;
    // Taking the gain empties it, so the next check does not fly it again. Without an icon the
    // method has returned by now, and the gain waits.
    auto gain = std::exchange(gain_, {});
    auto* icon = dynamic_cast<MiniGameIcon*>(item);
    // The icon has to know the gain before the flight starts.
    if (icon) icon->prepareForFlyToken(gain);
    if (gain.progress <= 0) return;
    if (icon) gain.token = std::max(gain.token, 1.0); // also the bar's progress comes as a token
    sidebar.fly(getActivityName(), gain.token, SidebarAction::FromReels);
}

void MiniGameTokens::showTokenTips()
{
    // The count before the spins is worked out backwards: 45 tokens now and 10 earned since the
    // last check make 35, which passes the mark at 40 of 100. The sum is emptied even for a game
    // without bubbles, so it cannot pile up.
    double after = getToken(), before = after - std::exchange(tokensSinceCheck_, 0);
    if (descriptor().tips.empty()) return;
    auto& sidebar = ActivitySidebarController::getInstance();
    if (isNeedPopTips1(before, after)) {
        updatePopTips01Ts();
        // The marker is set just before, so this bubble comes once in a run. It also takes the
        // place of the other one when both are due.
        sidebar.addTips(descriptor().tips + "_first_get_token",
                        {{"line", "You have won tokens. Tap to play!"}});
    } else if (before < getMaxToken() && isNeedPopTips2(before, after)) {
        sidebar.addTips(descriptor().tips + "_enough_token", {{"line", "Your tokens are piling up!"}});
    }
}
