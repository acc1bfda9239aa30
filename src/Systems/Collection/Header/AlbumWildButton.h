#pragma once

#include "engine/text/Label.h"
#include "engine/widgets/Button.h"

/// The album's button for wild cards, with their number and the time until the first expires. It freezes when
/// no card is left to choose.
class AlbumWildButton {
public:
    /// Builds into `holder`. `ranOut` is called when the last wild card expires.
    AlbumWildButton(Node& holder, Node& tipNode, std::function<void()> ranOut);

    void updateWild();
    void checkWild(bool no_animation = false);
    bool isFrozen() const;

private:
    void onExpired();

    Node& holder_;
    std::function<void()> ranOut_;
};
