#include "engine/core/StoredTime.h"
#include "engine/core/Text.h"
#include "server/Command.h"
#include "server/Days.h"

namespace {

constexpr const char* kRating = "rate_us";

/// A player who knows the game and has come back to it is asked after a good win that starts no feature: at
/// most once a week, three times in all, and never after a rating.
void askForRating(Call& call, const Value& reply)
{
    constexpr int64_t kLevel = 20, kLogins = 3, kMostAsks = 3, kPause = 7 * Days::kSeconds;
    constexpr double kGoodWin = 10; // bets
    const Player& player = call.player();
    Value result = reply["list"][1];
    bool isGoodMoment = call.stake.win >= kGoodWin * call.stake.bet && !call.stake.isFree &&
                        !result["free_game"] && !result["bonus_game"];
    if (!isGoodMoment || player.level < kLevel || player.loginCount < kLogins) return;

    Value rating = player.of(kRating);
    int64_t asks = rating["asks"].integer();
    if (rating["star"] || asks >= kMostAsks ||
        call.now() < storedTime(rating["next_ask"].integer(), call.now(), kPause))
        return;
    rating.set("asks", asks + 1);
    rating.set("next_ask", call.now() + kPause);
    result.set(kRating, 1);
}

Value keepRating(Call& call)
{
    constexpr size_t kLongestFeedback = 500; // characters
    int64_t stars = call.fields["star"].integer();
    std::string feedback = call.fields["feedback"].text();
    if (stars < 1 || stars > 5 || decodeUtf8(feedback).size() > kLongestFeedback)
        return call.refuse("bad_rating");
    Value rating = call.player().of(kRating);
    rating.set("star", stars);
    rating.set("feedback", feedback);
    return {{"star", stars}};
}

const Addition ratingAtSpin("batch_spin", askForRating);
const Command rateUsCommand("rate_us", keepRating);

} // namespace
