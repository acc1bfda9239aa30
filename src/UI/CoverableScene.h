#pragma once

#include "engine/scene/Stage.h"

#include <set>

namespace EVENTNAMES::SYSTEM {
/// {is_show, from_tag}: false when a dialog covers the whole scene, true when it no longer does.
inline constexpr const char* UPDATE_BACKGROUND_SHOW = "SYSTEM.UPDATE_BACKGROUND_SHOW";
} // namespace EVENTNAMES::SYSTEM

/// A scene that the player stays in: the lobby, a theme or the coin pusher. It draws nothing behind its
/// dialogs while one of them covers the screen; all of it keeps running.
class CoverableScene : public Scene {
public:
    explicit CoverableScene(std::string_view name);

    /// A dialog tells that it covers the running scene, or no longer does.
    static void cover(const std::string& from_tag, bool covers);
    /// Call when a dialog appears that will cover the scene: what was there stays until all the dialog's
    /// pictures are, and then fades. The dialog itself must not fade in, since pictures are awaited only
    /// where they can be seen.
    static void reveal(Node& dialog);
    /// Frees the layouts, pictures and skeletons that nobody holds. Those of closed screens would otherwise
    /// pile up; the scene does it every two minutes.
    static void forgetUnused();

    void visit(Canvas& canvas, const Transform& parent, const Paint& inherited) override;

private:
    std::set<std::string> covers_; // by `from_tag`
};
