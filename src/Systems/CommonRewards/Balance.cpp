#include "src/Systems/CommonRewards/Balance.h"

#include "src/Common/Feature.h"
#include "src/Common/RunningTheme.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Network/ReplyOrder.h"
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
    onEvent(ReplyOrder::kOvertaken, [this](const Value&) { refresh(); });
}

void Balance::take(const Value& reply)
{
    User& user = User::getInstance();
    if (reply["coins"].isNumber())
        user.setCoins(reply["coins"].number() - Ports::HeaderFooter::unshownCoins());
    user.setChips(reply, true);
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
    isDue_ = true;
    ask();
}

/// A request that is under way will do: it is given up sooner than others, and so went out after the one
/// whose reply is missing.
void Balance::whenKnown(Once<> known)
{
    known_.push_back(std::move(known));
    if (!request_.waiting()) refresh();
}

void Balance::reset()
{
    isDue_ = false;
    known_.clear();
}

bool Balance::isAtRest() const
{
    if (isHeld() || !Socket::getInstance().hasLoginBefore()) return false;
    if (!CurrentScene::inTheme()) return true;
    auto theme = RunningTheme::get();
    return theme && !theme->isSpinOrFeatureState() && !theme->isEnterThemePauseLocked();
}

void Balance::ask()
{
    constexpr double kTimeToAnswer = 3;
    if (!isDue_ || request_.waiting()) return;
    if (!isAtRest()) return askLater();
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
    bool isAwaited = request_.waiting() && reply["request_id"] == Value(requests_);
    bool isCurrent = !isDue_ && isAtRest() && !differs(owned_) && !ReplyOrder::getInstance().isOvertaken();
    if (!isAwaited || !isCurrent || !reply["coins"].isNumber() || !reply["chips"].isNumber()) return;
    take(reply);
    for (const auto& [name, block] : reply["blocks"].fields())
        DataCenter::updateUserData(name.toText(), block.deepCopy());
    request_.finish();
    EventCenter::pushEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, reply["blocks"]);
    for (const Once<>& known : std::exchange(known_, {})) known();
}
