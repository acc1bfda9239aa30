/*
 * Announces changes of the stored feature list and answers which themes may be listed. Replies to
 * three commands trigger the event, while the queries read the list from `DataCenter` on each
 * call, so they need no state here.
 */
#include "src/Systems/FeatureStorage/FeatureStorageController.h"

#include "src/Common/Feature.h"
#include "src/Common/RunningTheme.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Keeper.h"

const Feature<FeatureStorageController> featureStorageFeature;
const KeptBlock featureList{"feature_list"};

FeatureStorageController::FeatureStorageController()
{
    for (const char* command : {"reconnect", "enter_lobby", "enter_theme"})
        onFirst(command, &FeatureStorageController::takeList);
}

void FeatureStorageController::takeList(const Value& reply)
{
    // A reply without the table brings no new list, so nobody is told to refresh.
    if (!reply["feature_list"].isTable()) return;
    EventCenter::pushEvent(EVENTNAMES::QUEST::UPDATE_FEATURE_LIST);
}

std::vector<FeatureStorageController::Stored> FeatureStorageController::listable(const char* list)
{
    constexpr int kFirstEventTheme = 20000;
    auto running = RunningTheme::get();
    std::vector<Stored> result;
    for (const Value& entry : DataCenter::get("user.feature_list")[list].list()) {
        int64_t tid = entry["tid"].integer();
        // Theme ids from 1 to 19999 pass, 20000 and above do not. The running theme is left out,
        // so the result changes when the player enters or leaves one.
        if (tid < 1 || tid >= kFirstEventTheme || (running && tid == running->getThemeId())) continue;
        std::string source = entry["source"].text();
        // These three sources count as high; others, or none, do not.
        bool is_high = source == "high" || source == "quest_high" || source == "quest_endless_high";
        result.push_back({static_cast<int>(tid), is_high, entry["gm"] == 1});
    }
    return result;
}

int FeatureStorageController::getFeatureListNum()
{
    return static_cast<int>(listable("quest").size() + listable("normal").size());
}
