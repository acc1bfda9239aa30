#pragma once

#include "src/Systems/Collection/Album/AlbumChecks.h"
#include "src/Systems/Collection/Album/AlbumHeader.h"
#include "src/Systems/Collection/Album/AlbumSetList.h"
#include "src/Systems/Collection/CollectionGuideSteps.h"
#include "src/UI/Popup/CreatorNode.h"

/// The album, which fills the screen: a header above the list of the season's sets. Its members do the work,
/// and each listens to its own events.
class CollectionMainDialog : public CreatorNode {
public:
    /// {from}.
    explicit CollectionMainDialog(const Value& params);

    AlbumHeader& header() { return header_; }
    AlbumSetList& sets() { return sets_; }
    AlbumChecks& checks() { return checks_; }

    /// While the click mask is up, nothing in the album but a guide takes touches.
    void setMask(bool isUp) { root().need("mask_click").setVisible(isUp); }
    /// The parent of the header's bubbles.
    Node& tipNode() const { return root().need("tip_node"); }
    /// Does nothing while another set's page is open.
    void openSet(int set_idx);
    /// Replaces a guide that is running. `ended` is dropped with that guide or with the album.
    void playGuide(GuideType gtype, int step, Once<> ended = {});

protected:
    void onShow() override;
    void onClose() override;
    double playHide() override;
    void onExit() override;
    void onScreenResize() override { adapt(); }
    bool closesOnBack() const override;

private:
    void adapt();
    void start();

    const bool isFromSidebar_;
    bool playBgmFlag_ = false;
    AlbumHeader header_{*this};
    AlbumSetList sets_{*this};
    AlbumChecks checks_{*this};
};
