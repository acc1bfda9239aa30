/*
 * Builds the small plate that flies into a pass's icon from a prize's key and count. The key is
 * first tried as a ticket of a paid track, then as a pack or point with a fixed name, then as an
 * item of a listed event game, and last as the token of an activity given by number. The result is
 * a reward for the cell and, for event items, the path of a picture that replaces the cell's icon
 * if the file is there.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/PassRewardItem.h"

#include "engine/io/Files.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Activity/ActivityQueries.h"
#include "src/Systems/CommonRewards/RewardCell.h"

namespace {

/// The items of an event game. Their keys are the prefix and "_token", "_double_token_booster", "_wild" or
/// "_wild_2".
struct PassGameItems {
    enum Tokens { FromChests, BySpins, AsTheStateSays }; // the booster has another picture when by spins

    // Compared with the whole part of the key before its first underscore, so "lp" doesn't catch
    // keys of "lpz".
    const char* prefix;
    int id; // 0 when its items go by their keys
    // A null picture means that the game has no such item, and gameItemOf() then returns nothing.
    // A booster counted by spins is the exception, since its picture has a fixed name.
    const char *folder, *token, *booster, *wild = nullptr, *wild_2 = nullptr;
    Tokens tokens = FromChests;
};

// clang-format off
constexpr PassGameItems kPassGameItems[] = {
    {"l7",  50007,   "new_scratch_card",            "challenge_token", "50007_store_booster"},
    {"fp",  50008,   "new_firework_party",          "challenge_token", "store_booster_50008"},
    {"dp",  50009,   "new_disco_pick",              "challenge_token", "50009_store_booster"},
    {"pp",  50006,   "new_voyages_cash_party",      "challenge_token", "booster_icon"},
    {"ts",  5002202, "thanksgiving_day_mini_games", "challenge_token", "booster_icon2", nullptr, nullptr, PassGameItems::BySpins},
    {"fs",  5003702, "mother_day_mini_games",       "challenge_token", "booster_icon3"},
    {"ff",  5003802, "fishing_frenzy",              "icon2",           "booster_icon", "icon_double", "icon_frozen"},
    {"ws",  5006302, "wool_swipe",                  "icon1",           "booster_icon2", "icon_wild"},
    {"lc",  0,       "linking_cooking_renew",       "challenge_token", "ertra"},
    {"ltm", 5001802, "labor_day_mini_games",        "challenge_token", "pur_store", nullptr, nullptr, PassGameItems::BySpins},
    {"ht",  0,       "hidden_temple",               "ht_token",        "ht_double_token_booster"},
    {"md",  5002302, "christmas_merge_mini_games",  "challenge_token", "booster_icon", "wild_icon", nullptr, PassGameItems::BySpins},
    {"ml",  5003102, "valentine_day_mini_games",    "challenge_token", "booster_store", "magnifier_icon", nullptr, PassGameItems::AsTheStateSays},
    {"lp",  5003202, "sp_day_mini_game",            "5003202_token",   "5003202_booster_t"},
    {"lpz", 5003302, "easter_mini_game",            "5003302_token",   nullptr},
};
// clang-format on

/// A reward, and the picture that it has once its event's package brings one.
struct PassJumper {
    Reward reward;
    std::string picture = {};
};

// The path may name a file that hasn't been downloaded yet, so create() checks that it exists
// before using it.
std::string unpackedPicture(const std::string& folder, const std::string& name)
{
    return "activities/" + folder + "/nopack/" + name + ".png";
}

std::optional<PassJumper> gameItemOf(const PassGameItems& game, const std::string& item, double count)
{
    // Rewards go by the id where there is one: "l7_token" becomes a token of "50007", while
    // "lc_token" stays with "lc".
    std::string owner = game.id ? std::to_string(game.id) : game.prefix;
    if (item == "token")
        return {{{RewardKind::Token, count, owner}, unpackedPicture(game.folder, game.token)}};
    std::string name = owner + "_" + item;
    const char* picture = item == "wild" ? game.wild : item == "wild_2" ? game.wild_2 : nullptr;
    if (item == "double_token_booster") {
        // For AsTheStateSays the choice is read from the user's activity data at each call, so the
        // same key can give another picture once that data changes.
        bool isBySpins = game.tokens == PassGameItems::BySpins ||
                         (game.tokens == PassGameItems::AsTheStateSays &&
                          DataCenter::get("user.activity_data." + owner + ".ab_type") == 1);
        picture = isBySpins ? "booster_icon2_new" : game.booster;
        // The order of the name's parts depends on the length of the id: 50007 gives
        // "booster_50007", and 5002202 gives "5002202_booster", which becomes
        // "5002202_booster_new" as it counts by spins. Without an id the name stays as it was,
        // such as "lc_double_token_booster".
        if (game.id) name = game.id < 100'000 ? "booster_" + owner : owner + "_booster";
        if (isBySpins) name += "_new";
    }
    // Also the way out for an item name that matches none of the cases above.
    if (!picture) return {};
    return {{{RewardKind::GameItem, count, name}, unpackedPicture(game.folder, picture)}};
}

std::optional<PassJumper> jumperOf(const std::string& key, double count)
{
    // These fixed keys must be tested before the split below, which would take "wild_card" for the
    // item "card" of an owner "wild". From "card_2", substr(5) leaves the tier "2".
    if (key == "card_1" || key == "card_2") return {{{RewardKind::CardPack, count, key.substr(5)}}};
    if (key == "wild_card") return {{{RewardKind::WildCard, count}}};
    if (key == "wild_stamp") return {{{RewardKind::WildStamp, count}}};
    if (key == "mp_points") return {{{RewardKind::MissionPoints, count}}};
    if (key == "booster_double_cb") return {{{RewardKind::GameItem, count, key}}};

    // Splits at the first underscore: "ltm_double_token_booster" gives "ltm" and
    // "double_token_booster". Without an underscore, find() returns npos and npos + 1 wraps to 0,
    // so both parts are the whole key.
    std::string owner = key.substr(0, key.find('_')), item = key.substr(key.find('_') + 1);
    for (const PassGameItems& game : kPassGameItems)
        if (owner == game.prefix) return gameItemOf(game, item, count);
    // An owner that is no listed prefix is read as the number of an activity. An empty name ends
    // the search below.
    std::string event = ActivityQueries::getActivityName(ActivityQueries::idOf(Value(owner).toNumber()));
    if (item != "token" || event.empty()) return {};
    return {{{RewardKind::Token, count, owner},
             unpackedPicture(event, event.ends_with("_sale") ? key : "challenge_token")}};
}

/// All passes share the tickets of their paid tracks. Empty for other keys.
std::string ticketOf(const BaseTipItem::FlyItem& prize)
{
    // The first test must stay first: it takes "new_quest_pass" of type 1 for the Pro ticket, and
    // the second gives the same key the Deluxe ticket for the other types.
    const std::string& key = prize.key;
    if (key.ends_with("_pro_pass") || key == "mission_pass_upgrade" ||
        (key == "new_quest_pass" && prize.type == 1))
        return "holiday_pass/nopack/pro_pass.png";
    if (key.ends_with("_deluxe_pass") || key == "mission_pass_crystal" || key == "new_quest_pass")
        return "holiday_pass/nopack/deluxe_pass.png";
    return "";
}

} // namespace

std::shared_ptr<Node> PassRewardItem::create(const BaseTipItem::FlyItem& prize)
{
    // Callers must be ready for null here. With a key they get at least the plate, even when
    // nothing below matches.
    if (prize.key.empty()) return nullptr;
    auto frame = std::make_shared<Node>();
    frame->setScale(0.8f);
    frame->add(std::make_shared<Sprite>("#sidebar/textures/sidebar/jump_plate.png"));
    if (prize.key == "md_wild" || prize.key == "ml_wild") frame->mark("no_need_collect_roll", true);

    if (std::string ticket = ticketOf(prize); !ticket.empty()) {
        frame->add(std::make_shared<Sprite>(ticket)).setName("reward_node");
    } else if (auto jumper = jumperOf(prize.key, prize.num)) {
        auto& cell = frame->add(std::make_shared<RewardCell>(
            jumper->reward,
            RewardCell::Style{
                .num_scale = 1.2f, .outline_color = {51, 0, 255}, .isPlus = true, .common_item_btn = true}));
        cell.setName("reward_node");
        // Until the event's package has brought the file, the cell keeps the icon that it chose
        // for the reward.
        if (!jumper->picture.empty() && Files::exists(jumper->picture)) {
            cell.icon.setSize(cell.icon.size()); // so that it keeps its size
            cell.icon.setPicture(jumper->picture);
        }
    }
    return frame;
}
