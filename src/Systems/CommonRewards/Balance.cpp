#include "src/Systems/CommonRewards/Balance.h"

#include "src/Common/Feature.h"
#include "src/Common/RunningTheme.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Network/Keeper.h"
#include "src/Network/ReplyOrder.h"
#include "src/Ports/Balance.h"
#include "src/Ports/HeaderFooter.h"

namespace {

/// What the server should have: it has booked the coins of level-ups that are still being shown.
Value ownedNow()
{
    const User& user = User::getInstance();
    return {{"coins", user.getCoins() + Ports::HeaderFooter::unshownCoins()}, {"chips", user.getChips()}};
}

} // namespace

const Feature<Balance> balanceFeature;

Balance::Balance()
{
    on("enter_lobby", &Balance::onReply);
    on("reconnect", &Balance::onReconnect);
    for (const char* command : {"batch_spin", "collect_coins"}) on(command, &Balance::onReels);
    onEvent(ReplyOrder::kOvertaken, [this](const Value&) { refresh(); });
    Ports::Balance::awaitState.provide(*this, &Balance::awaitState);
    Ports::Balance::correct.provide(*this, &Balance::correct);
}

void Balance::take(const Value& reply)
{
    User& user = User::getInstance();
    bool isToldAtReels = user.serverCoins > 0 && !isHeld();
    double coins = reply["coins"].number(isToldAtReels ? user.serverCoins : -1);
    if (coins >= 0) user.setCoins(coins - Ports::HeaderFooter::unshownCoins());
    user.setChips(reply, true);
}

void Balance::forgetReels()
{
    double told = std::exchange(User::getInstance().serverCoins, 0);
    // A lost reply has paid, or the player has left a spin's win behind.
    bool isNeeded = CurrentScene::inTheme() ? isDue_ : ownedNow()["coins"] != told;
    if (told > 0 && isNeeded) correct();
}

/// Without a new one, the balance told before no longer holds: the server has booked since then. Whether an
/// empty reply has paid, only the server can tell.
void Balance::onReels(const Value& reply)
{
    User::getInstance().serverCoins = reply["coins"].number();
    if (reply.empty()) correct();
}

bool Balance::differs(const Value& reply)
{
    for (const auto& [currency, owned] : ownedNow().fields())
        if (reply[currency].exists() && reply[currency] != owned) return true;
    return false;
}

Balance::Hold Balance::hold()
{
    ++holdCount_;
    return holds_;
}

void Balance::refresh()
{
    areBlocksDue_ = isDue_ = true;
    ask();
}

void Balance::correct()
{
    isDue_ = isUncertain_ = true;
    ask();
}

void Balance::whenKnown(Once<> known)
{
    isUncertain_ = true;
    whenAnswered(std::move(known));
}

/// A request that is under way will do: it is given up sooner than others, and so went out after the one
/// whose reply is missing.
void Balance::whenAnswered(Once<> answered)
{
    known_.push_back(std::move(answered));
    areBlocksDue_ = true;
    if (!request_.waiting()) refresh();
}

void Balance::awaitState(const Once<>& known)
{
    constexpr double kPatience = 4;
    if (!Socket::getInstance().hasLoginBefore()) return known();
    whenKnown(known);
    endWhenHeldUp(known, kPatience);
}

/// Without a connection, and while the answer is on its way, it is no prize that holds it up.
void Balance::endWhenHeldUp(const Once<>& known, double seconds)
{
    Scheduler::shared().after(seconds, [this, known] {
        const Socket& socket = Socket::getInstance();
        bool isComing = request_.waiting() || !socket.isConnected() || socket.isReconnecting();
        if (known.waiting()) isComing ? endWhenHeldUp(known, 1) : known();
    });
}

void Balance::reset()
{
    isDue_ = isUncertain_ = false;
    User::getInstance().serverCoins = 0;
    for (const Once<>& known : std::exchange(known_, {})) known.drop();
}

/// A dialog may hold the theme in the middle of a spin for as long as the player likes. Only the coins of
/// that spin are then still to be shown.
Balance::Share Balance::settledShare() const
{
    if (isHeld() || !Socket::getInstance().hasLoginBefore()) return Share::Nothing;
    if (!CurrentScene::inTheme()) return Share::All;
    auto theme = RunningTheme::get();
    if (!theme || theme->isEnterThemePauseLocked()) return Share::Nothing;
    if (!theme->isSpinOrFeatureState()) return Share::All;
    return theme->isPaused() ? Share::AllButCoins : Share::Nothing;
}

void Balance::ask()
{
    constexpr double kTimeToAnswer = 3;
    if (!isDue_ || request_.waiting()) return;
    Share settled = settledShare();
    if (settled == Share::Nothing || (settled == Share::AllButCoins && !areBlocksDue_)) return askLater();
    isDue_ = false;
    owned_ = ownedNow();
    auto unanswered = [this] {
        isDue_ = true;
        askLater();
    };
    request_.send("enter_lobby", {{"from", kFrom}, {"request_id", ++requests_}}, {[] {}, unanswered},
                  kTimeToAnswer);
}

void Balance::askLater()
{
    TimerCallFunc::addCallFunc([this] { ask(); }, 1, *this, "ask");
}

/// A reply that may be out of date is passed over; the request then ends unanswered and is made again.
void Balance::onReply(const Value& reply)
{
    Share settled = settledShare();
    if (request_.waiting() && !reply["request_id"].exists() && !reply["coins"].exists()) {
        // This server tells no more here. A new connection brings everything.
        if (isUncertain_) return settled == Share::Nothing ? void() : Socket::getInstance().tryReconnect();
        if (settled == Share::All) take(reply);
        return finish({});
    }
    bool isAwaited = request_.waiting() && reply["request_id"] == Value(requests_);
    bool isCurrent =
        !isDue_ && settled != Share::Nothing && !differs(owned_) && !ReplyOrder::getInstance().isOvertaken();
    if (!isAwaited || !isCurrent || !reply["coins"].isNumber() || !reply["chips"].isNumber()) return;
    takeSettled(reply, settled);
    finish(reply["blocks"]);
}

/// It has brought all blocks, which are stored already, and its balance holds what lost replies have paid.
void Balance::onReconnect(const Value& reply)
{
    if (ReplyOrder::getInstance().isOvertaken()) return;
    onReels(reply); // for a theme that has still coins to show
    Share settled = settledShare();
    bool isAwaited = isUncertain_ || !known_.empty();
    // Otherwise the player's own count holds, which is compared at the spin's end.
    if (settled == Share::Nothing || (settled == Share::AllButCoins && !isAwaited)) return;
    if (isAwaited) isDue_ = false;
    takeSettled(reply, settled);
    if (isAwaited) finish({});
}

/// The coins of a spin that a dialog holds follow once it is over.
void Balance::takeSettled(const Value& reply, Share settled)
{
    if (settled == Share::All) return take(reply);
    User::getInstance().setChips(reply, true);
    isDue_ = true;
    askLater();
}

void Balance::finish(const Value& blocks)
{
    areBlocksDue_ = isUncertain_ = false;
    Keeper::replace(blocks);
    request_.finish();
    for (const Once<>& known : std::exchange(known_, {})) known();
    // Screens that have waited for this have their turn back by then, and draw themselves anew.
    TimerCallFunc::addCallFunc(
        [blocks] { EventCenter::pushEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, blocks); }, 0.05, *this,
        "refreshed");
}
