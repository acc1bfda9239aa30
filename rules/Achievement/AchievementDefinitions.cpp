/*
 * Turns the achievement configuration into typed tables and looks entries up in them. get() reads
 * the file once, and the constructor fills the market, the categories, the older definitions and
 * the private levels. Broken entries throw while loading, so the lookups can rely on levels being
 * present and targets being above zero. The tables do not change afterwards, which keeps the
 * pointers and references handed out valid as long as the object lives.
 */
#include "rules/Achievement/AchievementDefinitions.h"

#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "engine/io/ProgramFolder.h"

#include <algorithm>
#include <stdexcept>

namespace {

/// By MarketItem::Type.
constexpr struct MarketShelf {
    // `list` is the key in the configuration and `reward` the key in an entry that holds the
    // item's id; without `reward`, the entry's place in the list serves as the id. The rows must
    // stay in the order of MarketItem::Type, since the type is both made from a row's position and
    // used to find the row again.
    const char *list, *reward, *field, *ownedList;
} kMarketShelves[] = {{"prizeList", nullptr, "index", nullptr},
                      {"headList", "head", "avatar", "avatar_list"},
                      {"headFrameList", "head_frame", "frame", "frame_list"},
                      {"backgroundList", "background", "background", "bg_list"}};

int wholeOf(const Value& value, int64_t otherwise = 0)
{
    return static_cast<int>(value.integer(otherwise));
}

/// The server has no packages, and reads the file where it lies in the sources.
Value readDefinitionsFile()
{
    const std::string path = "achievement_config/allAchieveConfig.json";
    auto text =
        Files::exists(path) ? Files::read(path) : Files::readPath(programFolder() + "../../res/" + path);
    json::Parsed parsed = json::parseRelaxed(text.value_or(""));
    if (!parsed.error.empty()) throw std::runtime_error(path + ": " + parsed.error);
    return parsed.value;
}

AchievementDefinition readDefinition(const Value& config, AchievementId id, const Value& entry)
{
    AchievementDefinition definition{
        id, {}, entry["single_task"].boolean(), wholeOf(entry["title_id"]), wholeOf(entry["need_level"])};
    // Levels are numbered without gaps: the first number missing from `name` ends the list,
    // whatever the other fields hold.
    for (int level = 1; entry["name"].has(level); ++level) {
        // A field is either a table with a value for each level or one value shared by them all.
        auto field = [&](const char* name) {
            return entry[name].isTable() ? entry[name][level] : entry[name];
        };
        // Limited before it is used as a place in the default token and exp tables: a star of 7
        // becomes 5 and takes the defaults of 5.
        int star = std::clamp(wholeOf(field("star")), 1, 5);
        // The last task of a theme counts as one deed, reaching the other tasks, so its configured
        // target is ignored.
        bool isFinalTask = id.isTheme() && level == kThemeTasks;
        definition.levels.push_back({field("name").text(), field("desc").text(), field("counts").text(),
                                     isFinalTask ? 1 : field("target").toNumber(), star,
                                     wholeOf(field("token"), config["token"][star].integer()),
                                     wholeOf(field("exp"), config["exp"][star].integer())});
        // AchievementState::percent() divides by the target, and a target of 0 would be reached
        // without any progress.
        if (definition.levels.back().target <= 0) throw std::runtime_error(id.text() + " lacks a target");
    }
    // ThemeState::of() walks exactly kThemeTasks tasks, and level() needs at least one level to
    // choose from.
    if (definition.levels.empty() || (id.isTheme() && definition.levelCount() != kThemeTasks))
        throw std::runtime_error(id.text() + " has the wrong number of levels");
    return definition;
}

PrivateLevel readPrivateLevel(int number, const Value& entry)
{
    // The bonuses stand in the order of PrivateBenefit, because benefit() takes the place from the
    // enum: Guild is 5 and reads the fifth.
    return {number,
            wholeOf(entry["total_points"]),
            entry["coin"].number(),
            wholeOf(entry["token"]),
            {entry["store_bonus"].number(), entry["weekly_bonus"].number(), entry["social_bonus"].number(),
             entry["friend_bonus"].number(), entry["guild_bonus"].number()}};
}

std::vector<MarketItem> readMarket(const Value& config)
{
    constexpr int kUsualPrice = 1000;
    std::vector<MarketItem> items;
    // The loop must go by reference: the type below is the distance of the row from the start of
    // the array, which a copy would not have.
    for (const MarketShelf& shelf : kMarketShelves)
        for (const auto& [place, entry] : config[shelf.list].fields()) {
            // A copy, so that taking out the price and the time leaves the configuration as it
            // was. What remains is the reward alone.
            Value reward = entry.deepCopy();
            for (const char* field : {"ach_token", "time"}) reward.set(field, {});
            items.push_back({static_cast<MarketItem::Type>(&shelf - kMarketShelves),
                             wholeOf(shelf.reward ? entry[shelf.reward] : place),
                             wholeOf(entry["ach_token"], kUsualPrice), entry["time"].integer(),
                             json::write(reward)});
        }
    return items;
}

} // namespace

const AchievementLevel& AchievementDefinition::level(int number) const
{
    // With three levels, 0 gives the first and 9 the third.
    return levels[static_cast<size_t>(std::clamp(number, 1, levelCount()) - 1)];
}

Value MarketItem::descriptor() const
{
    // Parsed anew at each call, so a caller may change the result without touching the item.
    return json::parseRelaxed(reward).value;
}

const char* MarketItem::field() const
{
    return kMarketShelves[static_cast<int>(type)].field;
}

const char* MarketItem::ownedList() const
{
    return kMarketShelves[static_cast<int>(type)].ownedList;
}

const AchievementDefinitions& AchievementDefinitions::get()
{
    // Built at the first call. If that throws, the next call tries again.
    static const AchievementDefinitions definitions(readDefinitionsFile());
    return definitions;
}

AchievementDefinitions::AchievementDefinitions(const Value& config) : market_(readMarket(config))
{
    for (AchievementCategory category : kAchievementCategories)
        for (const Value& entry : config[nameOf(category)].list())
            categories_[static_cast<size_t>(category) - 1].push_back(
                readDefinition(config, {category, wholeOf(entry["index"])}, entry));
    // The names are server keys such as "1_5"; others are passed over. When two keys lead to the
    // same id, the first one read stays.
    for (const auto& [name, entry] : config["oldAchievements"].fields())
        if (auto key = AchievementKey::parse(name.text()))
            old_.emplace(key->id, readDefinition(config, key->id, entry));
    for (const Value& entry : config["LongProgress"].list())
        privateLevels_.push_back(readPrivateLevel(privateLevelCount() + 1, entry));
    // privateLevel() limits its number to the range from 1 to the count, which must not be empty.
    if (privateLevels_.empty()) throw std::runtime_error("there are no private levels");
}

const std::vector<AchievementDefinition>& AchievementDefinitions::of(AchievementCategory category) const
{
    return categories_[static_cast<size_t>(category) - 1];
}

// The current definitions decide whether an achievement exists: one that is left only among the
// old ones gives null even when completed.
const AchievementDefinition* AchievementDefinitions::find(AchievementId id, bool isCompleted) const
{
    const auto& all = of(id.category);
    auto current = std::ranges::find(all, id, &AchievementDefinition::id);
    if (current == all.end()) return nullptr;
    return isCompleted && old_.contains(id) ? &old_.at(id) : &*current;
}

const PrivateLevel& AchievementDefinitions::privateLevel(int number) const
{
    return privateLevels_[static_cast<size_t>(std::clamp(number, 1, privateLevelCount()) - 1)];
}
