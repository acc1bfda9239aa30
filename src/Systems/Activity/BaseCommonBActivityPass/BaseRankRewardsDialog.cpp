#include "src/Systems/Activity/BaseCommonBActivityPass/BaseRankRewardsDialog.h"

#include "engine/text/Label.h"
#include "src/UI/ActionTools.h"

BaseRankRewardsDialog::BaseRankRewardsDialog(const std::string& activityName, const Value& data)
    : PassMailDialog("pass_common/ui/rank_rewards", activityName, data, "pass_rank", "mission_pass")
{
    root().need<Label>("text_node.rank").setText(placeOf(data["prizes_data"]));
    ActionTools::floatingBreathNode(root().need("trophy"));
}

std::string BaseRankRewardsDialog::placeOf(const Value& mail)
{
    int64_t place = mail["pass_rank_place"].integer(99), digit = place / 10 % 10 == 1 ? 0 : place % 10;
    return std::to_string(place) +
           (digit == 1   ? "st"
            : digit == 2 ? "nd"
            : digit == 3 ? "rd"
                         : "th") +
           " place";
}
