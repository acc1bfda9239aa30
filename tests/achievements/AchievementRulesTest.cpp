/*
 * Checks the achievement rules on data alone: how keys are read, how a stored record turns into
 * stages, levels and rewards due, and whether the definition tables can be completed. The tests of
 * states put JSON into GivenProgress, whose override hands it to the rules as the player's
 * achievement data. The last test reads the server's command sources as plain text and looks in
 * them for the names that the definitions count by.
 */
#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "rules/Achievement/AchievementProgress.h"

#include <gtest/gtest.h>

#include <set>

namespace {

using enum AchievementCategory;
using enum AchievementStage;

// Gives the category's name, a space and the key as written back, or an empty string for a refused
// key. An accepted key yields at least the space, so the two outcomes cannot be confused.
template <class Key>
std::string rewritten(const char* text)
{
    auto key = Key::parse(text);
    return key ? nameOf(key->id.category) + " " + key->text() : "";
}

TEST(AchievementKeys, areReadStrictlyAndWrittenAsTheyCame)
{
    // The leading number depends on the key type: 3 is Hidden in an AchievementKey but Slots in an
    // OpenKey, which writes the name back, so 3_12002_4_1 becomes Slots_12002_4_1. Task 5 of a
    // theme is read and task 6 is not. A missing or negative number, one beyond 32 bits and text
    // before a numeric key are refused too.
    const struct {
        std::string (*read)(const char*);
        const char *text, *expected;
    } rows[] = {
        {rewritten<AchievementKey>, "1_5", "Career 1_5"},
        {rewritten<AchievementKey>, "3_54", "Hidden 3_54"},
        {rewritten<AchievementKey>, "12002_5", "Slots 12002_5"},
        {rewritten<AchievementKey>, "12002_6", ""},
        {rewritten<AchievementKey>, "4_1", ""},
        {rewritten<AchievementKey>, "1_", ""},
        {rewritten<AchievementKey>, "", ""},
        {rewritten<AchievementKey>, "Career_1_5", ""},
        {rewritten<AchievementKey>, "1_99999999999", ""},
        {rewritten<OpenKey>, "Events_7_2", "Events Events_7_2"},
        {rewritten<OpenKey>, "3_12002_4_1", "Slots Slots_12002_4_1"},
        {rewritten<OpenKey>, "Quests_7_2", ""},
        {rewritten<FavouriteKey>, "2_7_3", "Events 2_7_3"},
        {rewritten<FavouriteKey>, "12002_3_1", "Slots 12002_3_1"},
        {rewritten<FavouriteKey>, "../../x12002_5_1", ""},
        {rewritten<FavouriteKey>, "1_-5_1", ""},
    };
    for (const auto& row : rows) EXPECT_EQ(row.read(row.text), row.expected) << row.text;
    EXPECT_EQ(AchievementId::parse("Slots_12002"), (AchievementId{Slots, 12002}));
    EXPECT_FALSE(AchievementId::parse("1_5"));
}

struct GivenProgress : AchievementProgress {
    explicit GivenProgress(const std::string& text) : block(json::parseRelaxed(text).value) {}
    Value getAchievementData() const override { return block; }
    Value block;
};

TEST(AchievementStates, followProgressAndCollectedLevels)
{
    // With progress 2 and one level collected, 1_9 stands at level 2 with 2 of 3, cut to 66
    // percent. Progress 10 leaves levels 2 and 3 due, so NeedCollect is 2 and the seal is already
    // 3. Progress -1 counts as a collected first level: 1_9 goes on at level 2, while 3_13 has no
    // further level and is Done.
    const struct {
        const char *key, *record;
        AchievementStage state;
        int cur_level, NeedCollect, seal, percent;
    } rows[] = {
        {"1_9", "{}", Open, 1, 0, 0, 0}, // its targets are 1, 3 and 5
        {"1_9", R"({"progress": 2, "collect": 1})", Open, 2, 0, 1, 66},
        {"1_9", R"({"progress": 10, "collect": 1})", Collectable, 2, 2, 3, 100},
        {"1_9", R"({"progress": 10, "collect": 3})", Done, 3, 0, 3, 100},
        {"1_9", R"({"progress": -1})", Open, 2, 0, 1, 0},
        {"3_13", R"({"progress": 1})", Collectable, 1, 1, 1, 100},
        {"3_13", R"({"progress": -1})", Done, 1, 0, 1, 100},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.record);
        GivenProgress player(std::string(R"({"missions": {")") + row.key + "\": " + row.record + "}}");
        AchievementState item = *player.getState(*AchievementKey::parse(row.key));
        EXPECT_EQ(std::tuple(item.state, item.cur_level, item.NeedCollect, item.sealLevel(), item.percent()),
                  std::tuple(row.state, row.cur_level, row.NeedCollect, row.seal, row.percent));
        // The player has this one record, so the total over all achievements must equal its own
        // rewards due.
        EXPECT_EQ(player.getAchievementRedCount(), row.NeedCollect);
    }
}

