#pragma once

#include "src/Systems/ActivitySidebar/Tips/SidebarTipsGroupView.h"

class Button;
class ProgressBar;

/// The panel of tips beside the sidebar: slides in and out, and has the close button with its ring.
class SidebarTipsNode : public Node {
public:
    enum class Reason { Feature, Win, Destroy };
    static constexpr double kRingSeconds = 3;

    /// `setTipsBtnState` is told after each slide whether the panel waits outside for a feature's end.
    explicit SidebarTipsNode(std::function<void(bool)> setTipsBtnState);

    /// An empty queue closes the panel.
    void setDataList(const SidebarTipsQueue::Records& queue, bool is_delete);
    /// Does nothing while the panel has no tips.
    void show();
    void hide(Reason reason);
    /// Closes the panel and takes its tips out of the queue.
    void destroy();
    bool fIsShow() const { return isShow; }
    /// Null while the panel is closed.
    const SidebarTipsGroupView* getGroup() const { return isClosed_ ? nullptr : group.get(); }

    void startCloseBtnProgress();
    void hideCloseBtnProgress();

private:
    void onSlidOut(Reason reason);
    void setTouchEnabled(bool canClose);

    std::function<void(bool)> setTipsBtnState_;
    Handle<Button> closeBtn;
    Handle<ProgressBar> ring_;
    Handle<SidebarTipsGroupView> group; // stays for the slide after a closing
    bool isShow = false, isClosed_ = true;
};
