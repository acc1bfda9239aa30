/*
 * Sets up the clover event and answers questions about its state. The descriptor gives the base
 * controller its keys and limits, and the constructor then registers the board, the dialogs for
 * what a spin finds, and the reminder. A spin's reply goes through onReceiveSpin, which stores it
 * and then pushes it as an event. The getters read through getActData, which serves the running
 * event and the inbox entry alike, so their callers need not tell the two apart.
 */
#include "src/Systems/Activity/Activities/LuckyCloverMiniGame/LuckyCloverActController.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "rules/Games.h"
#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/LuckyCloverMiniGame/LuckyCloverActConfig.h"
#include "src/Systems/Activity/Activities/LuckyCloverMiniGame/LuckyCloverCollectionDialog.h"
#include "src/Systems/Activity/Activities/LuckyCloverMiniGame/LuckyCloverMainDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameWheelDialog.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/RedPointTools.h"

namespace {

const Feature<LuckyCloverActController> luckyCloverFeature;
const CardStampChallengeConfig::Game luckyCloverStamps(Games::kLuckyCloverMiniGame.id, {"lucky_clover_spin"});

// Used both as the limit of the guide and for the mask that getActData writes, so the two stay in
// step.
constexpr int kCloverGuideSteps = 7;

// A free function, because its result is handed to the base class before the controller's own
// members exist.
FeatureBoardDescriptor describeCloverBoard()
{
    FeatureBoardDescriptor game(Games::kLuckyCloverMiniGame, "lucky_clover_mini_game",
                                "LUCKY_CLOVER_MINI_GAME", "LuckyClover_Mini_Game");
    game.REWARD_EXTRA_DATA_KEY = "extra.LuckyClover_Mini_Game_Reward_Extra_Data";
    game.boostText = "Slot spins cost 10% more and earn twice the clovers!";
    game.switchCacheTag = "lucky_clover_mini_game_switch_state";
    game.ACT_OVER_TIME_KEY = "LUCKY_CLOVER_ACT_OVER_TIME_5006202";
    game.UNLOCK_LEVEL = 20;
    // Progress is kept as one bit for each step, which is why getActData can mark the whole guide
    // as done with a single number.
    game.guideForm = MiniGameDescriptor::GuideForm::Bits;
    game.guideMaxStep = kCloverGuideSteps;
    game.popupNameEnum.insert({{"COLLECTION_DIALOG", "LuckyClover_Mini_Game_CollectionDialog"},
                               {"COLLECTION_REWARD_DIALOG", "LuckyClover_Mini_Game_CollectionRewardDialog"},
                               {"SHOW_CHANCE_CARD_DIALOG", "LuckyClover_Mini_Game_ShowChanceCardDialog"},
                               {"WHEEL_DIALOG", "LuckyClover_Mini_Game_WheelDialog"},
                               {"COLLECT_LEVEL_DIALOG", "LuckyClover_Mini_Game_CollectPotDialog"},
                               {"REPLAY_DIALOG", "LuckyClover_Mini_Game_ReplayDialog"},
                               {"TOKEN_SALE_DIALOG", "LuckyClover_Mini_Game_TokenSaleDialog"},
                               {"CHIPS_BUY_TOKEN_DIALOG", "LuckyClover_Mini_Game_ChipsBuyTokenDialog"}});
    return game;
}

} // namespace

LuckyCloverActController::LuckyCloverActController() : FeatureBoardController(describeCloverBoard())
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<LuckyCloverMainDialog>(*this, data); },
        {{"challenge_token.png", "Each clover spins the twenty reels once."},
         {"pots.png", "Coins fall into three pots. A full one wins the level, and free games!"},
         {"pot_1.png", "Pots that are half full join it with more games, more rows or wilds."}});
    addFindDialogs();
    EActivityRemindManager::getInstance().registerActivity({getActId(), getActivityName(),
                                                            getActivityName() + "_remind_dialog_show_ts",
                                                            features().switchCacheTag});
}

