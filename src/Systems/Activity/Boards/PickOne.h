#pragma once

#include "engine/scene/Node.h"

/// A row of cards, centred on its origin, of which the player takes one: a picture, two lines and a price
/// each. They are named "choice_1" and so on, and their buttons `btn`.
class PickOne : public Node {
public:
    struct Choice {
        std::string picture, title, line;
        std::string priceIcon;
        double price = 0;
        bool isAffordable = true; // else its price is red; it can still be tapped
    };

    /// Puts a row into the holder, in place of all that it had. `picked` gets the card's number, from 1.
    static PickOne& fill(Node& holder, const std::vector<Choice>& choices,
                         const std::function<void(int)>& picked);

    /// One above the other, and not side by side.
    void setUpright(bool isUpright);
    Node& picture(int choice) const;
    /// The card's picture rattles and the others fade, until the row is filled again.
    void showPicked(int choice) const;
};
