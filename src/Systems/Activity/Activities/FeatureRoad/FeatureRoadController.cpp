/*
 * Keeps the player's place on a road of numbered stops and claims what the stops hold, reading the
 * server's state afresh for nearly every question. Plain prizes are claimed through
 * requestCollectReward(). Free games take a longer path: requestCollectFeature() picks the board,
 * claims its stop and enters the theme once the claim is granted. A higher bet that was bought is
 * noted in boughtBoard_ by checkBuyHighBet() and used up by the next requestCollectFeature().
 * Stops and boards both count from 1, and board 0 means none.
 */
#include "src/Systems/Activity/Activities/FeatureRoad/FeatureRoadController.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/Common/Counted.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/FONTS.h"
#include "src/Controllers/Download/ThemeDownloads.h"
#include "src/Event/EventCenter.h"
#include "src/Model/libMM.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/Activity/Activities/FeatureRoad/FeatureRoadBoard.h"
#include "src/Systems/Activity/Activities/FeatureRoad/FeatureRoadRequests.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/UI/LoadingMark.h"

namespace {

/// What a spin has brought the events.
Value newsOf(const Value& spinReply)
{
    // The updated block wins when it is a table; otherwise the plain activity_data of the same
    // reply is taken.
    Value updated = spinReply["activity_data_updated"];
    return updated.isTable() ? updated : spinReply["activity_data"];
}

} // namespace

FeatureBoardDescriptor FeatureRoadController::describe(const GameFacts& facts, std::string activityName,
                                                       std::string events, const std::string& popups)
{
    FeatureBoardDescriptor game(facts, std::move(activityName), std::move(events), popups);
    game.popupNameEnum = {{"RULE_DIALOG", popups + "_RuleDialog"},
                          {"RESUME_FEATURE_DIALOG", popups + "_ResumeFeatureDialog"},
                          {"BUY_BET_DIALOG", popups + "_BuyHighDialog"},
                          {"COLLECT_LEVEL_DIALOG", popups + "_CollectAllDialog"}};
    game.styles = {OpenStyle::AtOnce, OpenStyle::Tail, OpenStyle::Front};
    game.defaultStyle = 2;
    game.storing = MiniGameDescriptor::Storing::Whole;
    game.markerPrefix = "c_activity_";
    game.spendsTokens = false;
    game.remindThreshold = 0;
    game.comesBackToInbox = true;
    game.tips = game.name; // showTokenTips() shows them
    return game;
}

FeatureRoadController::FeatureRoadController(FeatureBoardDescriptor descriptor, const Road& road,
                                             std::vector<BoardKit::Rule> rules)
    : FeatureBoardController(std::move(descriptor)), road_(road)
{
    auto makeBoard = [this](const Value& data) {
        // The theme comes while the player looks at the road.
        if (!checkActRewardThemeDownloadEnd()) ThemeDownloads::StartThemeDownload(features().REWARD_THEME_ID);
        return std::make_shared<FeatureRoadBoard>(*this, data);
    };
    BoardKit::install(*this, makeBoard, std::move(rules));
    // A reply that tellReply() turns down ends here, with neither the event nor the finish.
    // Otherwise RESET_ACT is pushed before reset_ finishes the request that requestResetAct()
    // sent.
    onGranted(road_.resetCommand, [this](const Value& reply) {
        if (!tellReply(reply)) return;
        EventCenter::pushEvent(eventName("RESET_ACT"), reply);
        reset_.finish();
    });
    // Spin replies can carry news of other events, so the token key has to be present; its amount
    // does not matter.
    on("batch_spin", [this](const Value& reply) {
        if (newsOf(reply).has(this->features().tokenKey())) EventCenter::pushEvent(eventName("SPIN_ONCE"));
    });
}

void FeatureRoadController::reset()
{
    // Without a record, bGetOneNewReward() starts its comparison anew. Clearing boughtBoard_ keeps
    // an old purchase from turning the next claim into one for a higher bet.
    FeatureBoardController::reset();
    levelRecord_.reset();
    boughtBoard_ = 0;
}

// --- The road ---

int FeatureRoadController::getCurLevel() const
{
    // When the state gives no valid place, the player stands at stop 1, so isReached(1) holds even
    // then.
    return state()["level"].place(FeatureRoads::kStops).value_or(1);
}

int FeatureRoadController::getTokenProgress() const
{
    // 30 tokens of a limit of 120 give 25. Without a limit the token number is itself taken as the
    // percentage, so 30 stays 30. The cast drops fractions: 1 of 3 gives 33.
    double way = state()["token"].number(), whole = state()["token_limit"].number();
    return static_cast<int>(std::clamp(whole > 0 ? way / whole * 100 : way, 0.0, 100.0));
}

int FeatureRoadController::getShowFbIndex() const
{
    // The first board not reached is taken as the next one, which relies on the map listing its
    // boards in the order of their stops. With all of three boards reached, the answer is 3.
    for (const FeatureRoads::Board& board : road_.map.boards)
        if (!isReached(board.stop)) return getRoadIndexToFBIndex(board.stop);
    return static_cast<int>(road_.map.boards.size());
}

