#pragma once

#include "engine/scene/Node.h"
#include "src/Common/Once.h"
#include "src/Systems/Collection/CollectionAlbum.h"

class CollectionMainDialog;

/// What the album goes through behind its click mask when it opens and after each new card: stored packs, the
/// first tour, lines that have unlocked, and last the header's gifts.
class AlbumChecks : public Object {
public:
    explicit AlbumChecks(CollectionMainDialog& album);

    /// Offers the stored packs. The start sequence runs once they have been dealt with.
    void open(Once<> openFunction);
    /// The tour while it is unfinished, else a new-card check.
    void checkGuide();
    /// Lowers the click mask. True when the start sequence was still pending and has run now.
    bool endCheck();
    /// The album is closing: no further step runs.
    void stop();

private:
    void onCloseSet(int set_idx);
    void onGetNewCard();
    void checkNewCards();
    void explainFirstUnlock(CollectionAlbum::Lines lines);
    void unlockLines(CollectionAlbum::Lines lines);
    void after(double seconds, std::function<void()> step);

    CollectionMainDialog& album_;
    Once<> openFunction_;
    bool isUnlocking_ = false, isWaiting_ = false, isTourOver_ = false;
};
