/*
 * Shows the rewards of a pass that has ended, from either of two inputs that mailIn() brings to
 * one shape: the prizes under all_pass, the bought tracks under purchase_flag. When the activity
 * is found among the holiday passes, initPass() shows and centres a badge for each track;
 * otherwise a gift stands there.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseInboxRewardsDialog.h"

#include "src/Systems/Activity/BaseCommonBActivityPass/HolidayPasses.h"
#include "src/UI/ActionTools.h"

namespace {

/// The mail, or the same of what the mission pass has left: {prize_config, _data}.
Value mailIn(const Value& data)
{
    if (!data.has("prize_config")) return data["prizes_data"];
    int64_t tracks = data.at("_data.last_mp_type").integer(); // 1 pro, 2 deluxe, 3 both
    // The type is a pair of bits: 2 gives {0, 1}, deluxe alone, and 3 gives {1, 1}.
    return {{"all_pass", data["prize_config"]},
            {"purchase_flag", Value::list({tracks & 1, tracks >> 1 & 1})}};
}

} // namespace

BaseInboxRewardsDialog::BaseInboxRewardsDialog(const std::string& activityName, const Value& data)
    : PassMailDialog("pass_common/ui/inbox_rewards", activityName,
                     Rewards::described(mailIn(data)["all_pass"]), "all_pass", "inbox")
{
    bool hasTracks = HolidayPasses::getInstance().find(activityName) != nullptr;
    root().need("node_pass").setVisible(hasTracks);
    root().need("gift").setVisible(!hasTracks);
    if (hasTracks) initPass(mailIn(data)["purchase_flag"]);
}

void BaseInboxRewardsDialog::initPass(const Value& purchase_flag)
{
    constexpr float kPitch = 164;
    Node& badges = root().need("node_pass");
    std::vector<Node*> shown{&badges.need("free")};
    for (int track = 1; const char* name : {"pro", "deluxe"}) {
        bool isBought = purchase_flag[track++] == 1;
        badges.need(name).setVisible(isBought);
        if (isBought) shown.push_back(&badges.need(name));
    }
    // The exchange hands out the old x and moves it on: two badges lie at -82 and 82, three at
    // -164, 0 and 164.
    for (float x = -kPitch * static_cast<float>(shown.size() - 1) / 2; Node * badge : shown)
        badge->setPosition(std::exchange(x, x + kPitch), 0);
    ActionTools::popupSuccessively(shown, 0.3, 0.12);
}