/// They show what the spin has already brought: the wheel's `prize` and `slot`, the chance card's `place`,
/// and the album's `box` [number, coins].
void LuckyCloverActController::addFindDialogs()
{
    using namespace LuckyCloverActConfig;
    addDialog("COLLECTION_DIALOG", [this](const Value& data) {
        return std::make_shared<LuckyCloverCollectionDialog>(*this, data);
    });
    addDialog("WHEEL_DIALOG", [this](const Value& data) {
        // The outcome is known before the wheel turns: requestSpin answers at once with the prize
        // passed in, and the wheel only has to stop at the given slot.
        GameWheelDialog::Wheel wheel{
            .requestSpin = [prize = PrizeParcel::unwrap(data["prize"])](
                               const Once<Prize>& answered) { answered(prize); },
            .wonSector = [slot = data["slot"].integer(1)](const Value&) { return slot; },
            .motion = WheelConfig()};
        // Sectors are added in the order of kWheel, and the slot picks among them, so the order
        // must agree with the one the server counts by. An amount of 3 reads "X3" for a win and
        // "+3" for anything else.
        for (const CloverBoard::Find& find : CloverBoard::kWheel)
            wheel.sectors.push_back({getPicturePath(std::string(lookOf(find.kind).picture)),
                                     format(find.kind == "win" ? "X%.0f" : "+%.0f", find.amount)});
        return std::make_shared<GameWheelDialog>(*this, std::move(wheel));
    });
    // Registers a dialog with one picture, one text and a button. describe runs when the dialog is
    // opened, with that opening's data, and not at registration.
    auto addNotice = [this](const char* key, const char* title, auto describe) {
        addDialog(key, [this, title, describe](const Value& data) {
            auto [picture, text] = describe(data);
            return std::make_shared<GameNoticeDialog>(
                *this, GameNoticeDialog::Notice{
                           title, getPicturePath(std::string(picture)), text, {"TAKE IT", "take"}});
        });
    };
    addNotice("SHOW_CHANCE_CARD_DIALOG", "CHANCE CARD!", [](const Value& data) {
        // Places count from 1. One that is missing or out of range falls back to the first card,
        // so the index below stays within kCards.
        int place = data["place"].place(std::size(CloverBoard::kCards)).value_or(1);
        const CloverBoard::Find& card = CloverBoard::kCards[place - 1];
        // lookOf expects to find the kind, so a new kind of card needs an entry in kLooks, with a
        // sentence.
        const Look& look = lookOf(card.kind);
        return std::pair(look.picture, counted(look.sentence, card.amount));
    });
    addNotice("COLLECTION_REWARD_DIALOG", "ALBUM BOX!", [](const Value& data) {
        std::string coins = FONTS::format(data["box"][2].number(), true);
        return std::pair(std::string_view("box.png"), "Your cards open a box with " + coins + " coins!");
    });
}

void LuckyCloverActController::onReceiveSpin(const Value& reply) const
{
    // Stored first, so that whoever hears the event can already read the new state from the
    // controller.
    storeMove(reply);
    EventCenter::pushEvent(eventName("ON_SPIN_RESULT"), reply);
}

// --- The state ---

Value LuckyCloverActController::getActData() const
{
    // Callers get a table even before a state has arrived, and may change their copy without
    // touching the state.
    if (checkIsActActive()) return state().isTable() ? state().deepCopy() : Value::table();
    Value mail = getMailData();
    if (!mail.isTable()) mail = Value::table();
    // With 7 steps the mask is 127, the lowest seven bits set, so each step counts as seen.
    mail.set("guide_once", (1 << kCloverGuideSteps) - 1);
    return mail;
}

// Never negative: a booster that has run out gives 0, which hasBooster takes as none.
double LuckyCloverActController::getBoosterLeft() const
{
    return std::max(0.0, ServerClock::getTsLeftTimeNew(getActData()["booster_end"]));
}

/// 1 once it is found, and 2 once it has been shown. The server names the cards by number or by text.
int64_t LuckyCloverActController::cardState(int card) const
{
    return getActData()["catalog"].at(std::to_string(card)).integer();
}

// Counts the cards found, and the boxes reached by cards that have not been shown yet. Shown cards
// count as found too, so shown never exceeds found.
LuckyCloverActController::Collection LuckyCloverActController::getCollectionCnt() const
{
    int found = 0, shown = 0;
    for (int card = 1; card <= CloverBoard::kAlbumCards; ++card) {
        found += isCardFound(card);
        shown += cardState(card) == 2;
    }
    int newBoxes = 0;
    for (const CloverBoard::Box& box : CloverBoard::kBoxes)
        newBoxes += found >= box.cards && shown < box.cards;
    return {found, newBoxes};
}

std::shared_ptr<Node> LuckyCloverActController::createFeaturePicture() const
{
    constexpr float kPitch = 160;
    auto item = std::make_shared<Node>();
    for (int number = 1; number <= CloverBoard::kPots; ++number) {
        auto& pot = item->add(std::make_shared<Sprite>(getPicturePath(format("pot_%d.png", number))));
        // Pot 2 stands in the middle, with the others 160 to its left and right.
        pot.setPosition(kPitch * static_cast<float>(number - 2), 0);
        if (getActData()["fg_type"][number].number() > 0) continue;
        pot.setGrey(true);
        pot.setOpacity(130);
    }
    return item;
}

// A clover to spend outranks the album: the number of new boxes appears only when there is no
// token left.
int LuckyCloverActController::getRedPointCnt() const
{
    return checkTokenEnough() ? RedPointTools::kExclamation : getCollectionCnt().newBoxes;
}