TEST(AchievementStates, ofAThemeCountItsTasks)
{
    // In the list -1 marks a collected task. The second row has two of them and a third task that
    // is due, which makes three seals.
    const struct {
        const char* current;
        AchievementStage state;
        int completed, NeedCollect;
        size_t seals;
    } rows[] = {{"null", Open, 0, 0, 0},
                {"[-1, -1, 10, 2, 0]", Collectable, 2, 1, 3},
                {"[-1, -1, 10, 3, 0]", Collectable, 2, 3, 4}, // the last one is due, but has no seal yet
                {"[-1, -1, -1, -1, 2]", Collectable, 4, 1, 5},
                {"[-1, -1, -1, -1, -1]", Done, 5, 0, 5}};
    for (const auto& row : rows) {
        GivenProgress player(std::string(R"({"themes": {"12002": {"current": )") + row.current + "}}}");
        ThemeState theme = *player.getThemeState(12002);
        EXPECT_EQ(std::tuple(theme.state, theme.completed, theme.NeedCollect,
                             player.getFavoriteAchData(Slots).size()),
                  std::tuple(row.state, row.completed, row.NeedCollect, row.seals))
            << row.current;
    }
}

TEST(AchievementDefinitions, canAllBeReachedAndLeadToTheLastPrivateLevel)
{
    std::string server;
    for (const std::string& file : Files::listPath("server/commands"))
        server += *Files::readPath("server/commands/" + file);
    const AchievementDefinitions& definitions = AchievementDefinitions::get();
    int allExp = 0, mostExp = 0;
    std::set<AchievementId> ids;
    for (AchievementCategory category : kAchievementCategories)
        for (const AchievementDefinition& definition : definitions.of(category)) {
            SCOPED_TRACE(definition.id.text());
            EXPECT_TRUE(ids.insert(definition.id).second);
            EXPECT_TRUE(category == Slots ||
                        std::ranges::is_sorted(definition.levels, {}, &AchievementLevel::target));
            for (const AchievementLevel& level : definition.levels) {
                // This compares addresses, so both loops must bind by reference; a copy of the
                // level would never be the last element.
                bool isFinalTask = category == Slots && &level == &definition.levels.back();
                // The quotes make the search match a whole name and not a part of a longer one.
                EXPECT_TRUE(isFinalTask || server.find('"' + level.counts + '"') != server.npos)
                    << level.counts;
                EXPECT_FALSE(level.desc.empty());
                allExp += level.exp;
                mostExp = std::max(mostExp, level.exp);
            }
        }
    EXPECT_GE(allExp, definitions.privateLevel(25).total_points);
    // With gaps no smaller than the largest reward, one collect crosses at most one threshold. A
    // reward of 50 over a gap of 40 could skip a level.
    for (int level = 1; level < 25; ++level)
        EXPECT_GE(definitions.privateLevel(level + 1).total_points -
                      definitions.privateLevel(level).total_points,
                  mostExp)
            << "the bar shows one level-up for each collect";
}

} // namespace
