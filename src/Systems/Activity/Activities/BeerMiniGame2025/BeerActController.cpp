/*
 * Connects the bingo game to the shared mini-game framework, to the server and to its dialogs.
 * describeBingo supplies the framework with keys, popup names, spines and the test for unfinished
 * business, and the constructor registers the dialogs. The game's own requests leave through Claim
 * members, whose replies meet in onGameReply and go on to the screens as events. Screens can read
 * the progress from getActData(), which runs ahead of the stored state while a draw waits for its
 * wilds.
 */
#include "src/Systems/Activity/Activities/BeerMiniGame2025/BeerActController.h"

#include "engine/core/Text.h"
#include "rules/BeerMiniGame2025/BingoCard.h"
#include "rules/Games.h"
#include "rules/MiniGame/GameLevels.h"
#include "src/Common/Feature.h"
#include "src/Config/Config.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/BeerMiniGame2025/BeerActConfig.h"
#include "src/Systems/Activity/Activities/BeerMiniGame2025/BeerMainDialog.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameWheelDialog.h"

namespace {

const Feature<BeerActController> beerFeature;
// The string is the name of the request that spin_ sends, so the two have to change together.
const CardStampChallengeConfig::Game beerStamps(Games::kBeerMiniGame2025.id, {"beer_bingo_bash_spin"});

MiniGameDescriptor describeBingo()
{
    const std::string popups = "Beer_Mini_Game_2025";
    auto game = MiniGameDescriptor::framework(Games::kBeerMiniGame2025, "beer_mini_game_2025",
                                              "BEER_MINI_GAME_2025", popups);
    game.ACT_OVER_TIME_KEY = "BEER_ACT_OVER_TIME_5004802";
    game.UNLOCK_LEVEL = game.LEVEL_MINIMUM = 20;
    game.keptFields = {"target_list", "wild_product_list", "bbb_token_booster_list", "line_reward"};
    game.missing.cost = 0;
    game.readsAbType = true;
    game.abType = 0;
    game.guideForm = MiniGameDescriptor::GuideForm::Bits;
    game.guideMaxStep = 8;
    game.linkedGuideSteps = {{6, 5}};
    game.popupNameEnum.insert({{"TOKEN_SALE_DIALOG", popups + "_TokenSaleDialog"},
                               {"CHIPS_BUY_TOKEN_DIALOG", popups + "_ConverseTokenDialog"},
                               {"COLLECT_LEVEL_DIALOG", popups + "_ChallengeCollectDialog"},
                               {"COLLECT_ROUND_DIALOG", popups + "_ChallengeFinalDialog"},
                               {"WHEEL_DIALOG", popups + "_WheelDialog"},
                               {"REPLAY_DIALOG", popups + "_ReplayDialog"}});
    game.RULE_DIALOG_START_INDEX = 4;
    game.yieldsToChooser = true;
    // The keys are the names that createSpine is called with, for example in BeerCard, so a key
    // renamed here has to be renamed there too.
    game.spines = {{"token_light", {"chest/bingo_token"}},
                   {"boardWildFrame", {"mainDialog/kuang", "idle", 2}},
                   {"boardWildArrow", {"mainDialog/baxin", "idle", 3}},
                   {"symbolWild", {"mainDialog/wild", "idle"}},
                   {"boardNumberAnti", {"mainDialog/main_bingo", "idle", 1}},
                   {"gainLine", {"mainDialog/main_bingo", "receive", 5, false}},
                   {"bingoPopup", {"mainDialog/popoup_bingo", "idle", 0}},
                   {"fullHousePopup", {"mainDialog/popup_fullhouse", "idle", 0}},
                   {"challengeUnitUnlock", {"challengeMain/main_select", "idle", 1}},
                   {"wheelEffect", {"wheelDialog/bingo_wheel_fx"}}};
    // One reason is enough: a level whose prize is due, a waiting wheel spin or an unused gold
    // token. The test reads the state it is handed, not the controller's own.
    game.hasMore = [](const Value& state) {
        return GameLevels::isDue(state, BingoCard{state}.reachedLevels()) ||
               state["wheel_spin"].number() > 0 || state["act_wild"].number() > 0;
    };
    return game;
}

} // namespace

BeerActController::BeerActController() : MiniGameController(describeBingo())
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<BeerMainDialog>(*this, data); },
        {{"card.png", format("A card has %d spins to mark it. Five in any line are a bingo and pay coins.",
                             BingoCard::kSpins)},
         {"wild.png", "A wild marks any number of its column, a gold one any on the card."},
         {"wheel.png", "Bingos win the challenge's prizes, and every third spins the wheel."}});
    addDialog("WHEEL_DIALOG", [this](const Value&) { return makeWheelDialog(); });
    addDialog("TOKEN_SALE_DIALOG", [this](const Value& data) { return makeTokenSaleDialog(data); });
}

