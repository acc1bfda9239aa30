#pragma once

#include "engine/widgets/Button.h"

/// Opens and closes the panel that explains the out-of-coins wheel. It is attached to the layout's node
/// `rule`.
class WheelRulesPanel : public Component {
public:
    /// `closing` is called when the player dismisses the panel, `closed` when it has left the screen.
    WheelRulesPanel(Node& panel, std::function<void()> closing, std::function<void()> closed);

    void open();

private:
    void close();
    void reset();
    void allowClosing();

    std::function<void()> closing_, closed_;
    Node &panel_, &dim_, &content_;
    Button &gotIt_, &closeButton_;
    bool isOpen_ = false;
};
