#pragma once

#include "engine/scene/Node.h"

/// For the content of a page, or a dialog directly inside it, that wants to know when it is on show.
class ActivityCenterPage {
public:
    virtual ~ActivityCenterPage() = default;
    virtual void onActivityCenterShow() {}
    virtual void onActivityCenterHide() {}
};

/// Shows one of several pages at a time, fades between them and tells of swipes. Pages lie around its middle,
/// and shrink where they would not fit into its box.
class PageHost : public Node {
public:
    /// `swiped` gets 1 for the next page and -1 for the one before.
    explicit PageHost(std::function<void(int step)> swiped);

    /// Returns the page, which is hidden. A CreatorNode is embedded as by showInActivityCenter().
    Node& addPage(const std::shared_ptr<Node>& content);
    /// Fades the page in and the one before out. Without a page, a picture says that one is loading.
    void showPage(Node* page);
    /// Tells the page on show that the screen is going.
    void leave();
    void removePages();
    /// False makes the touch that is under way no swipe.
    void armSwipe(bool isArmed) { isArmed_ = isArmed; }

    void setSize(Size size) override;

private:
    void fit(Node& page) const;

    Node &pages_, &loading_;
    Handle<Node> shown_;
    bool isArmed_ = true;
};
