/*
 * Controls the yarn puzzle: it describes the game, installs its dialogs, sends the moves and turns
 * their replies into events. Putting, deleting and cutting share receiveGameData, while a reset
 * has its own handler. Entry leads through the choice of a multiplier and of a level before the
 * board, and a stored level number tells whether the second step is done. The pieces that the
 * player has seen are stored on the device and compared with the state's catalogue to find new
 * ones.
 */
#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeController.h"

#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeChooseLevelDialog.h"
#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeCollectionDialog.h"
#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeConfig.h"
#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeMainGame.h"
#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeSetCompleteDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"
#include "src/UI/RedPointTools.h"

namespace {

const Feature<WoolSwipeController> woolSwipeFeature;
const CardStampChallengeConfig::Game woolSwipeStamps(Games::kWoolSwipe.id, {"wool_swipe_put_yarn_spool"});

// Keys in the device store: the number of the level last begun, a table whose `catalog` field
// holds the seen pieces by set, and the booster state last announced.
constexpr const char *kLevelChosenKey = "c_activity_5006302_level_chosen",
                     *kSeenCatalogKey = "pre_wool_swipe_data",
                     *kDoubleBoosterKey = "act_5006302_double_booster_state";

MiniGameDescriptor describeYarnPuzzle()
{
    auto game = MiniGameDescriptor::seasonal(Games::kWoolSwipe, "wool_swipe", "WOOL_SWIPE");
    game.ACT_OVER_TIME_KEY = "WOOL_SWIPE_ACT_OVER_TIME_5006302";
    game.storing = MiniGameDescriptor::Storing::Deep;
    game.wholeIn = {};
    game.wholeFields = {"map", "platform", "total_color"};
    game.tokenIcon = "icon2.png";
    game.tips = {};
    game.popupNameEnum.insert({{"CHOOSE_LEVEL_DIALOG", "wool_swipe_choose_level"},
                               {"CHIPS_BUY_TOKEN_DIALOG", "wool_swipe_converse_token"},
                               {"TOKEN_SALE_DIALOG", "wool_swipe_sale"},
                               {"WELL_DONE_DIALOG", "wool_swipe_well_done"},
                               {"RESET_DIALOG", "wool_swipe_new_knit"},
                               {"REPLAY_DIALOG", "wool_swipe_final"},
                               {"COLLECT_LEVEL_DIALOG", "wool_swipe_level_prize"},
                               {"COLLECT_ROUND_DIALOG", "wool_swipe_grand_prize"},
                               {"CATALOG_DIALOG", "wool_swipe_collection"},
                               {"CATALOG_PAGE_DIALOG", "wool_swipe_collection_page"}});
    game.hasCatalog("KNITTED GIFTS", {"WINTER WEAR", "SOFT TOYS", "SPRING GARDEN"});
    game.musicOutlastsDialogs = false;
    game.spines = {{"token_light", {"cannon/yuwang"}}, {"new_tag", {"collection/new/spine", "new_idle", 99}}};
    return game;
}

} // namespace

WoolSwipeController::WoolSwipeController()
    : MiniGameController(describeYarnPuzzle()),
      put_(*this, "wool_swipe_put_yarn_spool", [this](const Value& reply) { receiveGameData(reply); }),
      delete_(*this, "wool_swipe_delete_yarn_spool", [this](const Value& reply) { receiveGameData(reply); }),
      cut_(*this, "wool_swipe_cut_row", [this](const Value& reply) { receiveGameData(reply); }),
      reset_(
          *this, "wool_swipe_reset", [this](const Value& reply) { onResetGame(reply); }, Refusal::noState)
{
    installScreens();
}

void WoolSwipeController::reset()
{
    MiniGameController::reset();
    updateWildBuff();
}

