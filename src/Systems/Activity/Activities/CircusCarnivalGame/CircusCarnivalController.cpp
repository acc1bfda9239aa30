/*
 * Runs a dice game's client side: it describes the game, registers its dialogs and sends the
 * rolls. A roll leaves through requestSpinCube, and its reply comes back by way of the claim
 * spin_. The wheel and card dialogs draw nothing by lot themselves; they display a result passed
 * to them as data. Pictures and sentences are looked up by kind in CircusCarnivalConfig, while the
 * amounts come from the tables of CircusRoad, so the two have to know the same kinds.
 */
#include "src/Systems/Activity/Activities/CircusCarnivalGame/CircusCarnivalController.h"

#include "engine/core/Text.h"
#include "rules/Games.h"
#include "src/Common/Counted.h"
#include "src/Common/Feature.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/CircusCarnivalGame/CircusCarnivalConfig.h"
#include "src/Systems/Activity/Activities/CircusCarnivalGame/CircusCarnivalMainDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameWheelDialog.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"

namespace {

const Feature<CircusCarnivalController> circusCarnivalFeature;
const CardStampChallengeConfig::Game circusCarnivalStamps(Games::kCircusCarnivalGame.id,
                                                          {"circus_journey_spin"});

FeatureBoardDescriptor describeDiceRoad()
{
    FeatureBoardDescriptor game(Games::kCircusCarnivalGame, "circus_carnival_game", "CIRCUS_CARNIVAL_GAME",
                                "Circus_Carnival_Game");
    game.remindThreshold = 15;
    game.boostText = "Slot spins cost 10% more and earn twice the dice!";
    game.switchCacheTag = "circus_carnival_game_switch_state";
    game.ACT_OVER_TIME_KEY = "SUMMER_ACT_OVER_TIME_5004902";
    game.popupNameEnum.insert({{"COLLECTION_DIALOG", "Circus_Carnival_Game_CollectionDialog"},
                               {"WHEEL_DIALOG", "Circus_Carnival_Game_WheelDialog"},
                               {"SHOW_CHANCE_CARD_DIALOG", "Circus_Carnival_Game_ShowChanceCardDialog"},
                               {"COLLECT_LEVEL_DIALOG", "Circus_Carnival_Game_CollectionRewardDialog"},
                               {"REPLAY_DIALOG", "Circus_Carnival_Game_ReplayDialog"},
                               {"TOKEN_SALE_DIALOG", "Circus_Carnival_Game_TokenSaleDialog"},
                               {"CHIPS_BUY_TOKEN_DIALOG", "Circus_Carnival_Game_ChipsBuyTokenDialog"}});
    return game;
}

} // namespace

CircusCarnivalController::CircusCarnivalController() : FeatureBoardController(describeDiceRoad())
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<CircusCarnivalMainDialog>(*this, data); },
        {{"challenge_token.png", "Roll the die: I walk to the next cell of its color."},
         {"games.png",
          "On the way I collect free games, rows and hammers. Each hammer makes one more symbol wild."},
         {"tent.png", "The road's end wins the level, and the show begins: play your free games!"}});
    // The sentence is put together each time the dialog is built, so it tells the games, rows and
    // hammers held at that moment.
    addDialog("COLLECTION_DIALOG", [this](const Value&) {
        return std::make_shared<GameNoticeDialog>(
            *this, GameNoticeDialog::Notice{"YOUR SHOW",
                                            getPicturePath("tent.png"),
                                            format("%s free games on %s rows. Wilds from hammers: %s.",
                                                   getFeatureGames().toText().c_str(),
                                                   getFeatureRows().toText().c_str(),
                                                   state()["hammer"].toText("0").c_str()),
                                            {"OK", "ok"}});
    });
    addDrawDialogs();
}

/// Both show what the roll has already brought: the wheel's `prize` and slot, and the card's place.
void CircusCarnivalController::addDrawDialogs()
{
    addDialog("WHEEL_DIALOG", [this](const Value& data) {
        // The prize is unwrapped once, when the dialog is built, and kept in the closure. The
        // wheel's request is therefore answered on the spot, without asking the server again, and
        // the sector it stops at comes from the same data.
        GameWheelDialog::Wheel wheel{
            .requestSpin = [prize = PrizeParcel::unwrap(data["prize"])](
                               const Once<Prize>& answered) { answered(prize); },
            .wonSector = [slot = data["slot"].integer(1)](const Value&) { return slot; }};
        // Sectors are added in the order of kWheel, which the slot in the data relies on:
        // reordering one side alone would stop the wheel at a sector that does not match the
        // prize. Each kind needs an entry in kFinds, as the result of findOf is used without a
        // null check.
        for (const CircusRoad::Find& find : CircusRoad::kWheel)
            wheel.sectors.push_back(
                {getPicturePath(std::string(CircusCarnivalConfig::findOf(find.kind)->picture)),
                 format(find.kind == std::string_view("win") ? "X%d" : "+%d", find.amount)});
        return std::make_shared<GameWheelDialog>(*this, std::move(wheel));
    });
    addDialog("SHOW_CHANCE_CARD_DIALOG", [this](const Value& data) {
        // Places count from 1, so place 4 reads kCards[3]. A value that is no valid place falls
        // back to the first card, which keeps the index within the table.
        int place = data["card"].place(std::size(CircusRoad::kCards)).value_or(1);
        const CircusRoad::Find& card = CircusRoad::kCards[place - 1];
        // A new kind of card needs an entry in kFinds, for this pointer is followed unchecked, and
        // a sentence there too, or the dialog would have no text.
        const auto& find = *CircusCarnivalConfig::findOf(card.kind);
        return std::make_shared<GameNoticeDialog>(
            *this, GameNoticeDialog::Notice{"LUCKY CARD!",
                                            getPicturePath(std::string(find.picture)),
                                            counted(find.sentence, card.amount),
                                            {"TAKE IT", "take"}});
    });
}

void CircusCarnivalController::requestSpinCube(Once<Prize> answered)
{
    Value fields = Value::table();
    // Reading the cheat also resets it, so it holds for a single roll: after setCJCheat(4) the
    // next request carries 4 and the one after it has no such field. Only builds with VEXA_QA have
    // that setter; elsewhere the value stays 0 and the field is left out.
    if (int value = std::exchange(cheat_, 0)) fields.set("cheat", value);
    spin_.send(fields, std::move(answered));
}
