#pragma once

#include "src/UI/Popup/CreatorNode.h"

/// Invites the player into the album, with the three sets of one line.
class CollectionAdDialog : public CreatorNode {
public:
    explicit CollectionAdDialog(int line = 1);

private:
    void onClickMain();
};
