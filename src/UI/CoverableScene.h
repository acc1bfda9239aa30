#pragma once

#include "engine/scene/Stage.h"

/// A scene that the player stays in: the lobby, a theme or the coin pusher. It draws nothing behind a dialog
/// that fills the screen; all of it keeps running.
class CoverableScene : public Scene {
public:
    explicit CoverableScene(std::string_view name);

    /// Frees the layouts, pictures and skeletons that nobody holds. Those of closed screens would otherwise
    /// pile up; the scene does it every two minutes.
    static void forgetUnused();

    void visit(Canvas& canvas, const Transform& parent, const Paint& inherited) override;
};