void WoolSwipeController::installScreens()
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<WoolSwipeMainGame>(*this, data); },
        {{"icon2.png", "Tap a spool. It winds three of the lowest stitches of its color."},
         {"chest.png", "Full spools pay coins and fill the chest. Several in one move pay more."},
         {"icon_wild.png", "Stuck? Take a spool off or cut a row. Unravel it all to win the level."}});
    addDialog("CHOOSE_LEVEL_DIALOG", [this](const Value& data) {
        return std::make_shared<WoolSwipeChooseLevelDialog>(*this, data);
    });
    addDialog("CATALOG_DIALOG",
              [this](const Value& data) { return std::make_shared<WoolSwipeCollectionDialog>(*this, data); });
    addDialog("COLLECT_SET_DIALOG", [this](const Value& data) {
        return std::make_shared<WoolSwipeSetCompleteDialog>(*this, data);
    });
    // The notice is captured by value, because the factory runs long after this local helper is
    // gone. Each opening builds a new dialog from that copy.
    auto addNotice = [this](const char* key, GameNoticeDialog::Notice notice) {
        addDialog(key,
                  [this, notice](const Value&) { return std::make_shared<GameNoticeDialog>(*this, notice); });
    };
    addNotice("WELL_DONE_DIALOG",
              {"WELL DONE!",
               getPicturePath("hero.png"),
               "Now for the prizes! Spools cost tokens from here on. The scissors are a present.",
               {"PLAY", "play"}});
    addNotice("COLLECT_CATALOG_DIALOG", {"ALL COLLECTED!",
                                         getPicturePath("chest.png"),
                                         "You have found every gift! The book starts again, with new prizes.",
                                         {"PLAY", "play"}});
    addNotice("RESET_DIALOG", {"NEW KNIT?",
                               getPicturePath("icon2.png"),
                               "This level starts again. The tokens that you have spent on it are lost.",
                               {"KEEP", "later"},
                               {"RESTART", "reset"}});
}

// --- Entering ---

void WoolSwipeController::openMainDialog(const Value& data, Once<Value> callback)
{
    // With a multiplier in place, a level that was already begun goes straight to the board, and
    // any other one first shows its prizes.
    if (!isNeedChooseMul())
        return openDialogByKey(checkLevelChosen() ? "MAIN_DIALOG" : "CHOOSE_LEVEL_DIALOG", data,
                               std::move(callback));
    // The caller's table is copied, so that the added `from` does not show up in it.
    Value options = data.isTable() ? data.deepCopy() : Value::table();
    options.set("from", "choose_mode");
    openDialogByKey(kChoosePopup, {{"act_type", ACTIVITY_TYPE}, {"act_data", data}},
                    [this, options, callback](const Value&) {
                        // Leaving the popup without a choice still answers the callback, or
                        // whoever opened the game would go on waiting.
                        if (isNeedChooseMul() || !canPlay()) return callback({}); // left without choosing
                        openDialogByKey("CHOOSE_LEVEL_DIALOG", options, callback);
                    });
}

void WoolSwipeController::setLevelChosen(std::optional<int> level) const
{
    // Without an argument, the current level is the one marked.
    libMM::setIntegerForKey(kLevelChosenKey, level.value_or(getCurLevel()));
}

bool WoolSwipeController::checkLevelChosen() const
{
    constexpr int kLevelWithoutChoice = 8;
    // Level 8 marks itself as begun, so its prizes are not shown first. On other levels a stored 6
    // no longer matches once the player reaches 7, and the dialog is due again. Note that this
    // check can write to the store.
    if (getCurLevel() == kLevelWithoutChoice) setLevelChosen();
    return libMM::getIntegerForKey(kLevelChosenKey) == getCurLevel();
}

// --- Moves ---

void WoolSwipeController::sendPutSpool(const Value& map, const Value& platform, int yarn,
                                       Once<Prize> answered)
{
    // The map and platform are those the caller passes in, not read from the state here.
    put_.send({{"map", map}, {"platform", platform}, {"yarn", yarn}}, std::move(answered));
}

void WoolSwipeController::sendDeleteSpool(int index, Once<Prize> answered)
{
    delete_.send({{"index", index}}, std::move(answered));
}

void WoolSwipeController::sendCutBottomRow(Once<Prize> answered)
{
    cut_.send({}, std::move(answered));
}

void WoolSwipeController::sendResetGame(Once<Prize> answered)
{
    reset_.send({}, std::move(answered));
}

void WoolSwipeController::receiveGameData(const Value& reply)
{
    // The list holds the rewards of this reply alone. It is rebuilt before anything is announced,
    // so listeners do not find the sets of an earlier move.
    reward_list = Value::table();
    for (const auto& [id, reward] : reply["catalog_set_reward"].fields())
        reward_list.add({{"id", id}, {"win", reward["win"]}});
    // The prize for the whole catalogue goes behind the sets, and only if this reply also
    // completed at least one of them. Its id is the word "all" instead of a set's id.
    if (Value all = reply["catalog_all_reward"]; all && !reward_list.empty())
        reward_list.add({{"id", "all"}, {"win", all["win"]}});
    // Brought up to date before the events, whose listeners may ask for it.
    updateWildBuff();
    tellReply(reply);
    EventCenter::pushEvent(eventName("UPDATE_TOKEN"));
    // Pushed last, after the general reply and the token update, and only when the move won the
    // level.
    if (Value prize = reply["pass_level_reward"])
        EventCenter::pushEvent(eventName("ON_LEVEL_COMPLETE"),
                               {{"pass_level_reward", prize}, {"grand_reward", reply["grand_reward"]}});
}

