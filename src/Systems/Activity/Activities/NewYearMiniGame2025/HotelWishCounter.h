#pragma once

#include "src/UI/Popup/OnScreen.h"

#include <optional>

class NewYearController;

/// Shows the player's wishes, and takes in those that he wins. Flights may overlap.
class HotelWishCounter : public Node {
public:
    explicit HotelWishCounter(NewYearController& hotel);

    /// The count that is shown once all flights have landed.
    double getActWild() const { return wishes_; }
    void setActWild(double count);
    /// Flies the wishes in from the node that the state has more than are shown, and returns the seconds that
    /// it takes. Meanwhile the counter lies on `fly_node`. With `from` "final_reward", its own star makes
    /// way.
    double collectWildReward(const Node& start_node, Node& fly_node, std::string_view from = "");

private:
    void endFlight();

    NewYearController& hotel_;
    double wishes_ = 0;
    int flights_ = 0;
    std::optional<OnScreen> flying_; // as long as there are any
    Handle<Node> home_;
};
