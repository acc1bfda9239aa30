#pragma once

#include "src/Systems/Activity/Activities/FishingFrenzy/WavyPicture.h"

/// One creature of the sea. It crosses on one of its kind's ways, rests out of sight, and comes again under a
/// new number.
class SeaFish : public WavyPicture {
public:
    using Kind = FishingFrenzyConfig::Fish;

    /// With a `firstRest` below 0 it is already on its way, so that the sea is not empty.
    SeaFish(const Kind& kind, std::string_view picture, double firstRest);

    const Kind& kind() const { return kind_; }
    int uid() const { return uid_; }
    void swim(double seconds);
    /// Ends its rest, so many seconds ago. A lord comes only when it is called.
    void setOut(double secondsAgo = 0);
    bool isResting() const { return !way_; }
    /// Where it can be seen and caught. Only then does it have a name, that of its picture.
    bool isInSight() const { return !name().empty(); }
    /// Of the part that a shot hits.
    float radius() const;
    /// It escaped a net, and hurries on.
    void flee() { haste_ = 2.5f; }
    /// It shrinks away, and comes again later.
    void endCaught();

private:
    void rest(double seconds);
    void follow(float share, double seconds);
    void look();

    const Kind& kind_;
    const FishingFrenzyConfig::Behavior* way_ = nullptr;
    int uid_ = 0;
    double passed_ = 0, rest_;
    float haste_ = 0, turn_ = 1; // above 0: its belly is down on a way to the right
    float scale_;                // by its depth
    Vec2 shift_;                 // from the way, so that a shoal spreads
    bool isCaught_ = false;
};
