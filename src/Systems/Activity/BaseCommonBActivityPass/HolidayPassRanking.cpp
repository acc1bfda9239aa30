// Gives every holiday pass the leaderboard and the inbox's row that it shares with the long passes.

#include "src/Systems/Activity/BaseCommonBActivityPass/BaseRankDialog.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassMailItem.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassPopup.h"

namespace {

std::shared_ptr<CreatorNode> makeHolidayLeaderboard(BasePassControl& ctl, const Value& data)
{
    Value state = ctl.getData();
    if (!ctl.getRankInfo().empty()) state.set("rank_info", ctl.getRankInfo());
    return std::make_shared<BaseRankDialog>(ctl.getActivityName(), state, data);
}

const PassPopup passRankPopup("_rank", makeHolidayLeaderboard, "pass_common");

const bool holidayPassMails = [] {
    for (const auto& row : HolidayPassRows::kAll) PassMailItem::declare(row.name);
    return true;
}();

} // namespace