Value BeerActController::getActData() const
{
    // The base version is named outright, since a plain call would return here without end. The
    // changes below go into the copy; state() keeps the draw unmarked, and BeerCard's spin
    // animations rely on that.
    BingoCard view{MiniGameController::getActData()};
    if (view.state["spin_res"].empty()) return view.state;
    // A place that is no longer open was hit by the waiting draw or marked before, so marking it
    // again does no harm. `cell` is a handle on the table inside view.state, which is why setting
    // its second entry, the cell's state, changes the copy that is returned.
    for (int place = 1; place <= BingoCard::kPlaces; ++place)
        if (Value cell = view.cell(place); cell.isTable() && !view.isOpen(place))
            cell.set(2, BingoCard::kMarked);
    // Both counts are read before either is written, because the second condition needs the stored
    // `spin`. One short of kSpins, a waiting wild raises `spin` to kSpins and leaves `extra_spin`
    // alone; at kSpins, `spin` stays and an `extra_spin` of 0 becomes 1. A negative `extra_spin`
    // is left as it is. Reading `spin` again after the first set would count the last regular spin
    // twice.
    double spin = view.state["spin"].number(), extra = view.state["extra_spin"].number();
    view.state.set("spin", spin + (view.hasWild() && spin < BingoCard::kSpins));
    view.state.set("extra_spin", extra + (view.hasWild() && spin == BingoCard::kSpins && extra >= 0));
    return view.state;
}

// --- Requests and replies ---

void BeerActController::requestSpin(int spinType, Once<Prize> answered, const Value& cheatList)
{
    // Outside debug mode the "cheat" entry is still sent, but null, whatever the caller passed.
    spin_.send({{"type", spinType}, {"cheat", Config::appDebugMode ? cheatList : Value()}},
               std::move(answered));
}

void BeerActController::requestUseWild(int colId, int boardPos, Once<Prize> answered)
{
    wild_.send({{"index", colId}, {"pos", boardPos}}, std::move(answered));
}

void BeerActController::requestCollectChallenge(int collectType, int collectIndex, Once<Prize> answered)
{
    // Kept in a member because onReceiveCollectPass has to tell listeners which level was asked
    // for. It is set before the request leaves; for other collect types it is null in both the
    // request and the event.
    collectIndex_ = collectType == GameLevels::kCollectOne ? Value(collectIndex) : Value();
    collect_.send({{"type", collectType}, {"index", collectIndex_}}, std::move(answered));
}

Value BeerActController::getGoldOffer() const
{
    Value offer = state()["wild_product_list"][1];
    return offer.has("act_wild") && offer.has("chips") ? offer : Value();
}

void BeerActController::requestGoldTokens(const Once<Value>& bought)
{
    // The balance is passed as a function, so it can be read again once the reply has changed the
    // state, instead of being fixed at the time of the request.
    requestConsumeChips(
        {{"type", "beer_gold_token"}, {"index", 1}}, [this] { return state()["act_wild"]; }, bought);
}

void BeerActController::onGameReply(const Value& reply, const char* event, const Value& extra) const
{
    // No event is pushed for a reply that tellReply turns down.
    if (!tellReply(reply)) return;
    // The event gets a deep copy because this game's entry in `activity_data` is emptied next, and
    // the caller's reply must stay whole. Listeners find the new state in the controller. The
    // extras are set last, so they replace a reply field of the same name.
    Value told = reply.deepCopy();
    told["activity_data"].set(std::to_string(getActId()), {});
    for (const auto& [name, value] : extra.fields()) told.set(name, value);
    EventCenter::pushEvent(eventName(event), told);
}

void BeerActController::onReceiveSpinData(const Value& reply) const
{
    // The draw sits inside the part of the reply that onGameReply empties, so it is lifted out
    // beforehand and travels as a field of its own.
    onGameReply(reply, "ON_SPIN",
                {{"spin_res", reply["activity_data"][std::to_string(getActId())]["spin_res"]}});
}

void BeerActController::onReceiveCollectPass(const Value& reply) const
{
    onGameReply(reply, "ON_COLLECT_CHALLENGE", {{"sendChallengeIndex", collectIndex_}});
}

// --- Dialogs ---

std::shared_ptr<CreatorNode> BeerActController::makeWheelDialog()
{
    GameWheelDialog::Wheel wheel{.sectors = {},
                                 .requestSpin = [this](Once<Prize> answered) { requestWheelSpin(answered); },
                                 .wonSector = [](const Value& reply) { return reply["wheel_res"].integer(); },
                                 .motion = BeerActConfig::WheelConfig()};
    // Sectors count from 1 in the state, while the vector fills from 0, so order matters here. A
    // sector with an `act_wild` of 3 shows the gold token's picture and "+3"; others are drawn
    // from their reward.
    for (int sector = 1; sector <= BingoCard::kWheelSectors; ++sector) {
        Value prize = state()["wheel_list"][sector];
        wheel.sectors.push_back(prize.has("act_wild") ? PrizeWheel::Sector{getPicturePath("gold_token.png"),
                                                                           "+" + prize["act_wild"].toText()}
                                                      : PrizeWheel::sectorOf(prize));
    }
    return std::make_shared<GameWheelDialog>(*this, std::move(wheel));
}

/// With an `offer` of gold tokens, its result is "buy" or "later".
std::shared_ptr<CreatorNode> BeerActController::makeTokenSaleDialog(const Value& data)
{
    Value offer = data["offer"];
    // Without an offer this is the plain notice that the tokens have run out. An offer needs both
    // numbers for the text, which getGoldOffer ensures by returning null if either is absent: 3
    // and 50000 read "Get 3 for 50000 chips?".
    if (!offer) return GameNoticeDialog::outOfTokens(*this, data);
    std::string text = format("A gold token adds a gold wild to a spin. Get %.0f for %.0f chips?",
                              offer["act_wild"].number(), offer["chips"].number());
    return std::make_shared<GameNoticeDialog>(
        *this, GameNoticeDialog::Notice{
                   "GOLD TOKENS", getPicturePath("gold_token.png"), text, {"USE CHIPS", "buy"}});
}