int FeatureRoadController::getUnCollectRewardCnt() const
{
    // The walk ends at the first stop that is not reached or has no flag. At level 3 with the
    // flags 1, 0, 2 the count is 2, since any value but 1 is uncollected.
    int count = 0;
    for (int stop = 1; isReached(stop) && state()["collect_flag"].has(stop); ++stop)
        if (!isCollected(stop)) ++count;
    return count;
}

int FeatureRoadController::getDuePrizeCount() const
{
    // Takes the stops with free games out of the total: of three uncollected stops, one of them a
    // board, two prizes remain.
    int count = getUnCollectRewardCnt();
    for (const FeatureRoads::Board& board : road_.map.boards)
        if (isReached(board.stop) && !isCollected(board.stop)) --count;
    return count;
}

bool FeatureRoadController::bGetOneNewReward()
{
    // The first call with data only records the level and answers by arrival alone, so an
    // uncollected stop from before is still announced.
    bool hasArrived = state()["exp"] == 0 && !isCollected(getCurLevel());
    if (!levelRecord_) {
        if (!isEmptyData()) levelRecord_ = getCurLevel();
        return hasArrived;
    }
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    // Leaving before the exchange keeps the record as it was, so a stop reached during free games
    // can still be told afterwards.
    if (!theme || theme->isInFG()) return false;
    // Asking uses the news up: with record 3 and level 4 the answer can be true, and the next call
    // compares 4 with 4. The record moves on even when hasArrived is false.
    return std::exchange(*levelRecord_, getCurLevel()) < getCurLevel() && hasArrived;
}

/// A stop that is still ahead was seen on the road before this one.
int FeatureRoadController::getSeenStop() const
{
    auto seen = static_cast<int>(libMM::getIntegerForKey(getActivityName() + "_seen_stop"));
    return seen <= getCurLevel() ? std::max(seen, 1) : 1;
}

void FeatureRoadController::setSeenStop(int stop) const
{
    libMM::setIntegerForKey(getActivityName() + "_seen_stop", stop);
}

void FeatureRoadController::clearCustomCacheData()
{
    FeatureBoardController::clearCustomCacheData();
    setSeenStop(1);
}

// --- Free games ---

int FeatureRoadController::getFeatureState() const
{
    // This is narrower than getUnCollectRewardCnt(), which counts any value but 1: here only 0, 2
    // and 3 let a board be played.
    auto waitsAt = [flags = state()["collect_flag"]](int stop) {
        return flags[stop] == 0 || flags[stop] == 2 || flags[stop] == 3;
    };
    for (const FeatureRoads::Board& board : road_.map.boards)
        if (isReached(board.stop) && waitsAt(board.stop)) return getRoadIndexToFBIndex(board.stop);
    return 0;
}