void WoolSwipeController::onResetGame(const Value& reply) const
{
    // Boards hear of a reset only if tellReply accepts the reply; otherwise the present knit
    // stays.
    if (tellReply(reply)) EventCenter::pushEvent(eventName("RESET_GAME"), reply);
}

// --- State ---

std::optional<Color> WoolSwipeController::getColorById(int64_t color_id)
{
    // Ids count from 1 and the array from 0. Of the twelve colors, id 12 reads index 11, while 0
    // and 13 give no color.
    if (color_id < 1 || color_id > std::ssize(WoolSwipeConfig::colorConfig)) return {};
    return WoolSwipeConfig::colorConfig[color_id - 1];
}

int WoolSwipeController::getCurLevel() const
{
    // The bounds are applied before the cast, since a double beyond the range of int has no
    // defined result. Levels below 1 become 1.
    return static_cast<int>(std::clamp(state()["level"].number(1), 1.0, 1e9));
}

int WoolSwipeController::getRedPointCnt() const
{
    // Tokens may equal the chosen multiplier, but the wild buff has to exceed it: at a multiplier
    // of 2, two tokens are enough and a buff of 2 is not. An unfinished guide shows the mark even
    // when no move can be paid.
    bool canMove = getToken() >= getChoseMulti() || getWildBuff() > getChoseMulti();
    return canMove || getGuideStep(1) < kGuideGameDone ? RedPointTools::kExclamation : 0;
}

void WoolSwipeController::updateDoubleBoosterState(int boosterState) const
{
    // An unchanged state ends here, so listeners hear only of real changes.
    if (libMM::getIntegerForKey(kDoubleBoosterKey) == boosterState) return;
    libMM::setIntegerForKey(kDoubleBoosterKey, boosterState);
    EventCenter::pushEvent(eventName("ENABLE_DOUBLE_BOOSTER"), boosterState);
}

void WoolSwipeController::setGuideStepWithDelay(int g_num, int step) const
{
    // The step is set locally at once, so that readers see it before the request goes out 0.1
    // later. Guide 1 is kept under the key ending in "s1".
    DataCenter::set("user.activity_guide.ws.s" + std::to_string(g_num), step);
    TimerCallFunc::addCallFunc([this, g_num, step] { requestRecordUserGuide(step, g_num); }, 0.1);
}

// --- Catalogue ---

Value WoolSwipeController::getSeenCatalog() const
{
    // On the first call without the marker, the stored pieces are emptied. The marker is set along
    // with this, so later calls keep what has been seen since.
    if (isUnmarked("_catalog")) {
        setMarker("_catalog");
        libMM::setTableForKey(kSeenCatalogKey, Value::table());
    }
    Value seen = libMM::getTableForKey(kSeenCatalogKey)["catalog"];
    return seen.isTable() ? seen : Value::table();
}

bool WoolSwipeController::isUnSeePiece(int set, int piece) const
{
    // New means owned but with no seen count. A further copy of a piece already seen is not new,
    // unlike a rise in count in the love notes album.
    return getCatalogSets()[set][piece].number() > 0 && getSeenCatalog()[set][piece].number() == 0;
}

void WoolSwipeController::markSeeCandy(int set) const
{
    Value seen = getSeenCatalog();
    // For set 3 in an empty store this adds three empty tables, and the third is then replaced.
    // Sets 1 and 2 stay unseen.
    while (static_cast<int>(seen.length()) < set)
        seen.add(Value::table()); // the store keeps no list with gaps
    // The whole set is taken over as it stands, so each piece owned in it loses its mark at once.
    seen.set(set, getCatalogSets()[set]);
    libMM::setTableForKey(kSeenCatalogKey, {{"catalog", seen}});
    // Comes after the store is written, because listeners that ask isUnSeePiece read from there.
    EventCenter::pushEvent(eventName("UPDATE_CATA_RED_POINT"));
}
