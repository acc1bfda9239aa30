#pragma once

#include "src/SlotGameTheme/core/SlotDataManager.h"

class ThemeBaseViewControl;

/// A part of a theme on the older base with a job of its own. The theme's control owns it.
class ThemeBaseViewControlDelegate {
public:
    explicit ThemeBaseViewControlDelegate(ThemeBaseViewControl& theme) : theme_(theme) {}
    ThemeBaseViewControlDelegate(const ThemeBaseViewControlDelegate&) = delete;
    virtual ~ThemeBaseViewControlDelegate() = default;

protected:
    ThemeBaseViewControl& theme() const { return theme_; }
    static SlotDataManager& data() { return SlotDataManager::getInstance(); }

private:
    ThemeBaseViewControl& theme_;
};
