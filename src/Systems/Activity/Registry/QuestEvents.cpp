/*
 * Builds the activity rows of two quest challenges and two endless quest sales, and hands them to
 * a Family constant at the end. Row makers for each kind fix the shared lock, tap and advert, so
 * that the table holds just names, ids and differences. A tap ends in openQuestScreen, except that
 * a sale tapped inside a slot theme opens a popup instead.
 */
#include "src/Common/CurrentScene.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"

namespace ActivityRows {
namespace {

void openQuestScreen(const char* occasion, const TouchRequest& request)
{
    // Written into the request's own params, so a `from` that openQuestSale set earlier travels to
    // the quest screen with it.
    request.params.set("need_show_ani", true);
    Services::ask("questCtl.openQuest", {{"occasion", occasion}, {"request", request.params}},
                  request.callback);
}

// --- Challenges ---

Row questChallenge(const char* name, int id, Lock lock)
{
    auto tap = [](const Row&, const TouchRequest& request) { openQuestScreen("quest_challenge", request); };
    return Row(name, id, ifPresent("questCtl", std::move(lock)), tap,
               layout("activities/quest_challenge_adv/ui/ad"))
        .needs({"quest_challenge_adv"})
        .tapOpens();
}

bool areQuestPrizesCollected(const Value& state)
{
    // Without a number the default 5 counts as collected; 4 still leaves a prize.
    return state["collected_i"].number(5) >= 5;
}

bool isThirdQuestChallengeOver(const Value& state)
{
    // A state that does not exist counts as over, and the service is then not asked.
    return !state.exists() || Services::value("QuestChallengeControl.isCollected", state);
}

std::string questChallengePackage()
{
    return Services::value("QuestChallengeControl.getSkinId") == 1 ? "quest_challenge"
                                                                   : "quest_challenge_skin_2";
}

// --- Endless sales ---

bool isPastFirstQuestChapter()
{
    // An unknown chapter defaults to 2 and so passes the test; chapter 1 fails it.
    return Services::value("questCtl.getCurrentChapter").number(2) >= 2;
}

/// In a slot theme a popup opens, that of the ice sale while it runs; elsewhere the quest screen.
void openQuestSale(const Row& row, const TouchRequest& request)
{
    constexpr const char* kIceSale = "endless_sale_quest_ice";
    request.params.set("from", request.isFrom(Origin::kAutoPop) ? 3 : 1);
    if (!CurrentScene::inTheme()) return openQuestScreen("endless_sale_quest", request);
    auto& hub = ActivityCenterControl::getInstance();
    // canPlay is asked first, because the config pointer is dereferenced only on its yes. The row
    // handed on may therefore differ from the one tapped.
    open(hub.canPlay(kIceSale) ? *hub.getActivityConfig(kIceSale) : row, OpenStyle::AtOnce, "@_popup",
         {{"from", "theme"}});
}

Row questSale(const char* name, int id)
{
    return Row(name, id, until(isEmptyList("prize_list"), when(isPastFirstQuestChapter, 5)), openQuestSale,
               layout("endless_sale_adv"))
        .tapOpens();
}

Rows questEvents()
{
    // clang-format off
    return {
        questChallenge("quest_challenge", 50004, unless(areQuestPrizesCollected, 5)).with(&Row::resource_key, questChallengePackage),
        questChallenge("quest_challenge3", 50005, unless(isThirdQuestChallengeOver, 5)),
        Row("quest_challenge_adv", 0),
        questSale("endless_sale_quest", 40007),
        questSale("endless_sale_quest_ice", 40009),
    };
    // clang-format on
}

const Family questEventFamily(33, questEvents);

} // namespace
} // namespace ActivityRows
