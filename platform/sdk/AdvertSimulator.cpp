/*
 * Plays rewarded videos without a network. An outcome set beforehand in the Store decides how a
 * video ends; otherwise show lets the player decide, and without show it fails. These ways all
 * meet in the ended callback, which clears isShowing_ and builds the report.
 */
#include "platform/sdk/AdvertSimulator.h"

#include "engine/core/Scheduler.h"
#include "engine/io/Store.h"

#include <optional>

namespace {

constexpr const char* kNextAdvertOutcome = "simulated_advert_outcome";

std::optional<AdvertSimulator::Outcome> takeAdvertOutcome()
{
    int64_t next = Store::shared().integer(kNextAdvertOutcome, -1);
    // Succeed is 0, so "nothing set" needs a negative number.
    if (next < 0) return {};
    Store::shared().set(kNextAdvertOutcome, {});
    return static_cast<AdvertSimulator::Outcome>(next);
}

} // namespace

void AdvertSimulator::setNextOutcome(Outcome outcome)
{
    Store::shared().set(kNextAdvertOutcome, outcome);
}

void AdvertSimulator::call(const std::string& operation, const Value& arguments, Answer answer)
{
    if (operation != "showVideoAds") return SdkSimulator::call(operation, arguments, std::move(answer));
    // The answer is left out, so that it is given only once the video has ended.
    SdkSimulator::call(operation, arguments);
    isShowing_ = true;
    Ended ended = [this, arguments, answer](Outcome outcome) {
        isShowing_ = false;
        if (outcome == Outcome::Silent) return;
        bool isRewarded = outcome == Outcome::Succeed || outcome == Outcome::Late;
        // A cancelled video did run: it answers true with AD_CLOSED, but isRewarded is false. Fail
        // and None answer false with AD_FAILED.
        bool hasRun = isRewarded || outcome == Outcome::Cancel;
        auto event = hasRun ? RewardVideoAdEvent::AD_CLOSED : RewardVideoAdEvent::AD_FAILED;
        Value report{
            {"ret", event}, {"isRewarded", isRewarded}, {"impression", arguments}, {"realEvent", event}};
        if (outcome != Outcome::Late) return answer(hasRun, report);
        Scheduler::shared().after(10, [answer, report] { answer(true, report); });
    };
    auto next = takeAdvertOutcome();
    if (!next && show) return show(ended);
    Scheduler::shared().after(0, [ended, next] { ended(next.value_or(Outcome::Fail)); });
}

Value AdvertSimulator::ask(const std::string& operation, const Value& arguments)
{
    if (operation == "isVideoShowing") return isShowing_;
    if (operation != "isVideoReady") return SdkSimulator::ask(operation, arguments);
    bool isMissing = Store::shared().integer(kNextAdvertOutcome, -1) == static_cast<int64_t>(Outcome::None);
    // No video will start to use up None, so the question does. Other outcomes stay for
    // showVideoAds.
    if (isMissing) takeAdvertOutcome();
    return !isMissing;
}
