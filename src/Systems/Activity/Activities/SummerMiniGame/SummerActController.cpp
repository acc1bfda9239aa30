/*
 * Sets up the beach dice game and carries its requests. The constructor registers the board, the
 * album, the wheel and the chance card, which are then opened by their keys. Rolls, wheel spins
 * and album claims each go out through their own Claim, and the replies meet in storeAndPush(),
 * which passes them to tellReply() before it pushes an event. The red mark and the picture of the
 * free games are read from the stored state each time they are asked for.
 */
#include "src/Systems/Activity/Activities/SummerMiniGame/SummerActController.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "rules/Games.h"
#include "src/Common/Counted.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/SummerMiniGame/SummerActConfig.h"
#include "src/Systems/Activity/Activities/SummerMiniGame/SummerCollectionDialog.h"
#include "src/Systems/Activity/Activities/SummerMiniGame/SummerMainDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameWheelDialog.h"
#include "src/Systems/CommonRewards/Balance.h"

namespace {

const Feature<SummerActController> summerActFeature;
// Names the same command that roll_ sends, so the two strings must stay equal.
const CardStampChallengeConfig::Game summerStamps(Games::kSummerMiniGame.id, {"riches_roller_roll"});

FeatureBoardDescriptor describeBeachDice()
{
    FeatureBoardDescriptor game(Games::kSummerMiniGame, "summer_mini_game", "SUMMER_MINI_GAME",
                                "Summer_Mini_Game");
    game.remindThreshold = 0;
    game.boostText = "Slot spins cost 10% more and earn twice the dice!";
    game.switchCacheTag = "summer_mini_game_switch_state";
    game.ACT_OVER_TIME_KEY = "SUMMER_ACT_OVER_TIME_5004202";
    game.MAIL_ITEM = "SummerMailItem";
    game.LEVEL_MINIMUM = 35;
    game.UNLOCK_LEVEL = 20;
    game.guideForm = MiniGameDescriptor::GuideForm::Bits;
    // SummerMainDialog::showGuide() numbers its hints 1 to 4; a further hint there needs a higher
    // maximum here.
    game.guideMaxStep = 4;
    game.linkedGuideSteps = {{4, 2}, {4, 3}};
    game.popupNameEnum.insert({{"COLLECTION_DIALOG", "Summer_Mini_Game_CollectionDialog"},
                               {"COLLECT_LEVEL_DIALOG", "Summer_Mini_Game_CollectionRewardDialog"},
                               {"SHOW_CHANCE_CARD_DIALOG", "Summer_Mini_Game_ShowChanceCardDialog"},
                               {"WHEEL_DIALOG", "Summer_Mini_Game_WheelDialog"}});
    return game;
}

} // namespace

SummerActController::SummerActController() : FeatureBoardController(describeBeachDice())
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<SummerMainDialog>(*this, data); },
        {{"challenge_token.png", "Roll the die, and I walk around the beach."},
         {"surfboard.png", "On the way I collect free games, rows and wilds for the party."},
         {"palm.png", "The palm ends the lap. You win the level, and the party: your free games!"}});
    addDialog("COLLECTION_DIALOG",
              [this](const Value& data) { return std::make_shared<SummerCollectionDialog>(*this, data); });
    addDrawDialogs();
    // A lost connection may have left a card. Its time is long enough to begin in the lobby.
    onEvent(EVENTNAMES::LOBBY::ON_SCENE_ENTER, [this](const Value&) { requestStartBooster(); });
}

