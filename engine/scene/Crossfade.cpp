#include "engine/scene/Crossfade.h"

#include "engine/core/Log.h"
#include "engine/draw/BackgroundDecoding.h"
#include "engine/draw/RenderTarget.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"

#include <utility>

namespace {

struct LastPicture {
    std::shared_ptr<RenderTarget> picture;
    std::shared_ptr<RenderTarget> spare; // of the last change: a new one would hold up the frame
    double opacity = 0, coveredFor = 0, patience = 0;
    int draws = 0; // since it was taken: from the second on, what takes its place is drawn behind it
    Handle<Scene> drawnScene;
    int64_t drawnFrame = 0;
};
LastPicture& lastPicture()
{
    static LastPicture last;
    return last;
}

/// Otherwise nobody sees the change.
bool wasDrawnLately(const Scene& scene)
{
    constexpr int kLately = 10; // frames
    return lastPicture().drawnScene.get() == &scene &&
           Stage::shared().frameNumber() - lastPicture().drawnFrame <= kLately;
}

} // namespace

void Crossfade::begin(double patience)
{
    LastPicture& last = lastPicture();
    last.patience = patience;
    last.coveredFor = 0;
    last.draws = 0;
    bool isCovered = last.picture && last.opacity == 1;
    Scene* scene = Stage::shared().scene();
    if (isCovered || !scene || !wasDrawnLately(*scene)) return;
    last.picture = std::exchange(last.spare, nullptr);
    if (last.picture)
        last.picture->clear();
    else
        last.picture = std::make_shared<RenderTarget>(Size{Screen::width(), Screen::height()});
    last.picture->setPosition(Screen::center());
    errors::guard("last picture", [&] { last.picture->render(*scene); });
    last.opacity = 1;
}

bool Crossfade::isCovering()
{
    return lastPicture().picture != nullptr;
}

void Crossfade::frame(double seconds)
{
    constexpr double kFade = 0.25, kLongest = 0.8, kSlowFrame = 1 / 30.0;
    constexpr double kUnseen = 0.05; // then nobody draws
    LastPicture& last = lastPicture();
    if (!last.picture) return;
    last.patience -= seconds;
    // After a tap, the first frame has also lasted as long as what comes next took to build.
    last.coveredFor += last.draws > 0 ? seconds : std::min(seconds, kSlowFrame);
    bool isWhole = last.draws > 1 && BackgroundDecoding::isWhole();
    if (last.coveredFor > (last.draws > 0 ? kLongest : kUnseen)) isWhole = true;
    if (last.opacity == 1 && (last.patience > 0 || !isWhole)) return;
    last.opacity -= std::min(seconds, kSlowFrame) / kFade;
    if (last.opacity <= 0) last.spare = std::exchange(last.picture, nullptr);
}

void Crossfade::drawScene(Canvas& canvas)
{
    LastPicture& last = lastPicture();
    Scene* scene = Stage::shared().scene();
    last.drawnFrame = Stage::shared().frameNumber();
    last.drawnScene = scene ? Handle<Scene>(*scene) : Handle<Scene>();
    if (!last.picture) {
        if (scene) scene->visit(canvas, {}, {});
        return;
    }
    // The frame that took the picture and built what comes next has had enough to do.
    if ((++last.draws > 1 || last.opacity < 1) && scene) {
        BackgroundDecoding behindIt;
        scene->visit(canvas, {}, {});
    }
    last.picture->setOpacity(static_cast<int>(255 * last.opacity));
    last.picture->visit(canvas, {}, {});
}

void Crossfade::drop()
{
    lastPicture().picture = lastPicture().spare = nullptr;
}
