#pragma once

#include "src/Systems/Collection/Album/SetTile.h"

class CollectionMainDialog;

/// A set in the album: locked, in progress or completed, with a red point for new cards and a NEW tag after
/// its unlock. A tap opens its page.
class AlbumSetTile : public SetTile {
public:
    explicit AlbumSetTile(CollectionMainDialog& album);

    void updateItemNode(int set_idx);
    void playUnlockAni();

protected:
    void onTap() override;
    void onChosen() override;
    Color restingColor() const override { return isLock_ ? kDark : kNormal; }

private:
    void applySeasonSkin();
    void listenToEvents();
    void showState();
    void showProgress();
    void showLock();
    void onClickLock();
    void checkNewTag();
    void createNewTag();
    void onSeen();

    CollectionMainDialog& album_;
    Node& lockNode_;
    bool isLock_ = false;
};
