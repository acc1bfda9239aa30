/*
 * Sends one command for both kinds of help, with `wheel_spin` 0 for plain coins and 1 for the
 * wheel. For its replies, takeStake() empties the balance once a `wheel_res` shows that the wheel
 * was played, and readCoins() repeats `free_coins` as `win`. Apart from that, noteDue() keeps a
 * flag up to date from several commands.
 */
#include "src/Systems/OutOfCoins/LowestFreeControl.h"

#include "engine/scene/Stage.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"

const Feature<LowestFreeControl> lowestFreeFeature;

LowestFreeControl::LowestFreeControl()
{
    for (const char* command : {"enter_theme", "batch_spin", "collect_coins", "get_lowest_free_spin_coins"})
        on(command, &LowestFreeControl::noteDue);
}

void LowestFreeControl::noteDue(const Value& reply)
{
    // A reply with a `list` carries the flag in that list's entry 1, any other at its top level.
    areFreeCoinsDue_ = (reply["list"] ? reply["list"][1] : reply)["free_coins_due"].boolean();
}

void LowestFreeControl::collectFreeCoins(Once<Prize> answered)
{
    request_.send({{"wheel_spin", 0}}, std::move(answered));
}

void LowestFreeControl::spinWheel(Once<Prize> answered)
{
    constexpr double kWheelPatience = 20;
    request_.send({{"wheel_spin", 1}}, std::move(answered), {}, kWheelPatience);
}

void LowestFreeControl::takeStake(const Value& reply)
{
    User& user = User::getInstance();
    if (reply["wheel_res"].exists()) user.addCoins(-user.getCoins());
}

Value LowestFreeControl::readCoins(const Value& reply)
{
    Value usual = reply.deepCopy();
    usual.set("win", reply["free_coins"]);
    return usual;
}

/// The server has booked the spin's win already, so no balance may be taken from it before the spin begins.
/// The scene keeps the hold, since it pauses and ends with the theme.
void LowestFreeControl::playFreeSpin(const Value& spin)
{
    constexpr double kUntilReelsMove = 0.6;
    if (!CurrentScene::inTheme()) return;
    auto hold = std::make_shared<Balance::Hold>(Balance::getInstance().hold());
    // Only watched here. The delayed action owns the hold, so when it ends or is dropped, the hold
    // goes and isFreeSpinDue() turns false.
    freeSpin_ = hold;
    Stage::shared().scene()->run(sequence(delay(kUntilReelsMove), call([hold] {})));
    EventCenter::pushEvent(EVENTNAMES::THEME::HANDLE_OOC, spin.deepCopy());
}
