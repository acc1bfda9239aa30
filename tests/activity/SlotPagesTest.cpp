/*
 * Checks two places where a slot page hands over to another system and something has to follow. In
 * the feature storage a tap leads either to the quest or into the theme, depending on what the
 * quest services answer. In a theme, the booster dialog must call back whoever asked for it,
 * whether it closes, can't open or is asked for again.
 */
#include "src/Model/libMM.h"
#include "src/Ports/Services.h"
#include "src/Ports/ZezuRerez.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "tests/activity/Events.h"

namespace {

using SlotPages = Events;

TEST_F(SlotPages, aStoredFeatureOfTheQuestsTaskOpensTheQuestUnlessThatIsBuilding)
{
    // The service below reads this by reference, so changing it later in the test changes the
    // answer without registering a new one.
    bool isBuilding = false;
    Value opened;
    auto quest = [](const char* question, const std::function<Value(const Value&)>& answer) {
        Services::provideValue(question, User::getInstance(), answer);
    };
    quest("questCtl.canPlay", [](const Value&) { return true; });
    quest("questCtl.getQuestThemeId", [](const Value&) { return Value{{"tid", 12002}}; });
    quest("questCtl.checkBuildConstruct", [&](const Value&) { return isBuilding; });
    quest("questCtl.openQuest", [&](const Value& request) { return opened = request; });
    // The stored feature has the same tid as the quest's task, which is what makes the tap lead to
    // the quest.
    play({R"(set user.feature_list {"quest":[{"tid":12002}]})", "tap events_node.events", "step 1",
          "tap page_2.toggle_btn", "step 1", "tap tab_2.toggle_btn", "step 1"});
    EXPECT_EQ(libMM::getIntegerForKey("feature_storage_center_today_already_pop"), 0);
    play({"tap tile_12002", "until 2 popup none", "expect unsent enter_theme"});
    EXPECT_EQ(opened[4]["tid"].number(), 12002);
    EXPECT_EQ(libMM::getIntegerForKey("feature_storage_center_today_already_pop"), 1);

    // While the quest is building, the same tile enters the theme instead.
    isBuilding = true;
    play({"step 1", "popup feature_storage_center", "step 1", "tap tile_12002",
          "until 5 sent enter_theme {}"});
}

TEST_F(SlotPages, whoeverAsksForTheBoosterDialogGoesOnOnceItHasClosedOrCannotOpen)
{
    play({"visit 12002", "until 20 rest", "step 1"});
    int calls = 0;
    auto show = [&calls] {
        CurrentScene::getThemeCtl<BaseSlotControl>()->getEventManager().dispatch(
            SlotCommonEvents::ZEZU_REREZ::SHOW_DIALOG, {{"callback", callable([&calls] { ++calls; })}});
    };
    show();
    show(); // replaces the first, which never closes
    play({"step 3", "expect shown booster_dialog"});
    // Neither request is answered while the dialog is open. After it closes the count is 1, not 2:
    // the replaced request is never called back.
    EXPECT_EQ(calls, 0);
    play({"until 2 gone booster_dialog"});
    EXPECT_EQ(calls, 1);

    EventCenter::pushEvent(EVENTNAMES::THEME::FORCE_HIDE_GM_SIDEBAR);
    EXPECT_EQ(Ports::ZezuRerez::getRaroDozuvState(), 0);
    play({"until 1 hidden gmBar"});
    EventCenter::pushEvent(EVENTNAMES::THEME::FORCE_SHOW_GM_SIDEBAR);
    EXPECT_EQ(Ports::ZezuRerez::getRaroDozuvState(), 1);

    // With the end one second in the past the dialog can't open, so the callback has to run within
    // the dispatch itself, before any time passes.
    DataCenter::set("user.vip.gm_end", now() - 1);
    show();
    EXPECT_EQ(calls, 2);
    EventCenter::pushEvent(EVENTNAMES::VIP::ON_VBOOST_EXPIRE);
    // The state is now -1 for expired, distinct from 0 for a hidden bar and 1 for a shown one.
    EXPECT_EQ(Ports::ZezuRerez::getRaroDozuvState(), -1);
}

} // namespace