void SummerActController::addDrawDialogs()
{
    addDialog("WHEEL_DIALOG", [this](const Value&) {
        GameWheelDialog::Wheel wheel{
            .requestSpin = [this](const Once<Prize>& answered) { requestWheelSpin(answered); },
            .wonSector = [](const Value& reply) { return reply["wheel_res"].integer(1); },
            .motion = SummerActConfig::WheelConfig(),
            .title = "DICE WHEEL"};
        // Sectors follow the order of kWheelDice, while WheelConfig() has a fixed itemCount of 8,
        // so a change to the length of that list must be matched there.
        for (int dice : SummerRing::kWheelDice) wheel.sectors.push_back({getIconPath(), format("+%d", dice)});
        return std::make_shared<GameWheelDialog>(*this, std::move(wheel));
    });
    addDialog("SHOW_CHANCE_CARD_DIALOG", [this](const Value& data) {
        // Card numbers count from 1, so card 3 is kChances[2]. If place() gives no number, the
        // first card is shown.
        int number = data["card"].place(std::size(SummerRing::kChances)).value_or(1);
        const SummerRing::Chance& card = SummerRing::kChances[number - 1];
        // findOf() returns null for an unlisted kind and the result is dereferenced at once, so
        // each kind in kChances needs an entry in kFinds, with a sentence for the card to show.
        const auto& find = *SummerActConfig::findOf(card.kind);
        return std::make_shared<GameNoticeDialog>(
            *this, GameNoticeDialog::Notice{"A MESSAGE!",
                                            getPicturePath(std::string(find.picture)),
                                            counted(find.sentence, card.amount),
                                            {"TAKE IT", "take"}});
    });
}

int SummerActController::getRedPointCnt() const
{
    // A nonzero mark of the base class is returned as it is and the boxes are not added to it: 5
    // with two due boxes stays 5, while 0 with two due boxes gives 2.
    if (int mark = FeatureBoardController::getRedPointCnt(); mark != 0) return mark;
    SummerRing::Collection photos = getCollectionCnt();
    return static_cast<int>(
        std::ranges::count_if(SummerRing::kBoxes, [&](int box) { return photos.isDue(box); }));
}

std::shared_ptr<Node> SummerActController::createSummerFreeBoard() const
{
    // Callers have to expect null while the game cannot be played.
    if (!canPlay()) return nullptr;
    auto board = std::make_shared<Node>();
    float x = -120;
    for (const auto& [picture, field] : {std::pair("surfboard.png", "board"), {"wild.png", "wild"}}) {
        BoardKit::fitInto(board->add(std::make_shared<Sprite>(getPicturePath(picture))), 150)
            .setPosition(x, 36);
        BoardKit::addText(*board, state()[field].toText("0"), 64, 140).setPosition(x, -80);
        // Flips -120 to 120, so the second picture and its number mirror the first; a third pair
        // would land on the first again.
        x = -x;
    }
    return board;
}

// --- Requests ---

void SummerActController::requestRollOneDice(Once<Prize> answered, int selectedStep)
{
    Value fields = Value::table();
    // Without a chosen step the field is left out altogether, which makes it an ordinary roll.
    if (selectedStep > 0) fields.set("step", selectedStep);
    roll_.send(fields, std::move(answered));
}

void SummerActController::storeAndPush(const Value& reply, std::string_view event, const Value& told) const
{
    // tellReply() comes first, so the check of the dice below sees the state after this reply, and
    // a reply that it does not accept is never announced by an event.
    bool isStored = tellReply(reply);
    if (!state()["dice"].isNumber()) Balance::getInstance().refresh(); // a damaged state is fetched anew
    if (isStored) EventCenter::pushEvent(eventName(event), told);
}

void SummerActController::onRoll(const Value& reply) const
{
    // The reply itself must stay whole, because storeAndPush() still hands it to tellReply(). Only
    // the deep copy for the event's listeners has its activity_data blanked.
    Value outcome = reply.deepCopy();
    outcome.set("activity_data", {});
    storeAndPush(reply, "ON_ROLL_ONE_DICE", outcome);
}

void SummerActController::onWheelSpin(const Value& reply) const
{
    // Listeners get the sector and the dice under new names; wheel_res is also what the wheel
    // dialog's wonSector reads.
    storeAndPush(reply, "ON_WHEEL_SPIN",
                 {{"wheel_result", reply["wheel_res"]}, {"wheel_prize", reply["delta_dice"]}});
}
