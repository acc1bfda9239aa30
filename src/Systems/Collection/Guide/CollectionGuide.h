#pragma once

#include "src/Systems/Collection/CollectionGuideSteps.h"
#include "src/UI/LiftedNodes.h"
#include "src/UI/Popup/CreatorNode.h"

struct CollectionGuideStep;

/// The collection's tutorials. A step dims the host screen, lifts what it explains and shows a bubble.
///
///     guide_ = CollectionGuide::create(root().need("node_guide"), *this);
///     guide_->playIntroduction(GuideType::card_extra, 1, [this] { goOn(); });
///
/// The steps find their nodes by name in the host's root(); CollectionGuideScript.cpp lists them. A lifted
/// node keeps its coordinates but not its path, so a host binds the nodes that it updates beforehand.
class CollectionGuide : public Node {
public:
    /// `node` has the children `mask`, `content` and `btn_next`. It owns the guide, which replaces an earlier
    /// one there.
    static CollectionGuide& create(Node& node, CreatorNode& parent);
    CollectionGuide(Node& node, CreatorNode& parent);

    /// `callback` runs once when the run ends, also when a step does not find its node. It is dropped with
    /// the host. A "card" run from step 3 on waits for the set page's GUIDE_MASK and GUIDE_NEXT_STEP.
    void playIntroduction(GuideType gtype, int start_step, Once<> callback = {});

protected:
    void onExit() override { clearActiveFlag(); }

private:
    void onClickNextGuide();
    void nextGuide();
    void showStep(const CollectionGuideStep& step);
    void showBubble(const CollectionGuideStep& step, Node& subject);
    void addCountDown(Node& bubble);
    void showGradually(Node& node);
    void startHandAction(Node& target);
    void showMask(bool value);
    void handlePreNode();
    void finish();
    void endQuietly();
    void stopRun();
    void clearActiveFlag();
    void sendRecord(const char* type) const;

    Node &node_, &mask_, &contentNode_;
    Button& btnNext_;
    CreatorNode& parent_;

    GuideType gtype_ = GuideType::card;
    int index_ = 0; // the step to show next
    bool isPlaying_ = false, allowClick_ = true;
    Once<> callback_;
    LiftedNodes lifted_;
    Handle<Node> bubble_, spineHand_;
};
