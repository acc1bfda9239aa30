/*
 * Runs the game's frames around two roots: the current scene and an overlay that stays above it
 * across scene changes. frame() moves time on for transfers, workers, timers, nodes and sound;
 * draw() then paints the scene clipped to the picture and the overlay over the whole window.
 * idle() uses spare time for transfers and finished work, and clear() brings everything back to an
 * empty stage.
 */
#include "engine/scene/Stage.h"

#include "engine/audio/Sound.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Scheduler.h"
#include "engine/core/Workers.h"
#include "engine/draw/Canvas.h"
#include "engine/io/Http.h"
#include "engine/scene/Crossfade.h"
#include "engine/scene/Rehearsal.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Surround.h"

Scene::Scene(std::string_view name)
{
    setName(name);
    // Anchored at the lower left, so that at position (0, 0) the scene's own space is that of the
    // world.
    setAnchor(0, 0);
    setSize({Screen::width(), Screen::height()});
}

Stage& Stage::shared()
{
    static Stage stage;
    return stage;
}

Stage::Stage() : overlay_(std::make_shared<Scene>("overlay"))
{
    // The overlay has no parent that would enter it, and without this nothing in it would run.
    overlay_->enter();
}

void Stage::clear()
{
    touches_.cancelAll();
    touches_ = {};
    // Null lets the old scene exit without beginning a crossfade.
    runScene(nullptr);
    Crossfade::drop();
    Rehearsal::drop();
    overlay_->exit();
    overlay_ = std::make_shared<Scene>("overlay");
    overlay_->enter();
    Http::shared().cancelAll();
    Workers::shared().clear();
    Scheduler::shared().clear();
    Sound::shared().stopAll();
}

void Stage::runScene(std::shared_ptr<Scene> scene)
{
    // Comes before the change, while the old scene is still in place and running.
    if (scene) Crossfade::begin();
    touches_.cancelAll();
    // Kept here until it has exited. Its onExit() already finds the new scene on the stage, though
    // not yet entered.
    auto old = std::move(scene_);
    scene_ = std::move(scene);
    if (old) old->exit();
    if (scene_) scene_->enter();
}

void Stage::frame(double seconds)
{
    ++frameNumber_;
    Crossfade::frame(seconds);
    Rehearsal::frame(seconds);
    Http::shared().poll();
    Workers::shared().deliver(Clock::isVirtual());
    Scheduler::shared().update(seconds);
    Ticker::shared().update(seconds);
    Sound::shared().update(seconds);
}

void Stage::idle(double seconds)
{
    constexpr double kGlance = 0.0005; // at the transfers, while workers are busy too
    Http& http = Http::shared();
    Workers& workers = Workers::shared();
    double end = Clock::real() + seconds;
    // Ends early when neither side has work. The time left is measured from a fixed end, so the
    // rounds do not add up to more than was given.
    for (double left = seconds; left > 0 && !(http.isIdle() && workers.isIdle());
         left = end - Clock::real()) {
        // Waits on whichever side is busy. With both busy and 4 ms left it polls for 0.5 ms, then
        // delivers what the workers have finished.
        if (http.isIdle())
            workers.waitFor(left);
        else
            http.pollFor(workers.isIdle() ? left : std::min(left, kGlance));
        http.poll();
        workers.deliver(false);
    }
}

void Stage::draw(Canvas& canvas)
{
    drawnFrame_ = frameNumber_;
    // The overlay may cover the whole window, also what lies beside the picture.
    Size window = Screen::window();
    // The window's lower left and upper right in design points. They reach beyond the picture
    // where bars are: a 1000 x 1000 window showing 720 x 1000 points spans x from -140 to 860.
    Vec2 low = Screen::fromWindow(0, window.height), high = Screen::fromWindow(window.width, 0);
    canvas.begin({low.x, low.y, high.x - low.x, high.y - low.y}, {0, 0, window.width, window.height});
    canvas.pushClip(Screen::bounds());
    Rehearsal::draw(canvas);
    errors::guard("draw", [&] { Crossfade::drawScene(canvas); });
    canvas.popClip();
    Surround::fillSides();
    errors::guard("draw", [&] { overlay_->visit(canvas, {}, {}); });
    canvas.end();
}

void Stage::onResized()
{
    Crossfade::drop();
    // Only the two roots get the new size here; what lies in them can follow through setSize() or
    // `resized`, which is called last and finds the roots resized.
    for (Scene* root : {scene_.get(), overlay_.get()})
        if (root) root->setSize({Screen::width(), Screen::height()});
    if (resized) errors::guard("resize", resized);
}
