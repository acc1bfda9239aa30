#pragma once

#include "src/Systems/CommonRewards/Prize.h"
#include "src/UI/Popup/CreatorNode.h"

/// Base of the passes' dialogs that pay many rewards with one button. The prize flies from its cells, the
/// dialog steps aside for the screens of cards and stamps, and then it closes. Its result is true once the
/// prize has come.
class PassCollectDialog : public CreatorNode {
protected:
    /// `pause` is the time between the prize's landing and those screens.
    PassCollectDialog(std::string_view layout, RewardChain::Options chain, double pause);

    /// Adds the COLLECT button. `cells` holds a node named like each reward.
    void initCollectBtn(Node& holder, Node& cells);
    virtual void sendCollect(Once<Prize> answered) = 0;
    /// From the tap until the last reward has been shown, or the request has failed.
    bool isCollecting() const { return isCollecting_; }

    double playHide() override { return hideSelfFlag ? 0 : CreatorNode::playHide(); }

private:
    void onClickCollect();
    void setCollecting(bool isCollecting);
    void handOut(const Prize& prize);
    void startHandleProcess(const Value& reply);
    void handleProcessEnd();
    void hideSelf();

    RewardChain::Options chain_;
    double pause_;
    Button* button_ = nullptr;
    Node* cells_ = nullptr;
    bool isCollecting_ = false, hideSelfFlag = false;
};
