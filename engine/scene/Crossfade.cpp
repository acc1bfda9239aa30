/*
 * Covers a change of scene with a picture of the old one. begin() renders the current scene into a
 * target, drawScene() puts that picture over the new scene, and frame() holds it until the new
 * scene is ready and then lowers its opacity. They share one LastPicture, in which a set `picture`
 * means that the cover is still there. drawScene() also notes which scene it drew, and begin()
 * relies on that to tell whether there is anything to take a picture of.
 */
#include "engine/scene/Crossfade.h"

#include "engine/core/Log.h"
#include "engine/draw/BackgroundDecoding.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/RenderTarget.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"

#include <utility>

namespace {

struct LastPicture {
    std::shared_ptr<RenderTarget> picture;
    std::shared_ptr<RenderTarget> spare; // of the last change: a new one would hold up the frame
    double opacity = 0, delay = 0;
    Patience patience;
    bool isWhole = false, isCut = false;
    int draws = 0; // since it was taken: from the second on, what takes its place is made ready
    Handle<Scene> drawnScene;
};
LastPicture& lastPicture()
{
    static LastPicture last;
    return last;
}

} // namespace

void Crossfade::begin(double delay)
{
    LastPicture& last = lastPicture();
    last.delay = delay;
    last.patience = {};
    last.isCut = false;
    // This also voids the old isWhole: frame() reads it only when draws is above 1, and by then
    // drawScene() has set it anew.
    last.draws = 0;
    bool isCovered = last.picture && last.opacity == 1;
    Scene* scene = Stage::shared().scene();
    bool isSeen = Stage::shared().isSeen() && last.drawnScene.get() == scene;
    // A picture at full opacity stays, as the scene behind it has not been shown yet. One that is
    // already fading is replaced.
    if (isCovered || !scene || !isSeen) return;
    last.picture = std::exchange(last.spare, nullptr);
    if (last.picture)
        last.picture->clear();
    else
        last.picture = std::make_shared<RenderTarget>(Size{Screen::width(), Screen::height()});
    last.picture->setPosition(Screen::center());
    errors::guard("last picture", [&] { last.picture->render(*scene); });
    last.opacity = 1;
}

void Crossfade::cut()
{
    // Asked before begin(), which may take a picture itself. If a picture was there already, the
    // usual fade is kept.
    bool isChangingScene = isCovering();
    begin();
    lastPicture().isCut = !isChangingScene;
}

bool Crossfade::isCovering()
{
    return lastPicture().picture != nullptr;
}

void Crossfade::frame(double seconds)
{
    constexpr double kFade = 0.25, kSlowFrame = 1 / 30.0;
    LastPicture& last = lastPicture();
    if (!last.picture) return;
    last.delay -= seconds;
    bool isReady =
        (last.draws > 1 && last.isWhole) || last.patience.isOver(seconds) || !Stage::shared().isSeen();
    // The wait applies only at full opacity; once the fade has begun, nothing holds it up.
    if (last.opacity == 1 && (last.delay > 0 || !isReady)) return;
    // A long frame counts as 1/30 second at most, which takes off about 0.13, so a fade lasts at
    // least 8 frames. A cut takes off the whole 1 at once.
    last.opacity -= last.isCut ? 1 : std::min(seconds, kSlowFrame) / kFade;
    if (last.opacity <= 0) last.spare = std::exchange(last.picture, nullptr);
}

void Crossfade::drawScene(Canvas& canvas)
{
    LastPicture& last = lastPicture();
    Scene* scene = Stage::shared().scene();
    last.drawnScene = scene ? Handle<Scene>(*scene) : Handle<Scene>();
    if (!last.picture) {
        if (scene) scene->visit(canvas, {}, {});
        return;
    }
    // At full opacity the picture hides the scene, so drawing it starts with the fade.
    if (scene && last.opacity < 1) scene->visit(canvas, {}, {});
    last.picture->setOpacity(static_cast<int>(255 * last.opacity));
    last.picture->visit(canvas, {}, {});
    // The frame that took the picture and built what comes next has had enough to do.
    if (!scene || last.opacity < 1 || ++last.draws <= 1) return;
    BackgroundDecoding behindIt;
    last.isWhole =
        BackgroundDecoding::isWholeAfter([&] { canvas.drawUnseen([&] { scene->visit(canvas, {}, {}); }); });
}

void Crossfade::drop()
{
    // Lets go of both targets, so the next begin() that takes a picture makes a new one.
    lastPicture().picture = lastPicture().spare = nullptr;
}
