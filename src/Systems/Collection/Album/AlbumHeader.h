#pragma once

#include "engine/scene/Node.h"

class CollectionMainDialog;

/// The panels of the album's header (`root.header`). Places count from its origin, which lies 60 above the
/// screen's top; the list begins at -510.
class AlbumHeader : public Object {
public:
    /// The album's other members do not exist yet.
    explicit AlbumHeader(CollectionMainDialog& album);

    /// The last step of each new-card check, which finds the click mask up. Whatever happens, it has to end
    /// with AlbumChecks::endCheck(), or with an ON_GET_NEW_CARD that starts the next check.
    void checkGift();

private:
    void bindCardTip();
    void updateCardNum();

    CollectionMainDialog& album_;
    Node& cardNode_;
};
