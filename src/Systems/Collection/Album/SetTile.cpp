/*
 * Common part of a set's tile: name, icon, press feedback and the download of the set's package. A
 * subclass decides in onTap() what a tap does and calls chooseWhenHere(), which leads to
 * onChosen() at once or after the download. rest() derives colour and touchability from the
 * overlay, so it has to follow each change of downloadProgress_.
 */
#include "src/Systems/Collection/Album/SetTile.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/Album/SetDownloadOverlay.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/NodeTools.h"

namespace {

Node& buildTileLayout(Node& tile)
{
    CreatorUITools::getInstance().createUi("collection/ui/item_set", tile);
    Node& root = tile.need("root");
    root.need("node_lock").mark("unchanged", true);
    NodeTools::setEnableRecursiveCascading(root, true);
    return root;
}

} // namespace

SetTile::SetTile() : root_(buildTileLayout(*this)), button_(root_.need<Button>("btn"))
{
    button_.setSwallows(false); // the list below scrolls
    button_.setFeedback(Button::Feedback::None);
    button_.onClick([this] { onTap(); });
    button_.onTouch([this](Button::Phase phase, const Touch&) {
        showPressed(phase == Button::Phase::Began || phase == Button::Phase::Moved);
    });
}

bool SetTile::showSet(int set_idx)
{
    // Another set drops the old one's overlay, though not its download. Showing the same set again
    // keeps the ring.
    if (std::exchange(set_idx_, set_idx) != set_idx) cleanupItemDownloadState();
    root_.need<Label>("label_name").setText(CollectionControl::getSetName(set_idx));
    return CollectionControl::applySetIconTexture(root_.need<Sprite>("sprt_icon"), set_idx);
}

void SetTile::showPressed(bool isPressed)
{
    isPressed ? root_.setColor(kDark) : rest();
}

void SetTile::rest()
{
    // A finished overlay already gives the normal colour back, but the button stays off until the
    // overlay is gone.
    bool isDownloading = downloadProgress_ && !downloadProgress_->isFinished();
    root_.setColor(isDownloading ? kDownloading : restingColor());
    button_.setTouchable(!downloadProgress_);
}

// --- The set's package ---

void SetTile::chooseWhenHere()
{
    if (SetDownloadOverlay::isHere(set_idx_)) return onChosen();
    if (!downloadProgress_) addOverlay().popInAndDownload();
}

void SetTile::showCachedDownloadOverlayIfNeeded()
{
    auto& control = CollectionControl::getInstance();
    if (downloadProgress_ || !control.getCollectionSetDownloadProgress(set_idx_)) return;
    // The package is here but its record was left over, so the record is closed and no ring
    // appears.
    if (SetDownloadOverlay::isHere(set_idx_)) return control.notifyCollectionSetDownloadComplete(set_idx_);
    // No popInAndDownload() here, since the download is already running and the ring only follows
    // it.
    addOverlay();
}

SetDownloadOverlay& SetTile::addOverlay()
{
    auto arrived = [this] {
        rest();
        onChosen();
    };
    auto ended = [this](bool hasArrived) {
        cleanupItemDownloadState();
        if (hasArrived) onTap();
    };
    auto& overlay = add(std::make_shared<SetDownloadOverlay>(set_idx_, arrived, ended), 100);
    overlay.setPosition(root_.need("sprt_icon").position());
    // Stored before rest(), which reads it to darken the tile and turn off taps.
    downloadProgress_ = overlay;
    rest();
    return overlay;
}

void SetTile::cleanupItemDownloadState()
{
    // The member is emptied first, so rest() finds no overlay and makes the tile touchable again.
    if (downloadProgress_) std::exchange(downloadProgress_, {})->removeFromParent();
    rest();
}
