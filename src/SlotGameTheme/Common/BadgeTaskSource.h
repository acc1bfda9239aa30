#pragma once

#include "src/Common/CurrentScene.h"

/// Implemented by the controller of a slot theme that brings badge tasks of its own.
class BadgeTaskSource {
public:
    virtual ~BadgeTaskSource() = default;
    /// Six tasks, in the form of the badges' task table.
    virtual Value getBadgeTaskConfig() const = 0;

    /// The tasks of the theme that is played; null when it brings none.
    static Value ofRunningTheme()
    {
        auto theme = CurrentScene::getThemeCtl<BadgeTaskSource>();
        return theme ? theme->getBadgeTaskConfig() : Value();
    }
};
