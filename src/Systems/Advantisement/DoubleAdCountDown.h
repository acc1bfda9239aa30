#pragma once

#include "engine/scene/Node.h"

/// The tag of the booster that doubles advert rewards: its badge and the time left. A tap closes the dialog
/// that carries it and opens the booster's. Screens get one through a DoubleAdTagPlace.
class DoubleAdCountDown : public Node {
public:
    enum class Style { Icon = 1, Dialog = 2, Button = 3 }; // by what carries it

    explicit DoubleAdCountDown(Style style = Style::Icon);

    void setBtnEnabled(bool enabled);
    void showOnlyIcon();
    Node& icon() const { return icon_; }

private:
    void closeHostDialog();

    Node& root_;
    Node& icon_;
};
