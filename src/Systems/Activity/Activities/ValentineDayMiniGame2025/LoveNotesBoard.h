#pragma once

#include "src/Systems/Activity/Activities/MatchingPairs/PairsBoard.h"

class ValentineDayMiniGameControl;

/// The newer edition's board. It asks for a level's prize and offers the album's by itself, once; after a
/// failure the player has a button for each.
class LoveNotesBoard : public PairsBoard {
public:
    LoveNotesBoard(ValentineDayMiniGameControl& game, const Value& data);

private:
    void showState() override;
    std::string cardBack() const override;
    void onCardTurned(Node& cell, bool isSecond, bool isPair) override;
    void finishPairs(const Prize& prize, Node& source) override;
    void openAlbum() override;
    void onIdle() override;
    void collectLevelPrize();

    ValentineDayMiniGameControl& game_;
    std::ptrdiff_t reached_ = 0; // milestones of the album
    /// The album opens by itself. Where nobody tells which prizes are collected, only once for each.
    bool offersAlbum_ = false;
    bool collectsLevel_ = true, tellsOfNewAlbum_ = true;
};
