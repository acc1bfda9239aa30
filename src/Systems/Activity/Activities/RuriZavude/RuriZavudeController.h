#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The board jump: a wheel says how far the piece hops along a festival's path. The state has:
///
///     pos                the cell of the piece; 0 before the first
///     map                {house, coins, fireworks}, each a list of cells, and `slide`, a list of [top, foot]
///     rocket, wing       tokens that pay only for a rocket, and only for a flight up a slide
///     wing_offer         {wings, chips}
///     hat_disconnection  while the player lifts a house's hats: {lifted, coins, plays}; empty otherwise
class RuriZavudeController : public MiniGameController, public Single<RuriZavudeController> {
public:
    RuriZavudeController();

    /// The reply is also pushed as ON_JUMP_SPIN.
    void requestJumpSpin(Once<Prize> answered);
    /// In debug runs, the next spin wins this segment.
    void setJFCheat(int segment) { JFcheat = segment; }
    void requestFireworks(Once<Prize> answered) { fireworks_.send(Value::table(), std::move(answered)); }
    /// Lifts the next hat, or takes the coins of those that were lifted. While more may be lifted, the reply
    /// is also pushed as ON_FREE_PICK_HAT.
    void requestHatPick(bool is_close, Once<Prize> answered);
    void requestWings(const Once<Value>& bought)
    {
        requestConsumeChips(
            {{"type", "ruri_zavude_wing"}}, [this] { return state()["wing"]; }, bought);
    }

    Value getMap() const { return state()["map"].isTable() ? state()["map"] : Value::table(); }
    bool checkHasHouse(int cell) const { return getMap()["house"].placeOf(cell) > 0; }
    bool checkHasCoins(int cell) const { return getMap()["coins"].placeOf(cell) > 0; }
    bool checkHasFireworks(int cell) const { return getMap()["fireworks"].placeOf(cell) > 0; }
    /// The slide [top, foot] that begins or ends at the cell; null without one.
    Value checkHasSlideStart(int cell) const { return slideAt(1, cell); }
    Value checkHasSlideEnd(int cell) const { return slideAt(2, cell); }
    /// How often such tokens pay for something.
    int64_t getUpwardSlideSpin(double count) const;

private:
    Value slideAt(int end, int cell) const;
    void responseJumpSpin(const Value& reply) const;
    void responseHatPick(const Value& reply) const;

    Claim spin_{*this, "ruri_zavude_spin", [this](const Value& reply) { responseJumpSpin(reply); }};
    Claim fireworks_{*this, "ruri_zavude_fireworks", [this](const Value& reply) { tellReply(reply); },
                     Refusal::noState};
    Claim hat_{*this, "ruri_zavude_hat", [this](const Value& reply) { responseHatPick(reply); },
               Refusal::noState};
    int JFcheat = 0;
};
