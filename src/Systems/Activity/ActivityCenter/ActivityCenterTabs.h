#pragma once

#include "engine/widgets/ScrollView.h"

class CreatorToggleBtn;

/// The events center's strip of tabs, which scrolls when they do not fit. Tabs count from 1.
class ActivityCenterTabs : public ScrollView {
public:
    explicit ActivityCenterTabs(std::function<void(int tap)> chosen);

    void setTabs(const std::vector<std::string>& captions);
    /// Marks the tab, and scrolls until its neighbours are in view too.
    void select(int tap);
    void setRed(int tap, bool isRed);
    void enableTabs(bool isEnabled);
    /// The tab bursts and the others close its gap; then `gone` is called.
    void removeTab(int tap, std::function<void()> gone);

private:
    void arrange(double seconds);

    std::function<void(int)> chosen_;
    CreatorToggleBtn& toggles_;
    std::vector<Handle<Node>> tap_list;
};
