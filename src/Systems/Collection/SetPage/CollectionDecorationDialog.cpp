/*
 * Shows a set's scene fitted to the screen's width over a dark mask. Taps close it only from
 * onShow until the exit starts, because the click area is hidden outside that time.
 */
#include "engine/scene/Screen.h"
#include "src/Systems/Collection/SetPage/CollectionScene.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/Popup/PopupAnimation.h"

namespace {

/// A set's scene over the screen's whole width. A tap closes it. Its opener has the set's package.
class CollectionDecorationDialog : public CreatorNode {
public:
    explicit CollectionDecorationDialog(const Value& params)
        : CreatorNode("collection/ui/collection_decoration"), holder_(root().need("node_decoration")),
          maskClick_(onClick("root.mask_click", [this] { hide(); }))
    {
        isPlayCommonMusicShow = isPlayCommonMusicClose = false;
        maskClick_.setVisible(false);
        int set_idx = static_cast<int>(params["set_idx"].integer(1));
        auto& scene = holder_.add(std::make_shared<CollectionScene>(set_idx));
        // Without card 8 its list is empty and the pointer stays null, which the later steps test
        // for.
        if (set_idx == 4 && !scene.piecesOf(8).empty()) starSprt_ = scene.piecesOf(8).back();
    }

protected:
    void playShow() override { PopupAnimation::popWin_5(root(), {.delay = 1 / 60.0, .duration = 0.1}); }

    void onShow() override
    {
        onScreenResize();
        need("mask").stopAll(); // the usual fade ends at a lighter shade
        showMask(true, 1 / 60.0, 255);
        maskClick_.setVisible(true);
        if (!starSprt_) return;
        starSprt_->setOpacity(0);
        starSprt_->run(sequence(delay(10 / 60.0), fadeIn(0.1)));
    }

    void onScreenResize() override
    {
        // Dividing by the dialog's own scale cancels it: a width of 1280 at scale 2 gives a side
        // of 640, and the scene of 630 is enlarged by 640/630.
        float side = Screen::width() / scale().x;
        holder_.setScale(side / CollectionScene::kSide);
        holder_.setPosition(-side / 2, -side / 2);
    }

    double playHide() override
    {
        maskClick_.setVisible(false);
        if (starSprt_) {
            // A quick tap may come during the fade-in, which would otherwise run against the
            // fade-out.
            starSprt_->stopAll();
            starSprt_->run(fadeOut(1 / 60.0));
        }
        return PopupAnimation::popExitWin_4(root(), {.duration = 0.1});
    }

private:
    Node& holder_;
    Button& maskClick_;
    Node* starSprt_ = nullptr; // appears after the rest of the scene
};

const Popup<CollectionDecorationDialog> decorationPopup("collection_decoration_popup", {"collection"});

} // namespace
