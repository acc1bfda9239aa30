/*
 * Sets up a merge game as one of two that share a console, and carries the player between them.
 * The constructor hands a descriptor and texts to the base, then registers the dialogs and the
 * handler for transfer replies. A switch runs from the button through the select and confirm
 * dialogs to switchTo, which sends the request and opens the new game once the reply is taken in.
 * The steps share the console's act_id, which activeGame reads and leaveOtherGame rewrites, and
 * transfer_, which lets one request wait at a time.
 */
#include "src/Systems/Activity/Activities/ChristmasMergeMiniGames/ChristmasMergeController.h"

#include "engine/widgets/Button.h"
#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/AudioControl.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Keeper.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/ChristmasMergeMiniGames/ChristmasMergeMainDialog.h"
#include "src/Systems/Activity/Activities/MagicMerge/MagicMergeDialogs.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/UI/Banner.h"
#include "src/UI/LoadingMark.h"

namespace {

const Feature<ChristmasMergeController> christmasMergeFeature;
const CardStampChallengeConfig::Game christmasMergeStamps(Games::kChristmasMergeMiniGames.id,
                                                          {"add_dessert"});

constexpr int kConsole = Games::kChristmasConsole;
// leaveOtherGame empties the state of each id listed here except the one that stays, so a game
// missing from the list would keep its old state after a switch.
constexpr int kConsoleGames[] = {Games::kChristmasMergeMiniGames.id, Games::kLaborMiniGame.id};
// Each key serves the popup names, addDialog and openDialogByKey alike, and has to be the same in
// all three.
constexpr const char *kSelectGames = "SELECT_GAMES_DIALOG", *kConfirmGame = "SELECT_GAMES_CONFIRM_DIALOG";

MiniGameDescriptor describeChristmasMerge()
{
    const std::string name = "christmas_merge_mini_games";
    auto game = MiniGameDescriptor::arcade(Games::kChristmasMergeMiniGames, name, "CHRISTMAS_MERGE");
    game.storing = MiniGameDescriptor::Storing::TopLevel;
    game.tokenIcon = "token_84x84.png";
    game.guideForm = MiniGameDescriptor::GuideForm::Value;
    game.afterChoice = "CHOOSE_LEVEL_DIALOG";
    game.popupNameEnum.insert({{"CHOOSE_LEVEL_DIALOG", name + "_select_level"},
                               {"COLLECT_LEVEL_DIALOG", name + "_level_prizes"},
                               {"COLLECT_ROUND_DIALOG", name + "_final_prizes"},
                               {"CHIPS_BUY_TOKEN_DIALOG", name + "_exchange_dialog"},
                               {"DETAILS_DIALOG", name + "_illustrated"},
                               {"ATTENTION_DIALOG", name + "_attention"},
                               {kSelectGames, name + "_select_games"},
                               {kConfirmGame, name + "_select_games_confirm"}});
    const std::string main = "main/01xyxzjmqt";
    game.spines = {{"token_light", {"booster/Booster"}},
                   {"food_selected", {main, "xuanzhongkuang_jingzhen", 1}},
                   {"fly_tail", {"fly_tail/tuowei"}},
                   {"fly_accept", {main, "canpan_jieshou", -1, false}},
                   {"order_success", {main, "dingdanwancheng1"}},
                   {"unlock_level", {main, "qipan_jiesuo_3x3", 1, false}},
                   {"board_accept", {main, "qipan_jieshou"}},
                   {"merge", {main, "qipan_hecheng", -1, false}},
                   {"merge_tip", {main, "qipan_yuhecheng_show"}},
                   {"bubble_burst", {"main/paopao", "paopao_posui", 10, false}},
                   {"lion_hand", {"lion_hander/gonghuixiaoshou", "idle", 999}},
                   {"guide_icon_occ", {"icon_acc/icon_jieshou", "ani_lizi", 999, false}},
                   {"caidai", {"collect_reward/567ggsj", "animation2_caidai", 999, false}}};
    return game;
}

// Ordered by type: getFoodName takes the entry at type - 1, so a name put in the middle would
// rename the things behind it.
constexpr const char* kChristmasNames[] = {"TREE",  "SNOWMAN",  "BAUBLE",      "PRESENT",      "TREAT",
                                           "COINS", "STOCKING", "Junior WILD", "Advanced WILD"};

} // namespace

ChristmasMergeController::ChristmasMergeController()
    : MergeController(describeChristmasMerge(),
                      {.commands = "",
                       .chipsType = "merge_desserts",
                       .bubbleChances = {20, 30, 50},
                       .helpsToMerge = false,
                       .order = "wish list",
                       .welcome = "Ho ho ho! Each sack holds new Christmas things."})
{
    board.bindsOrders = false;
    installScreens();
    // The receiving half of sendTransferGame: the reply of that name ends the wait that its send
    // began.
    onGranted(
        "transfer_game", [this](const Value& reply) { transfer_.finish(reply); }, Refusal::noState);
}

