#pragma once

#include "engine/scene/Node.h"

/// The panel that explains a long pass's endless mode. It closes at a touch, or after five seconds.
class LongPassTipPanel {
public:
    /// `panel` is the layout's `Node_Tip`.
    explicit LongPassTipPanel(Node& panel);

    /// The button that opens it; it is hidden while the panel shows.
    void setOpener(Node& opener) { opener_ = opener; }
    /// Does nothing while the panel opens or closes.
    void changeTipNodeShowHide();

private:
    enum class State { OPEN = 1, CLOSE, CHANGING };

    Node& panel_;
    Handle<Node> opener_;
    State state_ = State::CLOSE;
};
