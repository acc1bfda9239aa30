/*
 * Fills the mail dialog of a leaderboard prize with the place in words and the rewards in a fixed
 * order. Both come from the same mail through static helpers, of which rewardsOf already runs
 * while the base class is being constructed.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseRankRewardsDialog.h"

#include "engine/text/Label.h"
#include "src/Ports/Collection.h"
#include "src/UI/ActionTools.h"

#include <algorithm>

BaseRankRewardsDialog::BaseRankRewardsDialog(const std::string& activityName, const Value& data)
    : PassMailDialog("pass_common/ui/rank_rewards", activityName, rewardsOf(data["prizes_data"]), "pass_rank",
                     "mission_pass")
{
    root().need<Label>("text_node.rank").setText(placeOf(data["prizes_data"]));
    ActionTools::floatingBreathNode(root().need("trophy"));
}

void BaseRankRewardsDialog::addPackDialog(const Value& data, const Once<>& next_callback)
{
    if (!data) return;
    // Wraps the handler set so far and runs it first, so that repeated calls form a chain instead
    // of replacing one another.
    onClosed([previous = takeClosed(), data, next_callback](const Value& result) {
        previous(result);
        Ports::Collection::popupCollectPackDialog(1, {{"data", data}, {"from", "inbox"}}, next_callback);
    });
}

Rewards BaseRankRewardsDialog::rewardsOf(const Value& mail)
{
    // The list of names sets both order and choice: a reward with another name is left out, and of
    // several with one name the first is taken.
    Rewards all = Rewards::described(mail["pass_rank"]), shown;
    for (const char* name : {"coins", "chips", "card_1", "card_2", "wild_card", "quest_skip", "stamp_4",
                             "stamp_5", "wild_stamp"})
        if (auto found = std::ranges::find(all, name, &Reward::name); found != all.end())
            shown.push_back(*found);
    return shown;
}

std::string BaseRankRewardsDialog::placeOf(const Value& mail)
{
    // A tens digit of 1 forces "th": 12 and 111 give "12th" and "111th", but 22 gives "22nd". A
    // mail without a place reads "99th place".
    int64_t place = mail["pass_rank_place"].integer(99), digit = place / 10 % 10 == 1 ? 0 : place % 10;
    return std::to_string(place) +
           (digit == 1   ? "st"
            : digit == 2 ? "nd"
            : digit == 3 ? "rd"
                         : "th") +
           " place";
}
