/*
 * Holds one row for each kind of reward, which the reading, naming, drawing and flying code looks
 * up instead of deciding by itself. The described fields say how a prize is announced and the paid
 * fields how a reply hands it out; Rewards::described and Rewards::paid lay one of the two sets
 * over a table. RewardFlight picks the way by the row's flight, and Reward takes its name and unit
 * from here. A new kind needs its row before it can be read or shown.
 */
#include "src/Systems/CommonRewards/RewardKinds.h"

#include "src/Network/Keeper.h"

#include <algorithm>

namespace {

// Of features that this product lacks.
const KeptBlock stampBlock{"stamp"}, questBlock{"quest"}, missionBlock{"mission"};

} // namespace

// Order matters here. The rewards read from one table are listed in the order of the rows. The
// first described field must exist, for Reward::amountText takes its shape to decide whether an
// amount is written: a head, given by Id, shows none. The first paid field is the one that
// Rewards::asPaid writes back, so Token gives delta_*_token and not delta_token; GiftBox and
// MissionPoints have none and are left out there. A key spelled out in one row is not taken by
// another's pattern, as ach_token beside *_token.
std::span<const RewardKinds::Row> RewardKinds::all()
{
    using Kind = RewardKind;
    using enum Shape;
    // clang-format off
    static const Row rows[] = {
        {Kind::Coins, "coins", "COINS", "Bet them on any slot.",
         {{"coins"}}, {{"win"}}, Flight::Coins},
        {Kind::Chips, "chips", "CHIPS", "Trade them for tokens in event games.",
         {{"chips"}}, {{"delta_chips"}}, Flight::Chips},
        {Kind::Bucks, "bucks", "BUCKS", "Pay with them in the store.",
         {{"bucks"}}, {{"delta_bucks"}}, Flight::Rise, "bucks"},
        {Kind::WildCard, "wild_card", "WILD CARD", "Turns into any card of your album.",
         {{"wild_card"}}, {{"delta_wild_card"}, {"new_store_card_wild"}}, Flight::Packs, "card_system"},
        {Kind::CardPack, "card_*", "CARD PACK", "Holds a card for your album.",
         {{"card", Pack}, {"card_list", PackList}, {"card_pack", TierCounts}, {"friend_card", Pack}},
         {{"new_card", OpenedPack}, {"card_list_res", OpenedPacks}, {"new_store_card", CountsByTier}},
         Flight::Packs, "card_system"},
        {Kind::StampPack, "stamp_*", "STAMP PACK", "Holds stamps for your stamp book.",
         {{"stamp_list", TierCounts}}, {{"pack_info", CountsByTier}}, Flight::Stamps, "stamp"},
        {Kind::WildStamp, "wild_stamp", "WILD STAMP", "Stands in for any stamp.",
         {{"wild_stamp"}}, {{"delta_wild_stamp"}}, Flight::Stamps, "stamp"},
        {Kind::WildStampFragment, "wild_stamp_frag", "STAMP FRAGMENT", "A piece of a wild stamp.",
         {{"wild_stamp_frag"}}, {{"delta_wild_stamp_frag"}}, Flight::Stamps, "stamp"},
        {Kind::QuestSkip, "quest_skip", "SKIP CARD", "Skips one task of a quest.",
         {{"quest_skip"}}, {{"delta_quest_skip"}}, Flight::Skips, "quest"},
        {Kind::Token, "*_token", "EVENT TOKENS", "Spend them in their event.",
         {{"*_token"}, {"token1", NamedAmount}, {"token2", NamedAmount}},
         {{"delta_*_token"}, {"delta_token"}}, Flight::ToEvent},
        {Kind::Pass, "pass", "PASS TOKENS", "They take you along the pass.",
         {{"pass"}}, {{"delta_pass"}}, Flight::ToEvent},
        {Kind::Point, "*_point", "EVENT POINTS", "They move you up in their event.",
         {{"*_point"}}, {{"delta_holiday_point"}}, Flight::ToEvent},
        {Kind::GameItem, "item_*", "GAME ITEM", "Use it in its event game.",
         {{"act_wild", NamedAmount}, {"act_wild_2", NamedAmount}, {"game_card", NamedAmount}, {"token_booster", NamedAmount},
          {"dice", NamedAmount}, {"staff", NamedAmount}, {"cd_wild", NamedAmount}, {"cd_wild_2", NamedAmount}},
         {{"delta_act_wild", NamedAmount}, {"delta_game_card", NamedAmount}, {"delta_token_booster", NamedAmount},
          {"delta_dice", NamedAmount}, {"delta_staff", NamedAmount}}, Flight::ToEvent},
        {Kind::Crown, "crown", "CROWNS", "They take you up the challenge ladder.",
         {{"crown"}}, {{"challenge_res", TokenRecord}}},
        {Kind::ExpBooster, "exp_booster", "XP BOOSTER", "Doubles the experience of your spins.",
         {{"exp_booster"}}, {{"exp_booster"}}, Flight::Booster, "booster_info", "MIN"},
        {Kind::AchievementToken, "ach_token", "AWARD TOKENS", "Spend them in the awards store.",
         {{"achievementToken"}, {"ach_token"}}, {{"delta_ach_token"}}, Flight::Rise, "achievement"},
        {Kind::AchievementExp, "ach_exp", "AWARD POINTS", "They raise your awards rank.",
         {{"ach_exp"}}, {{"delta_ach_exp"}}},
        {Kind::VipBoost, "vboost", "VIP BOOST", "More of everything while it lasts.",
         {{"vboost"}}, {{"delta_vboost"}}, Flight::Rise, "vip", "DAYS"},
        {Kind::Head, "head_*", "AVATAR", "A new picture for your profile.",
         {{"head", Id}}, {{"avatar", Id}}, Flight::Rise, "avatar_list"},
        {Kind::Frame, "frame_*", "FRAME", "A new frame for your avatar.",
         {{"head_frame", Id}, {"frame", Id}, {"frame_id", Id}, {"frame_list", IdList}},
         {{"new_frame", Id}}, Flight::Rise, "frame_list"},
        {Kind::Background, "background_*", "SCENE", "A new scene for your profile.",
         {{"background", Id}}, {{"new_background", Id}}, Flight::Rise, "bg_list"},
        {Kind::Title, "title_*", "TITLE", "Wear it beside your name.",
         {{"title", Id}}, {{"new_title", Id}}, Flight::Rise, "title_list"},
        {Kind::JackpotBoost, "jp_boost", "JACKPOT BOOST", "Raises the next jackpot that you win.",
         {{"jp_boost"}}, {{"delta_jp_boost"}}, Flight::Rise, "jp_boost_stock"},
        {Kind::GiftBox, "gift_box_*", "GIFT BOX", "A surprise in a box.",
         {{"gift_box_list", TierCounts}}, {}},
        {Kind::MissionPoints, "mp_points", "MISSION POINTS", "They fill a mission pass.",
         {{"mp_points"}}, {}},
    };
    // clang-format on
    return rows;
}

// Searches the rows from the top and counts on a hit, so a kind must have its row before it is
// asked for. Reward::name, Reward::amountText, Rewards::asPaid and flyReward all depend on that.
// The reference may be kept, as the table is static and constant.
const RewardKinds::Row& RewardKinds::of(RewardKind kind)
{
    return *std::ranges::find(all(), kind, &Row::kind);
}
