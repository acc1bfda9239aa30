#pragma once

#include "engine/text/Label.h"
#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

/// The row above the reels: the panel of the grand jackpot (0), and the counters 1 to 4 of the free games,
/// into which symbols fly.
class CounterPanels : public SceneryPart {
public:
    static constexpr int kCounters = 4;

    explicit CounterPanels(const SceneryHost& host);

    /// Shows the count, rounded down.
    void setFreeBonusCount(int index, double count);
    /// Flies a symbol into a counter. Calls `arrived` when it may be counted, `ended` when the game may go
    /// on.
    void showCollectSpecialScatter(Vec2 world_pos, int key, int index, std::function<void()> arrived,
                                   std::function<void()> ended);
    /// Darkens the row but for one panel.
    void showDimmer(int index);
    void hideDimmer();

    /// The counters are out of the picture during free games.
    void setFreeSceneShowState(bool animated);
    void setFreeSceneHideState();

private:
    void startFire(int index);
    void moveFire(int index, double wait);
    void fly(Vec2 from, int key, int index);
    struct Resting {
        Node& node;
        Vec2 place;
    };

    Node& row_;
    Node &dimmer_, &flying_;
    std::vector<Node*> panels_; // from 0
    std::vector<Label*> counts_;
    std::vector<Node*> fires_;
    std::vector<Resting> moving_;
};

} // namespace grimvale
