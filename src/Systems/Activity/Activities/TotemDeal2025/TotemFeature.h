#pragma once

#include "rules/TotemDeal2025/TotemDealBoard.h"

#include "engine/core/Value.h"

#include <optional>

/// Reads the block of a reveal: what the wheel stops on, and the board after each step. Spins and steps count
/// from 0.
class TotemFeature {
public:
    struct Place {
        int column, row; // the top row is 0
    };
    /// A totem that lands in a step, and then acts on other cells.
    struct Landing {
        int type;
        Place place;
        std::vector<Place> targets;
        int extra; // points that a panther adds
    };
    /// What a spin of the wheel has won: a totem, or dollars.
    struct WheelPrize {
        int totem = 0;
        double cash = 0;
    };

    explicit TotemFeature(Value block) : block_(std::move(block)) {}

    const Value& block() const { return block_; }
    /// False for a block that cannot be shown.
    bool isSound() const;
    /// What the reveal pays: as the server has fixed it, or else its dollars by the player's prices.
    double coins() const;
    double coinsOfCash(double part) const;
    double coinsOfPoints(double points) const;

    std::vector<WheelPrize> sectors() const;
    int spins() const { return static_cast<int>(block_.at("wheel.stop").length()); }
    /// The sector, from 0, on which the spin ends.
    int stopOf(int spin) const;
    /// The totem above a column; 0 for none.
    int totemOf(int column) const;

    int steps() const { return static_cast<int>(history().length()); }
    /// What the reels of a step have stopped on.
    int cell(int step, Place place) const;
    /// The same after the step's totem has acted. Before the first step all cells are 0.
    int settledCell(int step, Place place) const;
    /// The rows that are open once the step's totem has acted.
    int rowsAfter(int step) const;
    std::optional<Landing> landingIn(int step) const;
    /// The coins that are on the board then.
    double coinsAfter(int step) const;

private:
    double cash() const;
    Value history() const { return block_.at("respin_bonus.history"); }

    Value block_;
};
