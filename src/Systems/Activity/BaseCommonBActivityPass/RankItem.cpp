/*
 * Builds one row of the leaderboard from an item of server data. The constructor loads the layout
 * first, because the methods that follow look up its nodes by name, and then fills it either as a
 * player or as the header of a band. A player's row shows placing, avatar, score, tier and name,
 * and a title if there is one. A band's row shows its range of places and its rewards, sorted by
 * weight.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/RankItem.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Common/ServerClock.h"
#include "src/Model/User.h"
#include "src/Systems/CommonRewards/RewardCell.h"
#include "src/Systems/CommonUI/Avatar.h"
#include "src/Systems/Inbox/InboxControl.h"
#include "src/Systems/Profile/ProfileControl.h"
#include "src/Systems/VIP/VIPController.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelTools.h"

#include <algorithm>

namespace {

// Stands for a missing placing, and a placing of 999 from the server is treated the same.
constexpr int64_t kNoPlacing = 999;

/// A band shows its heaviest reward on the right. It leaves out those of weight 0.
int weightInBand(const Reward& reward)
{
    // An empty variant gives tier 0, so a pack without a tier gets weight 0 and is left out.
    int tier = std::atoi(reward.variant.c_str());
    switch (reward.kind) {
    case RewardKind::Coins:
        return 1;
    case RewardKind::Chips:
        return 2;
    case RewardKind::CardPack:
        return tier == 1 || tier == 2 ? 2 + tier : 0;
    case RewardKind::WildCard:
    case RewardKind::WildStamp:
        return 5;
    case RewardKind::StampPack:
        // Tiers 1 to 5 weigh 6 to 10, which puts stamp packs above everything else.
        return tier >= 1 && tier <= 5 ? 5 + tier : 0;
    default:
        return 0;
    }
}

void replaceRankIcon(Sprite& icon, const std::string& picture)
{
    // The size has to be read before the picture changes, so that a picture of another size still
    // fills the place laid out for the old one.
    Size size = icon.size();
    icon.setPicture(picture);
    icon.setSize(size);
}

} // namespace

RankItem::RankItem(const Value& item, const std::string& scorePicture)
{
    // A hidden item stays a node without children. heightOf() doesn't look at `isHide`, so it
    // still gives the height of a full row.
    if (item["isHide"]) return;
    bool isPlayer = item.has("nick_name");
    std::string layout = !isPlayer ? "divider_node" : isOwn(item) ? "rank_item3" : "rank_item1";
    CreatorUITools::getInstance().createUi("pass_common/ui/" + layout, *this);
    isPlayer ? showPlayer(item, scorePicture) : showBand(item);
}

bool RankItem::isOwn(const Value& item)
{
    return item["user_id"].integer() == User::getInstance().getUserID();
}

std::string RankItem::getRankDisplayNick(const Value& entry)
{
    if (!entry.has("nick_name")) return "";
    // An entry without a `user_id` can't have a note, so its own name is shown.
    std::string note = entry.has("user_id") ? InboxControl::getFriendNote(entry["user_id"]) : "";
    return note.empty() ? entry["nick_name"].text() : note;
}

std::string RankItem::getSimpleName(const std::string& name)
{
    constexpr size_t kMostBytes = 10;
    // The limit applies to the name alone: "Christopher" has 11 bytes and becomes "Christophe...",
    // which is longer than the original, while a name of 10 bytes stays whole.
    return name.size() <= kMostBytes ? name : std::string(cutUtf8(name, kMostBytes)) + "...";
}

void RankItem::showBand(const Value& item)
{
    constexpr float kPitch = 82;
    std::string last = item["last"].toText(), range = item["first"].toText() + "-" + last;
    // Places 1 to 10 read "Top 10", and places 11 to 50 read "Top 11-50".
    need<Label>("lbl").setText("Top " + (item["first"] == 1 ? last : range) +
                               (item["prize_config"].empty() ? "" : " Rewards:"));

    Rewards rewards = Rewards::described(item["prize_config"]);
    std::erase_if(rewards, [](const Reward& reward) { return weightInBand(reward) == 0; });
    // The heaviest comes first, and the stable sort keeps rewards of equal weight, such as a wild
    // card and a wild stamp, in the order in which they were described.
    std::ranges::stable_sort(rewards, std::greater(), weightInBand);
    // The cells go leftwards from the node's origin, at x = 0, -82, -164 and so on, so the first
    // and heaviest ends up on the right.
    for (float x = 0; const Reward& reward : rewards)
        need("prize")
            .add(std::make_shared<RewardCell>(reward, RewardCell::Style{.size = 66, .num_scale = 1.34f}))
            .setPosition(std::exchange(x, x - kPitch), 2);
}

void RankItem::showPlayer(const Value& item, const std::string& scorePicture)
{
    showPlacing(item["placing"].integer(kNoPlacing));
    need("icon")
        .add(std::make_shared<Avatar>(78))
        .updateHead(item["user_icon_id"].integer(1), item["user_frame_id"].integer(1));
    need<Label>("count").setText(FONTS::formatByCount4(item["score"].number(1), 6));
    replaceRankIcon(need<Sprite>("token"), scorePicture);

    // The tier is kept within 1 to 10 because it becomes part of a picture's file name.
    int vip = static_cast<int>(std::clamp<int64_t>(item["vip"].integer(1), 1, 10));
    replaceRankIcon(need<Sprite>("vip_info_node.icon"), format("commonpics/commonVip/%d_small.png", vip));
    need<Label>("vip_info_node.label").setText(VIPController::getTierName(vip, true));

    showTitle(item["title"].integer());
    auto& name = need<Label>("name_label");
    name.setText(getRankDisplayNick(item));
    LabelTools::createSlideName(name, 220);
}

void RankItem::showPlacing(int64_t placing)
{
    // Places 1 to 3 show a medal instead of a number. Both nodes are set either way, so exactly
    // one of them is visible.
    bool hasMedal = placing >= 1 && placing <= 3;
    need("top_three").setVisible(hasMedal);
    need("rank").setVisible(!hasMedal);
    need<Label>("rank").setText(placing < 1 || placing == kNoPlacing ? "..." : std::to_string(placing));
    if (hasMedal)
        need<Sprite>("top_three")
            .setPicture("#pass_common/textures/rank/top" + std::to_string(placing) + ".png");
}

/// A title takes the middle line, and name and tier make room.
void RankItem::showTitle(int64_t title)
{
    constexpr double kTitlesSince = 1'767'945'600;
    // The server's time is divided by 1000 to compare it with the constant. Before that moment the
    // row keeps its usual layout.
    if (ServerClock::getNewServerTime() / 1000 < kTitlesSince) return;
    auto picture = ProfileControl::createTitleSprite(title);
    // Without a picture for the title, name and tier must stay where the layout has them, so this
    // comes before they are moved.
    if (!picture) return;
    picture->setAnchor(0, 0.5f);
    need("node_title").add(picture).setScale(0.52f);
    Node &name = need("name_label"), &tier = need("vip_info_node");
    name.setPosition(name.x(), 30);
    tier.setPosition(tier.x(), -30);
    name.setScale(0.85f);
}
