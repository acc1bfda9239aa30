#include "server/SparseReplies.h"

#include "engine/core/Clock.h"
#include "rules/Games.h"

#include <algorithm>

namespace {

// --- What a client stores whole, so that a server must tell all of it ---

struct WholeBlock {
    std::string_view command; // empty for any
    std::string_view block;
};
constexpr WholeBlock wholeBlocks[] = {
    {"", "activity_data_updated"},
    {"keepalive", "activity_data"},
    {"collect_activity", "activity_data"},
    {"consume_chips", "activity_data"},
    {"b_system_choose_multi", "activity_data"},
    {"transfer_game", "activity_data"}, // it has forgotten the game that it left before
    {"keepalive", "card_system"},
    {"collect_store_card", "card_system"},
    {"reset_challenge", "challenge"},
    {"start_new_clash", "clash"},      // from which the client makes the opponent
    {"collect_clash_reward", "clash"}, // which it has emptied
    {"bingo_painting_collect_prize", "bingo_painting"},
    {"", "daily_config"},
    {"", "pop_up_new"},
    {"", "inbox_expired_prize"},
    {"", "payment_link_buy"},
    {"login", "buckback"},
    {"keepalive", "buckback"},
    {"get_gift_list", "buckback"},
    {"", "fortune_chest"}, // a new one takes the place of the opened one
};

/// The replies to a game's own moves.
constexpr int wholeStates[] = {
    Games::kThanksgivingDayMiniGames.id,
    Games::kMotherDayMiniGames.id,
    Games::kWordsMiniGame.id,
    Games::kWordsMiniGame.pass,
    Games::kEggsPickGame.id,
    Games::kLaborMiniGame2025.id,
    Games::kBeerMiniGame2025.id,
    Games::kFatherMiniGame.id,
    Games::kRuriZavude.id,
    Games::kSpringFestivalMiniGame2026.id,
    Games::kIndependenceDayMiniGame2026.id,
    Games::kValentineDayMiniGame2025.id,
    5007804, // the cake climb
    40116,   // the totem deal
};

/// Of these, only the fields of the state itself are merged.
constexpr int shallowStates[] = {
    Games::kCircusCarnivalGame.id,    Games::kJoyfulHarvest.id,  Games::kGenieTreasure.id,
    Games::kLuckyCloverMiniGame.id,   Games::kSummerMiniGame.id, Games::kXmasMiniGame2025.id,
    Games::kValentineDayMiniGames.id, Games::kLaborMiniGame.id,
};

/// Fields that may be missing from a state that is otherwise told whole.
const struct {
    int id;
    std::vector<std::string_view> fields;
} optionalFields[] = {
    {Games::kLaborMiniGame2025.id,
     {"target_list", "catalog_reward", "catalog_point", "mm_token_booster_list"}},
    {Games::kBeerMiniGame2025.id,
     {"target_list", "wild_product_list", "bbb_token_booster_list", "line_reward"}},
    {Games::kFatherMiniGame.id, {"marquee_reward_list"}},
    {Games::kXmasMiniGame2025.id,
     {"machine_progress", "catalog_set", "catalog_grand", "catalog_round", "catalog", "catalog_transfer_cash",
      "target_list", "front_friction", "edge_friction", "bank_target"}},
};

/// Fields of which a client takes over what the reply has, also when that is nothing. The last two are this
/// server's own.
constexpr std::string_view wholeFields[] = {"map",          "door",         "box",  "ans",      "wish",
                                            "pumpkin_list", "mission_info", "blow", "last_sale"};

bool contains(const auto& list, const auto& value)
{
    return std::ranges::find(list, value) != std::end(list);
}

bool isWhole(std::string_view command, std::string_view block)
{
    return std::ranges::any_of(wholeBlocks, [&](const WholeBlock& row) {
        return row.block == block && (row.command.empty() || row.command == command);
    });
}

bool isMap(const Value& value)
{
    return value.isTable() && value.count() > value.length();
}

bool hasLostField(const Value& block, const Value& told)
{
    for (const auto& [key, field] : told.fields())
        if (!block.has(key)) return true;
    return false;
}

} // namespace

Value SparseReplies::tell(const std::string& command, const Value& reply)
{
    if (command == "login" || command == "reconnect") {
        leftOut.clear();
        told_ = reply.deepCopy();
        return reply;
    }
    for (const auto& [name, block] : reply["blocks"].fields()) told_.set(name, block.deepCopy());
    Value part = tellBlocks(command, reply);
    if (isMap(part["accumulate_reward"]))
        part.set("accumulate_reward", tellBlocks(command, part["accumulate_reward"]));
    if (Value spin = part["list"][1]; isMap(spin)) {
        part.set("list", part["list"].deepCopy());
        part["list"].set(1, tellBlocks(command, spin));
    }
    return part;
}

Value SparseReplies::tellBlocks(const std::string& command, const Value& reply)
{
    Value part = Value::table();
    for (const auto& [key, block] : reply.fields()) {
        std::string name = key.text();
        if (name.starts_with("activity_data")) {
            part.set(key, tellStates(command, name, block));
        } else if (!told_[key].isTable()) {
            part.set(key, block);
        } else {
            Value changed = isWhole(command, name) ? tellWhole(name, block)
                                                   : changes(command, name, block, told_[key], true);
            if (!isMap(block) || !changed.empty()) part.set(key, changed);
            told_.set(key, block.deepCopy());
        }
    }
    return part;
}

/// A state stays in the reply even when nothing in it is new: it tells that the move was granted.
Value SparseReplies::tellStates(const std::string& command, const std::string& name, const Value& states)
{
    Value part = Value::table(), told = told_["activity_data"];
    for (const auto& [key, state] : states.fields()) {
        int id = static_cast<int>(key.toNumber());
        std::string path = "activity_data." + key.toText();
        Value changed = isWhole(command, name) || contains(wholeStates, id)
                            ? tellWholeState(command, path, state, told[key])
                            : changes(command, path, state, told[key], !contains(shallowStates, id));
        if (isMap(state) && state["reply_no"]) changed.set("reply_no", state["reply_no"]);
        part.set(key, changed);
        told.set(key, state.deepCopy());
    }
    return part;
}

/// The client may now drop what earlier messages left out.
Value SparseReplies::tellWhole(const std::string& path, const Value& block)
{
    std::erase_if(leftOut, [&](const LeftOut& field) { return field.path.starts_with(path + "."); });
    return block.deepCopy();
}

Value SparseReplies::tellWholeState(const std::string& command, const std::string& path, const Value& state,
                                    const Value& told)
{
    Value whole = tellWhole(path, state);
    for (const auto& [id, fields] : optionalFields)
        for (std::string_view field : fields) {
            if (!path.ends_with("." + std::to_string(id)) || !state.has(field) ||
                !state[field].sameAs(told[field]))
                continue;
            whole.set(field, {});
            leftOut.push_back({command, path + "." + std::string(field), Clock::now()});
        }
    return whole;
}

Value SparseReplies::changes(const std::string& command, const std::string& path, const Value& block,
                             const Value& told, bool isDeep)
{
    if (!isMap(block) || !isMap(told) || hasLostField(block, told)) return tellWhole(path, block);
    Value part = Value::table();
    for (const auto& [key, field] : block.fields()) {
        std::string place = path + "." + key.toText();
        if (contains(wholeFields, key.text()))
            part.set(key, field.deepCopy());
        else if (!field.sameAs(told[key]))
            part.set(key, isDeep ? changes(command, place, field, told[key], true) : field.deepCopy());
        else
            leftOut.push_back({command, place, Clock::now()});
    }
    return part;
}
