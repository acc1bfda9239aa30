#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemFeature.h"

#include <array>

class BaseReel;
class NineSlice;
class TotemDealActController;

/// The board of one-cell reels, which stands on its origin, and above it the shrine with the totems.
class TotemRespinBoard : public Node {
public:
    TotemRespinBoard(const TotemDealActController& deal, const TotemFeature& feature);

    /// The board as a step has left it; -1 is the empty one.
    void showStep(int step);
    /// The free reels spin and stop, and the totem that has landed acts.
    void playStep(int step, std::function<void()> done);

private:
    using Place = TotemFeature::Place;

    BaseReel& reel(Place place) const
    {
        return *reels_[static_cast<size_t>(place.column * TotemDealBoard::kRows + place.row)];
    }
    Node& shrineOf(int column) const { return *shrine_[static_cast<size_t>(column)]; }
    void addReels();
    void addShrine();
    void drawCell(Node& cell, int key) const;
    void showRows(int rows, double seconds);

    void stopReels(double stopDelay);
    void announceTotem(int column);
    void onReelStop(Place place);
    void act();
    void playTotem(const TotemFeature::Landing& landing);
    void flyLight(int totem, Place from, Place to, const std::string& gain, double wait);
    void settle(Place place);

    const TotemDealActController& deal_;
    const TotemFeature feature_;
    NineSlice& frame_;
    Node &cells_, &lights_;
    std::vector<BaseReel*> reels_; // column by column
    std::array<Node*, TotemDealBoard::kColumns> shrine_{};

    int step_ = -1;
    std::vector<Place> spinning_;
    std::function<void()> done_;
};
