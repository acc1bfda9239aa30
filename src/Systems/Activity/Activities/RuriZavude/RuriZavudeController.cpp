/*
 * Describes the board jump to the mini game framework, registers its screen and wing offer, and
 * carries its moves to the server. A spin or hat pick goes out through its own Claim, whose
 * callback passes the reply to tellReply and may then push an event. The remaining methods are
 * lookups that read the stored state and change nothing.
 */
#include "src/Systems/Activity/Activities/RuriZavude/RuriZavudeController.h"

#include "engine/core/Text.h"
#include "rules/Games.h"
#include "rules/RuriZavude/JumpBoard.h"
#include "src/Common/Feature.h"
#include "src/Config/Config.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeConfig.h"
#include "src/Systems/Activity/Activities/RuriZavude/JFMainDialog.h"
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"

#include <cmath>

namespace {

const Feature<RuriZavudeController> jumpFeature;
// Names the same command that `spin_` sends, so the two strings must stay equal. Fireworks and hat
// picks are not listed.
const CardStampChallengeConfig::Game jumpStamps(Games::kRuriZavude.id, {"ruri_zavude_spin"});

// Runs as the argument of the base constructor, before the controller's own members exist, so it
// must not depend on them.
MiniGameDescriptor describeBoardJump()
{
    auto game =
        MiniGameDescriptor::tokenBoard(Games::kRuriZavude, "ruri_zavude", "RURI_ZAVUDE", "Ruri_Zavude");
    game.readsAbType = true;
    game.popupNameEnum.insert({{"BUY_WING_DIALOG", "Ruri_Zavude_BuyWingDialog"},
                               {"CONVERT_DIALOG", "Ruri_Zavude_ConvertDialog"},
                               {"CHIPS_BUY_TOKEN_DIALOG", "Ruri_Zavude_ChipsBuyTokenDialog"}});
    game.closesEventsCenter = MiniGameDescriptor::ClosesCenter::AfterChoice;
    game.spines = {{"token_light", {.path = "commonEffect/sidebar_booster_spine/spine", .isShared = true}},
                   {"fangwu", {"main/fangwu", "animation", 0}},
                   {"geziguang", {"main/geziguang", "animation", 0}},
                   {"yanhuatong", {"main/yanhuatong", "animation", 0}},
                   {"anniu", {"main/anniu", "animation", 0, false}},
                   {"zhuanpan", {"main/zhuanpan", "animation", 0, false}},
                   {"jindutiao", {"house_choose/jindutiao", "animation", 0, false}},
                   {"shuzi_jieshou", {"house_choose/shuzi_jieshou", "animation", 0, false}},
                   {"xiaohuojian", {"house_choose/xiaohuojian", "animation", 0, false}},
                   {"zjm_jbk", {"collect/zjm_jbk", "animation", 0, false}}};
    // Rockets count only when they cover the chosen multiplier, and at least one is needed when
    // that is 0. With a multiplier of 5, 4 rockets give false, unless a house's hats still wait.
    game.hasMore = [](const Value& state) {
        bool hasRocket = state["rocket"].number() >= std::max(1.0, state["chosen_multi"].number());
        return hasRocket || !state["hat_disconnection"].empty();
    };
    return game;
}

} // namespace

RuriZavudeController::RuriZavudeController() : MiniGameController(describeBoardJump())
{
    BoardKit::install(
        *this, [this](const Value& data) { return std::make_shared<JFMainDialog>(*this, data); },
        {{"wheel.png", "Spin the wheel and hop to the end of the path to win the level's prize."},
         {"house.png", "Land on coins, rockets and magic houses. A rocket flies you ahead for free."},
         {"wing.png", "Slides lead down. With wings you fly up from their feet, and never slide."}});
    addDialog("BUY_WING_DIALOG", [this](const Value&) {
        // Read when the dialog is opened, not when it is registered, so the text shows the offer
        // of that moment.
        Value offer = state()["wing_offer"];
        std::string text = format("Wings carry you up a slide. Get %.0f for %.0f chips?",
                                  offer["wings"].number(), offer["chips"].number());
        return std::make_shared<GameNoticeDialog>(
            *this, GameNoticeDialog::Notice{"WINGS", getPicturePath("wing.png"), text, {"USE CHIPS", "buy"}});
    });
}

// --- Moves ---

void RuriZavudeController::requestJumpSpin(Once<Prize> answered)
{
    // The exchange clears the wish even when it is then ignored, so it can affect one spin at
    // most. Outside debug runs, or beyond the wheel's segments, null is sent instead.
    int cheat = std::exchange(JFcheat, 0);
    bool isWished = Config::appDebugMode && cheat > 0 && cheat <= JumpBoard::kWheelSegments;
    spin_.send({{"cheat", isWished ? cheat : Value()}}, std::move(answered));
}

void RuriZavudeController::responseJumpSpin(const Value& reply) const
{
    tellReply(reply);
    if (reply.has("wheel_res")) EventCenter::pushEvent(eventName("ON_JUMP_SPIN"), reply);
}

void RuriZavudeController::requestHatPick(bool is_close, Once<Prize> answered)
{
    hat_.send({{"is_close", is_close ? 1 : 0}}, std::move(answered));
}

void RuriZavudeController::responseHatPick(const Value& reply) const
{
    // The state is read only after tellReply has accepted the reply. A pick that ends the hats
    // leaves `hat_disconnection` empty and pushes no event.
    if (tellReply(reply) && !state()["hat_disconnection"].empty())
        EventCenter::pushEvent(eventName("ON_FREE_PICK_HAT"), reply);
}

// --- The state ---

Value RuriZavudeController::slideAt(int end, int cell) const
{
    // Lists count from 1, so `end` is 1 for the top and 2 for the foot. The slide [14, 6] is found
    // at 14 with 1, and at 6 with 2.
    for (const Value& slide : getMap()["slide"].list())
        if (slide[end] == cell) return slide;
    return {};
}

int64_t RuriZavudeController::getUpwardSlideSpin(double count) const
{
    // With 7 tokens and a multiplier of 3, the result is 2. A multiplier of 0 gives 0 and avoids
    // the division.
    double cost = state()["chosen_multi"].number();
    return cost > 0 ? Value(std::floor(count / cost)).integer() : 0;
}
