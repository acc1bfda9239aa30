#pragma once

#include "src/Systems/Collection/Header/AlbumAdvertSlot.h"
#include "src/Systems/Collection/Header/AlbumWildButton.h"

class AlbumGiftExchange;
class AlbumTaskPanel;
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
    void listen();
    void refresh();
    void onBlockReplaced();
    void exchangeGift();
    void explainWhatIsNew();
    void bindCardTip();
    void updateCardNum();
    void placeCounter(double seconds);

    CollectionMainDialog& album_;
    Node &cardNode_, &wildNode_;
    AlbumTaskPanel& task_;
    AlbumAdvertSlot advertSlot_;
    AlbumWildButton wild_;
    AlbumGiftExchange* gifts_ = nullptr; // null in the seasons with a point store
    float wildX_ = 0;                    // the season's place, which holds while the advert slot is empty
};