FeatureRoadController::FreeGames FeatureRoadController::getFreeGames(int board) const
{
    // Board 0 must leave here, because the lookups below use board - 1 as an index. The prizes and
    // bets are keyed by stop, not by board, and 5 games and a bet of 200,000 stand in for missing
    // numbers.
    if (board == 0) return {};
    int stop = getFBIndexToRoadIndex(board);
    return {.count = state()["prize_list"][stop][FeatureRoads::kFreeGames]["count"].number(5),
            .bet = state()["ab_dict"][std::to_string(stop)].number(200'000),
            .rows = static_cast<double>(road_.map.boards[static_cast<size_t>(board - 1)].rows())};
}

std::shared_ptr<Node> FeatureRoadController::getFBRoadNode(int board, double higherBet) const
{
    if (board == 0) return nullptr;
    constexpr float kSide = 190;
    FreeGames games = getFreeGames(board);
    // A positive higherBet replaces only the bet in the label; the number of games remains the
    // board's own.
    std::string bet = FONTS::formatByCount4(higherBet > 0 ? higherBet : games.bet, 5, true);
    auto node = std::make_shared<Node>();
    BoardKit::fitInto(node->add(std::make_shared<Sprite>(getPicturePath("board.png"))), kSide);
    std::string text = games.count > 0 ? counted("{} FREE GAME(S)", games.count) : "FREE GAMES";
    BoardKit::addText(*node, text, 26, 150).setPosition(0, -52);
    BoardKit::addText(*node, "BET " + bet, 22, 140).setPosition(0, -80);
    return node;
}

/// An entry of an earlier version has the free games in another form, which every event's may have.
Value FeatureRoadController::getMailFeature() const
{
    Value mail = getMailData();
    // The mail is keyed by stop, and the first board in the map's order that has free games in it
    // is taken.
    for (const FeatureRoads::Board& board : road_.map.boards)
        if (Value games = mail[std::to_string(board.stop)][FeatureRoads::kFreeGames]) return games;
    return FeatureBoardController::getMailFeature();
}

// --- Spins ---

/// The bar's share, and a count for each stop that was reached.
MiniGameIcon::SpinGain FeatureRoadController::gainOf(const Value& spinReply) const
{
    Value news = newsOf(spinReply);
    // 12 new tokens with a limit of 60 give a progress of 20. A missing limit counts as 100, and
    // the lower bound of 1 prevents a division by zero.
    return {.progress = news[descriptor().tokenKey()].number() * 100 /
                        std::max(1.0, state()["token_limit"].number(100)),
            .token = news[FeatureRoads::stopsKey(descriptor())].number()};
}

bool FeatureRoadController::shouldAutoShowTokenTip() const
{
    // The end time identifies a run: markTokenTipFirstOpenShown() stores it, and a different one
    // makes the bubble due again.
    return libMM::isOtherRun(tokenTipKey(), state()["end_time"].number());
}

void FeatureRoadController::markTokenTipFirstOpenShown() const
{
    if (state()["end_time"].number() > 0)
        libMM::setIntegerForKey(tokenTipKey(), state()["end_time"].number());
}

std::string FeatureRoadController::tokenTipKey() const
{
    return format("c_activity_%d_token_tip_first_open_ts", getActId());
}

void FeatureRoadController::showTokenTips()
{
    const char* line = nullptr;
    // This call uses up the news of a new stop, so it must run once per showing. The news goes
    // before the explanation and also marks that as shown, so the explanation does not follow
    // later in the same run.
    if (bGetOneNewReward())
        line = getRoadIndexToFBIndex(getCurLevel()) > 0 ? "You have reached free games. Tap to play!"
                                                        : "You have reached a new prize. Tap to collect!";
    else if (shouldAutoShowTokenTip())
        line = "Each spin takes you along the road of prizes. Tap to see it!";
    if (!line) return;
    markTokenTipFirstOpenShown();
    ActivitySidebarController::getInstance().addTips(getActivityName(), {{"line", line}});
}

// --- Requests ---

void FeatureRoadController::requestCollectReward(CollectType type, int stop, Once<Prize> answered) const
{
    // The optional fields are left out rather than sent as 0: no index asks for all stops, and no
    // c_type means the bet as won.
    Value fields{{"act_id", getActId()}};
    if (stop > 0) fields.set("index", stop);
    if (type == HigherBet) fields.set("c_type", type);
    ActivitySidebarController::getInstance().removeTipWithKey(getActivityName());
    FeatureRoadRequests::getInstance().collect.send(fields,
                                                    {[this, answered](const Prize& prize) {
                                                         // A refused prize still reaches the caller, who has
                                                         // to check for it, but COLLECT_REWARD is not pushed.
                                                         if (!prize.isRefused())
                                                             EventCenter::pushEvent(
                                                                 eventName("COLLECT_REWARD"), prize.reply());
                                                         answered(prize);
                                                     },
                                                     [answered] { answered.drop(); }},
                                                    [this, stop] { markCollected(stop); });
}

/// Free games stay until they have been played.
void FeatureRoadController::markCollected(int stop) const
{
    // Stop 0 marks all plain prizes reached so far. At level 5 with free games at stop 3, that is
    // 1, 2, 4 and 5.
    for (int reached = 1; isReached(reached) && state()["collect_flag"].has(reached); ++reached)
        if ((stop == 0 || stop == reached) && getRoadIndexToFBIndex(reached) == 0)
            state()["collect_flag"].set(reached, 1);
}

void FeatureRoadController::requestCollectFeature(Once<> entered)
{
    // The purchase is taken out before the request goes off, so it counts for one attempt only,
    // even if that is refused. It goes before a board that waits by itself.
    int bought = std::exchange(boughtBoard_, 0), board = bought > 0 ? bought : getFeatureState();
    if (board == 0) return entered.drop();
    auto enter = [this, entered](const Prize& answer) {
        answer.isRefused() ? entered.drop() : tryEnterActTheme(entered);
    };
    requestCollectReward(bought > 0 ? HigherBet : AsWon, getFBIndexToRoadIndex(board),
                         LoadingMark::until<Prize>(enter, [entered] { entered.drop(); }));
}

bool FeatureRoadController::checkBuyHighBet(const Value& purchaseData, const Value& collectStoreData,
                                            const Once<>& next)
{
    // An item that belongs to none of the road's boards is declined before anything changes.
    int board = road_.map.boardOfItem(purchaseData["item_id"].integer());
    if (board == 0) return false;
    // Noted before the base class goes on, so that a request for the free games from there on
    // finds the bought board.
    boughtBoard_ = checkIsActActive() ? board : 0; // the inbox knows its bet
    return FeatureBoardController::checkBuyHighBet(purchaseData, collectStoreData, next);
}

void FeatureRoadController::requestResetAct(Once<> laid)
{
    // The callback is answered by reset_.finish() in the handler that the constructor sets up for
    // this command.
    reset_.send(road_.resetCommand, {{"act_id", getActId()}}, std::move(laid));
}
