#pragma once

#include "src/Systems/CommonUI/CommonGuideNode.h"
#include "src/UI/Popup/CreatorNode.h"

/// Base of the popups that point at the ladder's header with one step of a guide. They close at a tap, after
/// five seconds, or at once when there is no header.
class ChallengeHeaderGuide : public CreatorNode {
public:
    void show(double delay = 0) override;

protected:
    struct Step {
        int number;
        Vec2 tip, countdown; // from the header's origin
    };
    explicit ChallengeHeaderGuide(const Step& step);

    /// The tip begins to pop in, and has done so.
    virtual void onTipPlaced() {}
    virtual void onTipShown() {}
    void onClose() override { guide_node.endGuide(); }

private:
    void showNext();
    void playShow() override;
    void onShow() override { showMask(true, 0.2, 0); } // the guide has a sheet of its own
    double playHide() override;

    Step step_;
    CommonGuideNode& guide_node;
};
