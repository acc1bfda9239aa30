#pragma once

#include "src/Systems/Activity/Activities/FishingFrenzy/SeaFish.h"

class SeaWater;

/// The sea of the fishing game, around its centre, with all that swims and flies in it. It knows nothing of
/// tokens and prizes.
class Sea : public Node {
public:
    using Hit = std::function<void(SeaFish& fish)>;

    /// "net" of the game's sheet, as a Sprite takes it.
    static std::string pictureOf(std::string_view name);

    Sea();

    /// The nearest fish at a point of the sea; null without one.
    SeaFish* fishAt(Vec2 point) const;
    /// Any fish that can be seen; null without one.
    SeaFish* anyFish() const;
    SeaFish* find(int uid) const;
    /// A lord has come, or null once he has left or was caught.
    std::function<void(const SeaFish* lord)> lordChanged;
    /// The ice has melted.
    std::function<void()> thawed;

    /// All fish stand still for so many seconds.
    void freeze(double seconds);
    bool isFrozen() const { return frozenFor_ > 0; }

    /// A net flies from one point towards another, or after a fish. It turns round at the edges until it
    /// hits.
    void shoot(Vec2 from, Vec2 at, SeaFish* target, bool isDouble, Hit hit);
    /// The bomb, hammer or drill of a caught crab, or the caught lord himself, jumps on a fish. The drill
    /// bounces off the sea's edge first.
    void strike(const SeaFish::Kind& caught, const SeaFish& fish, Hit hit);
    int netsInFlight() const { return netsInFlight_; }
    void burst(Vec2 at, int bubbles);
    /// Two lines across the sea, the second one large.
    void announce(std::string_view heading, std::string_view text);

protected:
    void update(double seconds) override;

private:
    void callLord(double seconds);
    void showIce(bool shown);

    std::vector<SeaFish*> fish_;
    std::vector<SeaFish*> lords_;
    SeaFish* lord_ = nullptr; // the one that is there
    double untilLord_ = 25, frozenFor_ = 0;
    int netsInFlight_ = 0;
    Vec2 struckAt_;
};