void ChristmasMergeController::installScreens()
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<ChristmasMergeMainDialog>(*this, data); },
        {{"bag_2.png", "Sacks fill the board with Christmas things. Drag two of the same together."},
         {"rule_order.png", "Make what the wish lists ask for, and tap them. All of them win the level."},
         {"rule_stocking.png",
          "Coins and stockings hold prizes. Merge them first: the bigger, the better!"}});
    addDialog("DETAILS_DIALOG", std::bind_front(MagicMergeDialogs::details, std::ref(*this)));
    addDialog("ATTENTION_DIALOG", std::bind_front(MagicMergeDialogs::attention, std::ref(*this)));
    // The answers are game ids as text, because showSelectGamesDialog turns the answer into an id
    // and compares it with the active game. The frame comes from the game that is active when the
    // dialog is built.
    addDialog(kSelectGames, [this](const Value&) {
        return std::make_shared<GameNoticeDialog>(
            activeGame(),
            GameNoticeDialog::Notice{"HOLIDAY GAMES",
                                     getPicturePath("hero.png"),
                                     "There are two games, and you play one at a time.",
                                     {"MERGE", std::to_string(Games::kChristmasMergeMiniGames.id)},
                                     {"TOOLS", std::to_string(Games::kLaborMiniGame.id)}});
    });
    addDialog(kConfirmGame, [this](const Value& data) -> std::shared_ptr<CreatorNode> {
        auto* next = find(ActivityQueries::idOf(data["act_id"]));
        // An id that finds no game builds no dialog. Otherwise frame and picture are those of the
        // game to come, not of this one.
        if (!next) return nullptr;
        // showSelectGamesConfirmDialog acts on the answer "switch" alone, so "later" changes
        // nothing.
        return std::make_shared<GameNoticeDialog>(
            *next, GameNoticeDialog::Notice{"SWITCH GAMES?",
                                            next->getPicturePath("hero.png"),
                                            "Your tokens and your board wait until you come back.",
                                            {"SWITCH", "switch"},
                                            {"STAY", "later"}});
    });
}

std::string ChristmasMergeController::getFoodName(int value) const
{
    // Types count from 1 and the table from 0. The clamp keeps the index inside the nine names:
    // type 0 reads as 1 and gives "TREE", type 12 reads as 9 and gives "Advanced WILD".
    int type = std::clamp(MergeMap::typeOf(value), 1, static_cast<int>(std::size(kChristmasNames)));
    return kChristmasNames[type - 1];
}

void ChristmasMergeController::dealMusic_FadeLoopMusic(Node& node, double endVolume, double duration,
                                                       double delayed, std::optional<double> beginVolume)
{
    constexpr double kStep = 0.1, kNear = 0.01;
    auto& audio = AudioControl::getInstance();
    // The current volume wins over beginVolume. With neither, the fade would begin at endVolume,
    // so the check below returns and nothing is scheduled.
    double begin = audio.getVolume().value_or(beginVolume.value_or(endVolume));
    int steps = static_cast<int>(duration / kStep);
    // Besides a volume already within 0.01 of the end, a duration too short for one step also
    // returns here, without setting endVolume.
    if (std::abs(begin - endVolume) < kNear || steps < 1) return;
    std::vector<Action> fade{delay(delayed)};
    for (int step = 1; step <= steps; ++step) {
        fade.push_back(delay(kStep));
        // Each volume is worked out now and captured by value, so later changes from elsewhere do
        // not bend the line. From 0 to 1 in 1.5 s there are 15 steps: step 3 sets 3 / 15 = 0.2,
        // and step 15 lands on 1.
        fade.push_back(call([&audio, volume = begin + (endVolume - begin) * step / steps] {
            audio.volumeGroupAudio(volume);
        }));
    }
    node.add(std::make_shared<Node>()).run(sequenceOf(std::move(fade)));
}

// --- The console ---

bool ChristmasMergeController::isConsoleOn()
{
    return ActivityCenterControl::getInstance().canPlay("christmas_select_games");
}

MiniGameController& ChristmasMergeController::activeGame()
{
    // The console's state decides first. Only if it names no game that find knows does an open
    // dialog of the tools game count, and failing that this game is the answer, so there is a
    // result in each case.
    if (auto* chosen = find(ActivityQueries::idOf(activity(kConsole)["act_id"]))) return *chosen;
    auto* tools = find(Games::kLaborMiniGame.id);
    return tools && tools->getDialogCount() > 0 ? *tools : *this;
}

