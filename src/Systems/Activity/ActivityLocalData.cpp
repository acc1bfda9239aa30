/*
 * Puts stored marks of activities back to their resting values once `states` no longer holds the
 * activity. The marks sit in two tables that differ in where the value is kept: the first goes
 * through Store, the second through libMM. Both are walked in the same way. Theme quests are
 * handled apart: their keys are built from an id, and what is stored is a theme, which is compared
 * with the `tid` in the activity's state.
 */
#include "src/Systems/Activity/ActivityLocalData.h"

#include "engine/io/Store.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/ActivityTables.h"

namespace {

/// The value that a key takes while the activity does not run.
struct RestingMark {
    // This id alone decides, not the number in the key: `isFirstPopupBubble_10028` is put back
    // while 10017 is absent. An id may have several rows.
    int id;
    const char* key;
    int value;
};

constexpr RestingMark kDeviceMarks[] = {
    {10019, "isFirstPopupBubble_10019", 0},
    {10019, "is_first_see_theme_quest4extra2_12020_activity", 1},
    {10021, "isFirstPopupBubble_10021", 0},
    {10021, "is_first_see_theme_quest3extra_12039_activity", 1},
    {10017, "isFirstPopupBubble_10028", 0},
    {10017, "is_first_see_theme_quest3sequence_10028_activity", 1},
    {10014, "isFirstPopupBubble_10026", 0},
    {10014, "is_first_see_theme_quest4extra_10026_activity", 1},
    {10008, "isFirstPopupBubble_10029", 0},
    {10008, "is_first_see_theme_quest5extra_10029_activity", 1},
    {10007, "isFirstPopupBubble_10007", 0},
    {10007, "is_first_see_theme_quest5booster_12018_activity", 1},
    {10006, "isFirstPopupBubble_12010", 0},
    {10006, "is_first_see_theme_quest6_wheel_12010_activity", 1},
    {10005, "isFirstPopupEgyptian_10005", 0},
    {10005, "is_first_see_theme_quest12_12008_activity", 1},
    {10004, "isFirstPopupBubble", 0},
    {10004, "is_first_see_theme_quest6_12007_activity", 1},
    {10004, "is_first_see_theme_quest6_12012_activity", 1},
    {10002, "isFirstPopupBubble_10002", 0},
    {10002, "is_first_see_theme_quest4_12003_activity", 1},
    {10003, "is_first_see_theme_quest5_12004_activity", 1},
    {10001, "isFirstPopupBubble_10001", 0},
    {10001, "is_first_see_theme_quest3_12006_activity", 1},
    {10001, "is_first_see_theme_quest3_10017_activity", 1},
    {30019, "is_first_see_30019_activity", 1},
    {30020, "is_first_see_single_mission_spin_activity", 1},
    {30021, "is_first_see_single_mission_scratch_activity", 1},
    {30022, "is_first_see_single_mission_chest_activity", 1},
    {30031, "First_Open_Magic_Chest_Reveal_Dialog", 0},
    {10016, "is_first_see_theme_quest25_10024_activity", 0},
    {10016, "is_first_see_theme_quest25_10024_activity_guide", 0},
    {10015, "is_first_see_theme_quest_new_chest_12013_activity", 0},
    {30041, "is_first_see_30041_activity", 0},
    {30036, "firework_play_is_opne", 0},
};

constexpr RestingMark kAccountMarks[] = {
    {30049, "is_the_first_click_30049_on_the_event", 1},
    {20008, "inbox_opened_20008_1", 0},
    {20008, "inbox_opened_20008_2", 0},
};

} // namespace

// Each write goes to the disk, so only what differs is written.
void ActivityLocalData::clearActivityNeedLocalData(const Value& states)
{
    // A key that was never stored reads as -1, which matches no resting value in the tables, so it
    // is written once and then left alone.
    for (const auto& [id, key, value] : kDeviceMarks)
        if (!states.has(std::to_string(id)) && Store::shared().integer(key, -1) != value)
            Store::shared().set(key, value);
    for (const auto& [id, key, value] : kAccountMarks)
        if (!states.has(std::to_string(id)) && libMM::getIntegerForKey(key, -1) != value)
            libMM::setIntegerForKey(key, value);
}

void ActivityLocalData::clearThemeActivityLocalData(const Value& states)
{
    for (int id : ActivityTables::themeActivityIDRefresh)
        for (const char* prefix : {"current_theme_quest_", "current_theme_quest_pop_"}) {
            // For id 10004 the two keys are `current_theme_quest_10004` and
            // `current_theme_quest_pop_10004`.
            std::string key = prefix + std::to_string(id);
            int64_t theme = Store::shared().integer(key);
            // Zero means that nothing is remembered. With 12007 stored and a `tid` of 12007 the
            // mark stays; with a `tid` of 12012 it goes back to 0.
            if (theme != 0 && theme != states[std::to_string(id)]["tid"].integer())
                Store::shared().set(key, 0);
        }
}
