#pragma once

#include "engine/scene/Node.h"

#include <optional>

/// Holds the game while something covers the screen. Whatever does has one for as long, so that the game goes
/// on once the last has ended, however it ended.
///
/// Beneath each of them the slot theme stands still (ThemePause). An advert, a payment sheet and the loading
/// mark also lie over the dialogs: these stand still then, and the queue opens no other.
class ScreenCover {
public:
    enum class Over { Theme, Dialogs };
    explicit ScreenCover(Over over);
    ~ScreenCover();
    ScreenCover(const ScreenCover&) = delete;
    ScreenCover& operator=(const ScreenCover&) = delete;

    static bool isOverDialogs();
    /// Holds a theme that has begun beneath a cover.
    static void holdNewTheme();

private:
    Over over_;
};

/// For a node that covers the screen until it is gone, or until end().
class CoveringNode : public Component {
public:
    explicit CoveringNode(ScreenCover::Over over) : cover_(std::in_place, over) {}
    void end() { cover_.reset(); }

private:
    std::optional<ScreenCover> cover_;
};