void ChristmasMergeController::addConsoleButton(Node& top)
{
    Value offered = activity(kConsole)["act_id_list"];
    // A list with fewer than two games leaves nothing to switch to. A missing list does not hide
    // the button; only one that is there and too short does.
    if (!isConsoleOn() || (offered && offered.length() < 2)) return;
    Node& rules = top.need("btn_rules");
    // The rules button is moved and shrunk to make room: both share one x, with the new button at
    // -122 below it.
    rules.setPosition(rules.x(), -46);
    rules.setScale(0.9f);
    auto& button = top.add(std::make_shared<Button>());
    button.setName("btn_console");
    button.setPictures(getPicturePath("console.png"));
    button.setPosition(rules.x(), -122);
    button.onClick([this] { showSelectGamesDialog({}, true); });
}

void ChristmasMergeController::showSelectGamesDialog(Once<Value> callback, bool overlap)
{
    if (!isConsoleOn()) return callback({});
    auto chosen = [this, callback](const Value& answer) {
        int id = ActivityQueries::idOf(answer);
        // Choosing the game already active asks nothing further. For another game the confirm
        // dialog opens without a callback, so the caller gets this first answer and does not learn
        // here whether the switch was confirmed.
        if (id > 0 && id != activeGame().getActId()) showSelectGamesConfirmDialog({{"act_id", id}}, {}, true);
        callback(answer);
    };
    openDialogByKey(kSelectGames, {}, chosen, overlap ? OpenStyle::AtOnce : OpenStyle::Tail);
}

void ChristmasMergeController::showSelectGamesConfirmDialog(const Value& data, Once<Value> callback,
                                                            bool overlap)
{
    if (!isConsoleOn()) return callback({});
    // The id is taken from `data` now, since the later answer says only "switch" or "later".
    auto confirmed = [this, id = ActivityQueries::idOf(data["act_id"]), callback](const Value& answer) {
        // The transfer is merely started here: the callback runs without waiting for its reply.
        if (answer == "switch") switchTo(id);
        callback(answer);
    };
    openDialogByKey(kConfirmGame, data, confirmed, overlap ? OpenStyle::AtOnce : OpenStyle::Front);
}

/// Covers the screen until the other game opens, which would otherwise surprise the player elsewhere.
void ChristmasMergeController::switchTo(int act_id)
{
    // A reply opens the chosen game. The other callback passes 0, which refreshes the hub and the
    // lobby but opens no game.
    sendTransferGame(act_id,
                     LoadingMark::until<Value>([this, act_id](const Value&) { openSelectGames(act_id); },
                                               [this] { openSelectGames(0); }));
}

void ChristmasMergeController::sendTransferGame(int new_act_id, Once<Value> switched)
{
    // While one transfer waits, a second is ignored and its `switched` is dropped, so repeated
    // taps cannot start two.
    if (transfer_.waiting()) return;
    auto unanswered = [this, new_act_id, switched] {
        // The console may already name the wanted game although no reply came. That counts as
        // success, with an empty value in place of the reply.
        if (activeGame().getActId() == new_act_id) return switched({});
        Banner::show("That did not work. Please try again.");
        Balance::getInstance().refresh();
    };
    auto answered = [this, new_act_id, switched](const Value& reply) {
        // The old state goes before the reply is taken in. The other way round, clearing would
        // wipe whatever the reply tells of the game being left.
        leaveOtherGame(new_act_id);
        Keeper::take("transfer_game", reply); // it may tell the other game's state too
        switched(reply);
    };
    // `id` names the console, `new_act_id` the game within it.
    transfer_.send("transfer_game", {{"new_act_id", new_act_id}, {"id", kConsole}}, {answered, unanswered});
}

/// Its board closes, since its state goes.
void ChristmasMergeController::leaveOtherGame(int act_id)
{
    for (int id : kConsoleGames)
        if (id != act_id) DataCenter::set("user.activity_data." + std::to_string(id), {});
    // Only a state that already holds an act_id is updated; otherwise none is added, and
    // activeGame goes on judging by open dialogs.
    if (activity(kConsole).has("act_id"))
        activity(kConsole).set("act_id", act_id); // replies need not tell it
    // Pushed last, so that listeners find both the emptied state and the new act_id.
    EventCenter::pushEvent(EVENTNAMES::ACTIVITY_C::UPDATE_DATA);
}

void ChristmasMergeController::openSelectGames(int act_id)
{
    auto& hub = ActivityCenterControl::getInstance();
    // The hub takes in the user's data and the daily config before the events go out, so whoever
    // redraws on them meets the new game.
    hub.initGameConsole(DataCenter::get("user"));
    hub.setActivityData(DataCenter::get("user.daily_config"), false);
    EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON);
    EventCenter::pushEvent(EVENTNAMES::LOBBY::REFRESH_ADV);
    // This game opens through its own showDialog, the other one through find. An id that finds
    // none opens nothing.
    if (act_id == getActId()) return showDialog();
    if (MiniGameController* game = find(act_id)) game->openMainDialog({{"style", 3}});
}
