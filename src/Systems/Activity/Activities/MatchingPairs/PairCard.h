#pragma once

#include "engine/scene/Node.h"
#include "rules/MatchingPairs/PairsTable.h"

/// One card of the matching game, centred on its origin. It turns and vanishes by itself when its state
/// changes.
class PairCard : public Node {
public:
    static constexpr Size kSize{168, 194};
    /// Seconds from being found until the card bursts.
    static constexpr double kBurst = 0.45;

    PairCard(int faceNumber, const std::string& backPicture, PairsTable::State state);

    void setState(PairsTable::State state);
    PairsTable::State state() const { return state_; }
    /// The sign of an album's piece in its corner; an empty name for none.
    void setSeal(const std::string& picture) const;

    const int face;

private:
    void showSide(bool isFaceUp) const;

    Node& body_;
    PairsTable::State state_;
};
