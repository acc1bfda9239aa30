#include "src/Systems/OutOfCoins/LowestFreeControl.h"

#include "engine/scene/Stage.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"

const Feature<LowestFreeControl> lowestFreeFeature;

void LowestFreeControl::collectFreeCoins(Once<Prize> answered)
{
    request_.send({{"wheel_spin", 0}}, std::move(answered));
}

void LowestFreeControl::spinWheel(Once<Prize> answered)
{
    constexpr double kWheelPatience = 20;
    request_.send({{"wheel_spin", 1}}, std::move(answered), kWheelPatience);
}

void LowestFreeControl::takeStake(const Value& reply)
{
    User& user = User::getInstance();
    if (reply["wheel_res"].exists()) user.addCoins(-user.getCoins());
}

/// The server has booked the spin's win already, so no balance may be taken from it before the spin begins.
/// Keeping the prize prevents that. The scene keeps it, since it pauses and ends with the theme.
void LowestFreeControl::playFreeSpin(const Prize& won)
{
    constexpr double kUntilReelsMove = 0.6;
    if (!CurrentScene::inTheme()) return;
    auto kept = std::make_shared<Prize>(won);
    freeSpin_ = kept;
    Stage::shared().scene()->run(sequence(delay(kUntilReelsMove), call([kept] {})));
    EventCenter::pushEvent(EVENTNAMES::THEME::HANDLE_OOC, won.reply()["spin_res"].deepCopy());
}
