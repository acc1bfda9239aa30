/*
 * Describes the egg hunt to the mini-game framework, installs its board and sends its three moves.
 * A move goes out through a Claim, whose reply first reaches the framework and is then pushed as
 * an event. The counts of plays left are worked out from the state on each call, and nothing here
 * stores them.
 */
#include "src/Systems/Activity/Activities/EggsPickGame/EggsPickGameController.h"

#include "rules/EggsPickGame/EggBoard.h"
#include "rules/Games.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Model/libMM.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/EggsPickGame/EggsPickGameConfig.h"
#include "src/Systems/Activity/Activities/EggsPickGame/EggsPickMainDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameWheelDialog.h"
#include "src/UI/RedPointTools.h"

#include <cmath>

namespace {

const Feature<EggsPickGameController> eggsPickFeature;
const CardStampChallengeConfig::Game eggsPickStamps(Games::kEggsPickGame.id, {"eggs_pick_knock"});

// The key holds the end_ts of the run in which the sale last opened by itself, not a plain yes or
// no.
constexpr const char* kEggSaleShownKey = "eggs_pick_game_first_sale_dialog";

MiniGameDescriptor describeEggHunt()
{
    auto game = MiniGameDescriptor::framework(Games::kEggsPickGame, "eggs_pick_game", "EGGS_PICK_GAME",
                                              "Eggs_Pick_Game");
    game.END_TIME_FIELD = "end_ts";
    game.markerPrefix = "c_activity_";
    game.guideForm = MiniGameDescriptor::GuideForm::Bits;
    // This matches the nine entries of the table in EggsPickMainDialog::showGuide, which numbers
    // them from 1.
    game.guideMaxStep = 9;
    game.linkedGuideSteps = {{6, 5}};
    game.RULE_DIALOG_START_INDEX = 3;
    // One popup shows the prizes of the wheel and of the levels.
    game.popupNameEnum.insert({{"REWARD_DIALOG", "Eggs_Pick_Game_RewardDialog"},
                               {"COLLECT_LEVEL_DIALOG", "Eggs_Pick_Game_RewardDialog"},
                               {"COLLECT_ROUND_DIALOG", "Eggs_Pick_Game_CollectRoundDialog"},
                               {"REPLAY_DIALOG", "Eggs_Pick_Game_ReplayDialog"},
                               {"WHEEL_DIALOG", "Eggs_Pick_Game_WheelDialog"},
                               {"TOKEN_SALE_DIALOG", "Eggs_Pick_Game_TokenSaleDialog"},
                               {"CHIPS_BUY_TOKEN_DIALOG", "Eggs_Pick_Game_ChipsBuyTokenDialog"}});
    game.spines = {{"wheel_js", {"wheel"}}, {"slingshot", {"main/dg", "hit", 10, false}}};
    // More can be done while the wheel tokens cover one spin at the chosen multiplier. A
    // multiplier of 5 needs five tokens, and anything below 1 counts as 1.
    game.hasMore = [](const Value& state) {
        return state["wheel_token"].number() >= std::max(1.0, state["chosen_multi"].number());
    };
    return game;
}

} // namespace

EggsPickGameController::EggsPickGameController() : MiniGameController(describeEggHunt())
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<EggsPickMainDialog>(*this, data); },
        {{"chick.png", "Knock eggs open and find all chicks to win the level's prize."},
         {"hint.png", "A number counts the chicks still hidden around it. A bare shell means none."},
         {"slingshot.png",
          "Blue eggs take 2 knocks and may hold a stone. Golden ones take 3 and hold a spin."}});
    // The dialog is built anew on each request, so its sectors come from the wheel_list of that
    // moment.
    addDialog("WHEEL_DIALOG", [this](const Value&) { return createWheelDialog(); });
}

// The game stays locked while that other activity is available.
bool EggsPickGameController::checkExtraUnlockConditions() const
{
    return !Services::isTrue("rookieRichesRushCtl.isAvailable");
}

// --- Moves ---

Claim EggsPickGameController::claimOf(const char* command, const char* event)
{
    // The event's name is kept as a bare pointer, so it must outlive the claim, as the literals in
    // the header do. tellReply comes first, so it has run by the time listeners hear of the event.
    return {*this, command, [this, event](const Value& reply) {
                tellReply(reply);
                // The state is emptied in a copy, because the reply itself still belongs to the
                // caller's prize.
                Value outcome = reply.deepCopy();
                outcome.set("activity_data", {});
                EventCenter::pushEvent(eventName(event), outcome);
            }};
}

void EggsPickGameController::requestKnock(int egg_index, Once<Prize> answered)
{
    // For an index outside the field, the callback is dropped without being called. A caller that
    // waits for the answer must therefore pass an egg that exists.
    if (egg_index < 1 || egg_index > EggBoard::kEggs) return;
    knock_.send({{"pos", egg_index}}, std::move(answered));
}

std::shared_ptr<CreatorNode> EggsPickGameController::createWheelDialog()
{
    GameWheelDialog::Wheel wheel{.requestSpin = [this](Once<Prize> answered) { requestSpin(answered); },
                                 .wonSector = [this](const Value&) { return getWheelResult(); },
                                 .motion = {{"speedUpTime", 0.5},
                                            {"rotateTime", 1},
                                            {"maxSpeed", 750},
                                            {"speedDownTime", 1.5},
                                            {"downBounceTime", 0.5}}};
    // Slots count from 1, while the angles are simply taken in order, so the two must list the
    // wheel the same way round.
    for (int slot = 1; double angle : EggsPickGameConfig::rotate_angle) {
        Value prize = state()["wheel_list"][slot++];
        wheel.sectors.push_back(prize.has("shots") ? PrizeWheel::Sector{getPicturePath("slingshot.png"),
                                                                        "+" + prize["shots"].toText()}
                                                   : PrizeWheel::sectorOf(prize));
        // The config measures clockwise and the sector takes the opposite sign: slot 2, at 23.5
        // degrees, gets -23.5.
        wheel.sectors.back().angle = -angle;
    }
    return std::make_shared<GameWheelDialog>(*this, std::move(wheel));
}

// --- The state ---

int64_t EggsPickGameController::playsOf(std::string_view tokens) const
{
    // A cost of at least 1 also rules out a division by zero. With 7 tokens and a multiplier of 2,
    // 3.5 is rounded down to 3 plays.
    double cost = std::max(1.0, state()["chosen_multi"].number(descriptor().missing.cost));
    return Value(std::floor(getTokenByName(tokens) / cost)).integer();
}

int EggsPickGameController::getRedPointCnt() const
{
    // Knocks and shots count here but spins do not, so code that cares about spins has to ask
    // getSpins as well.
    return playsOf("token") > 0 || getShots() > 0 ? RedPointTools::kExclamation : 0;
}

bool EggsPickGameController::isFirstShowSaleDialog() const
{
    return libMM::isOtherRun(kEggSaleShownKey, state()["end_ts"].number());
}

void EggsPickGameController::setFirstShowSaleDialog() const
{
    // Storing the run's end makes the mark lapse by itself: a later run has another end_ts, and
    // isFirstShowSaleDialog holds again.
    libMM::setIntegerForKey(kEggSaleShownKey, state()["end_ts"].number());
}
