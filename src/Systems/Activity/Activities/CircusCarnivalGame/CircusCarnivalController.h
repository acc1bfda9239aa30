#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/MiniGame/FeatureBoardController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The dice road: a clown walks along a road of four levels, and what he finds makes the free games at its
/// end better. The state has, beside what FeatureTrip writes on the server:
///
///     cube            the dice
///     cur_level, pos  the cell of CircusRoad on which the clown stands
///     cells           for each cell of the level what lies there: "win", "delta_fg_num", "delta_row",
///                     "delta_hammer", "wheel", "card", or nothing
class CircusCarnivalController : public FeatureBoardController, public Single<CircusCarnivalController> {
public:
    CircusCarnivalController();

    int getCubeCnt() const { return static_cast<int>(std::clamp(getToken(), 0.0, 1e9)); }
    bool hasEnoughCubeToPlay() const { return getCubeCnt() >= 1; }
    Value getFeatureGames() const override { return state()["fg_num"].number(5); }
    Value getFeatureRows() const override { return state()["row"].number(3); }
    /// The reply is also pushed, without its states, as ON_SPIN_CUBE.
    void requestSpinCube(Once<Prize> answered);
#ifdef VEXA_QA
    /// The side of the next roll.
    void setCJCheat(int value)
    {
        cheat_ = value;
    }
#endif

private:
    void addDrawDialogs();

    Claim spin_{*this, "circus_journey_spin",
                [this](const Value& reply) { receiveMove(reply, "ON_SPIN_CUBE"); }, Refusal::noState};
    int cheat_ = 0;
};
