#pragma once

#include "engine/scene/Node.h"

class Button;
class SetDownloadOverlay;

/// One set on a screen: its thumbnail and title. A tap fetches the set's package if need be, and then chooses
/// the set. The origin is its middle.
class SetTile : public Node {
public:
    int setIndex() const { return set_idx_; }

protected:
    static constexpr Color kNormal{255, 255, 255}, kDark{104, 104, 104}, kDownloading{144, 144, 144};

    SetTile();

    /// False while the thumbnail is not on the device. The overlay of another set's download goes.
    bool showSet(int set_idx);
    /// Chooses the set now or after its download. Half a second after a download, onTap() runs once more.
    void chooseWhenHere();
    /// Shows the overlay of a download that another tile, or an earlier visit, has started.
    void showCachedDownloadOverlayIfNeeded();
    /// Sets the tint and the button by the tile's state.
    void rest();

    virtual void onTap() = 0;
    virtual void onChosen() = 0;
    virtual void showPressed(bool isPressed);
    virtual Color restingColor() const { return kNormal; }

    Node& root_; // what is tinted
    Button& button_;

private:
    SetDownloadOverlay& addOverlay();
    void cleanupItemDownloadState();

    int set_idx_ = 0;
    Handle<SetDownloadOverlay> downloadProgress_;
};
