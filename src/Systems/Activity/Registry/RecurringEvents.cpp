/*
 * Defines the rows of events that come round again: system notices, season passes, small games,
 * challenges and holiday sign-ins. The table at the end joins a lock, a tap and an advert for a
 * row, mostly from shared helpers. The functions before it serve rows whose lock depends on live
 * data, whose tap must choose or prepare something, or whose advert changes with progress. Those
 * adverts first build a layout and then adjust its parts from the row's state or the time left.
 */
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/skeleton/Skeleton.h"
#include "src/Config/Config.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Socket.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Registry/Vocabulary.h"
#include "src/Systems/Community/CommunityController.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUI/Animation.h"

namespace ActivityRows {
namespace {

// --- Events of the system ---

bool hasLockedThemes()
{
    // Stops at the first locked theme; an empty list gives false.
    for (const Value& theme : LobbyThemeControl::getInstance().themeInfo().list())
        if (!LobbyThemeControl::isUnlocked(theme)) return true;
    return false;
}

double updateNoticeLock(const Row&)
{
    // A lock answers with a number, so "no update needed" is expressed as one too high for a
    // player to reach.
    constexpr double kUnreachable = 99'999'999'999;
    // The requirement is read per platform and falls back to 1000: then version 999 gets lock 2,
    // while version 1000 gets the unreachable one.
    double required = DataCenter::get("user.update")[Config::platform()]["update_version"].toNumber(1000);
    return Config::versionCode() < required ? 2 : kUnreachable;
}

void openUpdateNotice(const Row& row, const TouchRequest&)
{
    open(row, OpenStyle::Tail, "UpdateAppDialog_popup");
}

double missionPassSeasonLock(const Row&)
{
    // State 3 hides the row whatever the unlock level is. A missing level hides it as well,
    // through the default below.
    if (Services::value("MissionPassControl.getMissionPassState") == 3) return kHidden;
    return Services::value("MissionPassControl.getMPUnlockLevel").number(kHidden);
}

void openCommunityCards(const Row& row, const TouchRequest& request)
{
    CommunityController::getInstance().lobbyAdTouch(request.params, false, row.name);
}

std::string communityPackage()
{
    return CommunityController::getInstance().getTodayResKey();
}

// --- Small games and challenges ---

/// With enough tokens it starts a play, whose reply opens the game.
void playFirework(const Row& row, const TouchRequest& request)
{
    Value state = row.state();
    bool isUnderWay = !DataCenter::get("user.mini_game.firework_play").empty();
    // With no play under way and no state there is nothing to open or pay with, so the tap ends
    // without a callback.
    if (!isUnderWay && state.empty()) return;
    // A play under way opens the game whatever the tokens are. Otherwise, at the default cost of
    // 4, a player with 3 tokens sees the game's dialog and one with 4 goes on to the request
    // below.
    if (isUnderWay || state["token"].number() < state["token_cost"].number(4)) return tail("@")(row, request);
    Socket::getInstance().send("collect_activity", {{"id", row.id()}});
}

bool isLightingCollected(const Value& state)
{
    return state["collected"].number() > 0;
}

void openLightingChallenge(const Row& row, const TouchRequest& request)
{
    // Nothing opens once the prize is collected, but the callback still runs so that the caller
    // gets an answer.
    if (isLightingCollected(row.state())) return request.callback({});
    tail("@_pop")(row, request);
}

Node* lightingChallengeAd(const Row& row, Node& parent, const Value& slot)
{
    Node* advert = layout("adv_node")(row, parent, slot);
    // The target defaults to 1, since with 0 an event without data would show the finished
    // animation.
    double done = row.state()["current"].number(), target = row.state()["target"].number(1);
    // Doubling the progress finds the halfway point without a division. For a target of 10,
    // progress 4 plays animation01, 5 plays animation02 and 10 plays animation03.
    if (auto* ball = advert->find<Skeleton>("root.mask_node.ball"))
        ball->play(done >= target ? "animation03" : 2 * done >= target ? "animation02" : "animation01", true);
    return advert;
}

/// A task is {chest, goal, progress}. Returns whether it is done.
bool showChestTask(Node& advert, const std::string& side, const Value& task)
{
    // Values are indexed from 1, so these are goal and progress. Done means that they are equal:
    // goal 5 with progress 5 is done, with 4 it is not.
    bool isDone = task[2] == task[3];
    showPart(advert, side + "._title.claim", !isDone);
    for (const char* part : {"._title.congrats", ".complete_img"}) showPart(advert, side + part, isDone);
    if (auto* box = advert.find<Sprite>(side + ".task_box")) {
        std::string chest =
            "commonpics/commonRewards/chest_" + std::to_string(ActivityQueries::idOf(task[1])) + ".png";
        // A chest without a picture file keeps the one that the layout came with.
        if (Files::exists(chest)) box->setPicture(chest);
        if (isDone) box->setColor({183, 183, 183});
    }
    return isDone;
}

Node* chestHunterAd(const Row& row, Node& parent, const Value& slot)
{
    // The layout is complete by itself; unless the state has both tasks, the chest parts stay as
    // the layout made them.
    Node* advert = layout("@_adv")(row, parent, slot);
    if (Value state = row.state(); state["easy"] && state["hard"]) {
        // Both results are stored before they are combined. Calling showChestTask inside one &&
        // would skip drawing the hard side while the easy one is unfinished.
        bool isEasyDone = showChestTask(*advert, "root.mask.chest_node1", state["easy"]);
        bool isHardDone = showChestTask(*advert, "root.mask.chest_node2", state["hard"]);
        showPart(*advert, "root.mask.lbl_node.Complete", isEasyDone && isHardDone);
        showPart(*advert, "root.mask.lbl_node.unComplete", !(isEasyDone && isHardDone));
        if (Node* praise = advert->find("root.mask.lbl_node.Complete.good"))
            ActionTools::floatingBreathNode(*praise);
    }
    // Outside the state check, so the advert is animated even without tasks.
    if (Node* root = advert->find("root"); root && root->component<Animation>())
        root->component<Animation>()->play("xiaoguanggao");
    return advert;
}

void openCooking(const Row& row, const TouchRequest& request)
{
    // An existing `from` is kept and a missing one becomes the lobby. Both values must be in the
    // data before mainDialog is given the request.
    request.data().set("from", request.data()["from"].text(Origin::kLobby));
    request.data().set("style", 3);
    mainDialog(Owner::Package)(row, request);
}

Node* cookingAd(const Row& row, Node& parent, const Value& slot)
{
    Node* advert = layout("cooking_ads")(row, parent, slot);
    // 86400 is a day in seconds: 86399 left counts as the last day, exactly 86400 does not.
    bool isLastDay = ActivityCenterControl::getInstance().getActivityLeftTime(row.name) < 86400;
    showPart(*advert, "root.yezi_node", isLastDay);
    // The node pulses only when its parent was shown just above.
    if (Node* mark = advert->find("root.yezi_node.last_day"); mark && isLastDay)
        ActionTools::respirationNode(*mark);
    return advert;
}

bool hasHeroLevelsLeft()
{
    // The path contains the id of the `hero_levelup` row, so the two must change together. With 3
    // levels complete the answer is true, with 4 false; the row uses it for its automatic popup,
    // not for its lock.
    return DataCenter::get("user.activity_data.50015.complete").number() < 4;
}

// Chained calls belong to the row they follow. Functions such as communityPackage are passed
// uncalled, so the answer is not fixed while the table is built. `lighting_challenge` tests for
// collection both in its lock and in its tap, which covers a prize collected after the row was put
// up.
Rows recurringEvents()
{
    // clang-format off
    return {
        Row("double_blast_gems", 30009, level(40), withMusic(tail("@_popup")), layout("activities/double_blast/@/ui/double_blast_ad")),
        Row("unlock_all_themes", 30001, when(hasLockedThemes, 10), withMusic(tail("@_popup")), countdown(layout("@_adv"), "count_down_node")).pauses(2700),
        Row("update_app", 30008, updateNoticeLock, openUpdateNotice, layout("@_adv")),
        Row("mission_pass_season", 30016, missionPassSeasonLock, tail("@_popup"), packageAd()).pauses(18000),
        Row("survey_time", 30044, level(2)),
        Row("free_coins", 30052, {}, toldFrom("pop", tail("@"))),
        Row("community_pop", 30059, {}, openCommunityCards, layout("commontips/ui/adv")).with(&Row::resource_key_func, communityPackage),

        Row("treasure_miner", 50011, level(20), toldFrom("ad", tail("@")), packageAd()).needs({"card_stamp_challenge"}).tapOpens(),
        Row("new_firework_party", 50008, level(20), toldFrom("ad", playFirework), countdown(layout("firework_party_adv"))).tapOpens(),
        Row("lighting_challenge", 30019, unless(isLightingCollected, 40), openLightingChallenge, countdown(lightingChallengeAd)),
        Row("chest_hunter", 30028, level(15), withMusic(tail("@_popup")), chestHunterAd),
        Row("linking_cooking_renew", 50010, ifBuilt(level(20)), openCooking, cookingAd).needs({"card_stamp_challenge", "common_choose_mode"}).tapOpens(),
        Row("new_disco_pick", 50009, ifBuilt(level(20)), mainDialog(Owner::Package), countdown(layout("lobby_ad"))).needs({"common_choose_mode"}).tapOpens(),
        Row("hero_levelup", 50015, rookie(100), autoPopOr(tail("@_offer_popup"), tail("@_main_popup")), packageAd()).tapOpens().with(&Row::is_auto_pop_func, hasHeroLevelsLeft),
        Row("mount_challenge", 30054, until({}, 1), fromAdv(tail("@")), layout("adv")).with(&Row::inbox_show_lock, level(100)),

        Row("labor_sign_in", 5001804, rookie(100), tail("everyday_sign_in_popup"), layout("adv")).needs({"common_choose_mode"}),
        Row("halloween_sign_in", 5002004, rookie(100), tail("@_popup"), layout("adv")).needs({"common_choose_mode"}),
        Row("halloween_pass", 5002003, rookie(100), fromAdv(tail("@")), layout("adv")).tapOpens(),
    };
    // clang-format on
}

const Family recurringEventFamily(50, recurringEvents);

} // namespace
} // namespace ActivityRows
