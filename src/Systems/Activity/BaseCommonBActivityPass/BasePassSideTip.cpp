/*
 * Fills the bubble beside a pass's icon with either one line about the first tokens or a small
 * grid of the rewards that wait. For the grid, parseRewardData walks the reached levels of each
 * track, gathers what is not collected yet and returns a flat list with one entry for each kind.
 * updateTipType_2 then makes a cell of each entry and scales the grid to the room it has. The
 * buttons hold a reference to the pass, which therefore has to outlive the bubble.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassSideTip.h"

#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassControl.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassItem.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/Tips/SidebarTip.h"
#include "src/UI/CreatorUITools.h"

namespace {

// Coins and chips become sums, while cards and stamps stay lists under their kind or tier. The
// maps' sorted keys give the cells a fixed order.
struct WaitingPassRewards {
    double coins = 0, chips = 0;
    std::map<int64_t, Value> cards, stamps; // lists of pairs, by kind and by tier

    void mergeRewardTable(const Value& reward)
    {
        auto append = [](Value& list, const Value& pair) {
            if (!list) list = Value::table();
            list.add(pair);
        };
        coins += reward["coins"].number();
        chips += reward["chips"].number();
        for (const Value& kind : reward["card"].list())
            if (kind == 1 || kind == 2) append(cards[kind.integer()], Value::list({0, kind}));
        for (const Value& pair : reward["stamp_list"].list())
            if (int64_t tier = pair[1].integer(); tier >= 2 && tier <= 4) append(stamps[tier], pair);
    }
};

} // namespace

BasePassSideTip::BasePassSideTip(BasePassControl& ctl, PassTip type)
{
    CreatorUITools::getInstance().createUi("holiday_pass/ui/side_tip", *this);
    need("Node_Tip_2").setVisible(type == PassTip::Rewards);
    if (type == PassTip::Rewards)
        updateTipType_2(ctl);
    else
        need("Node_Tip_1")
            .add(std::make_shared<SidebarTip>(ctl.getActivityName(),
                                              Value{{"line", "You won Pass Tokens! Spin on for rewards."}}));

    EventCenter::registerObjectEvent(
        EVENTNAMES::ACTIVITY_B::COLLECT_PASS,
        [key = ctl.getActivityName()](const Value&) {
            ActivitySidebarController::getInstance().removeTipWithKey(key);
        },
        *this);
}

std::vector<Value> BasePassSideTip::parseRewardData(const Value& data)
{
    WaitingPassRewards waiting;
    for (PassTrack track : kPassTracks) {
        Value flags = data[PassModel::flagsOf(track)];
        // Stops at the first level without a flag, even if a higher one is reached. With level 3
        // and the flags 1, 0, 0, level 1 is skipped as collected and levels 2 and 3 are merged.
        for (int level = 1; level <= data["level"].number() && flags.has(level); ++level)
            if (flags[level] == 0) waiting.mergeRewardTable(data[PassModel::prizesOf(track)][level]);
    }
    // At most seven entries come out, which two rows of four can hold: coins, chips, two kinds of
    // cards and three tiers of stamps.
    std::vector<Value> summary;
    if (waiting.coins > 0) summary.push_back({{"coins", waiting.coins}});
    if (waiting.chips > 0) summary.push_back({{"chips", waiting.chips}});
    for (const auto& [kind, packs] : waiting.cards) summary.push_back({{"card_list", packs}});
    for (const auto& [tier, pairs] : waiting.stamps) summary.push_back({{"stamp_list", pairs}});
    return summary;
}

void BasePassSideTip::updateTipType_2(const BasePassControl& ctl)
{
    constexpr int kInRow = 4;
    constexpr float kGap = 10, kPitch = PassItem::kSize + kGap;
    constexpr Size kRoom{290, 88};
    for (const char* name : {"Node_Tip_2.Button_Collect", "Node_Tip_2.Button_Click"})
        need<Button>(name).onClick([&ctl] { ctl.openPassMainDialog(); });
    if (ctl.isPayPassPro() && ctl.isPayPassDeluxe()) // the layout's title offers both
        need<Label>("Node_Tip_2.title").setText("Your rewards are waiting:");

    std::vector<Value> summary = parseRewardData(ctl.getData());
    int count = static_cast<int>(summary.size()), rows = count > kInRow ? 2 : 1;
    auto lengthOf = [](int cells) { return static_cast<float>(cells) * kPitch - kGap; };
    // Centres the cells around zero: four of them lie at -1.5, -0.5, 0.5 and 1.5 pitches, three at
    // -1, 0 and 1.
    auto placeOf = [](int cell, int cells) { return static_cast<float>(2 * cell + 1 - cells) * kPitch / 2; };
    Node& holder = need("Node_Tip_2.Node_Reward");
    for (int i = 0; const Value& reward : summary) {
        // The last row may be shorter and is centred by its own count: of 7 rewards, row 1 gets
        // min(4, 7 - 4) = 3.
        int row = i / kInRow, inRow = std::min(kInRow, count - row * kInRow);
        PassItem& cell = holder.add(ctl.spawnPassItem(PassTrack::Free, reward));
        cell.setPosition(placeOf(i++ % kInRow, inRow), -placeOf(row, rows));
        cell.need("lbl").setScale(1.45f); // the cells are drawn at half their size
    }
    // Without rewards lengthOf(0) would be -10 and make the scale negative. Otherwise the tighter
    // of width and height decides.
    if (count > 0)
        holder.setScale(
            std::min(kRoom.width / lengthOf(std::min(count, kInRow)), kRoom.height / lengthOf(rows)));
}
