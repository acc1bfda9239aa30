/*
 * Asks the platform to play a video over the game and to stop it when the view leaves the scene.
 * playVideo() checks the request, adds the view to its parent and starts it; the platform's answer
 * then runs the caller's function and removes the view unless it is to be retained. The number
 * given in play() ties the later stop to the same video.
 */
#include "src/UI/VideoView.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/scene/Screen.h"
#include "platform/sdk/Sdk.h"

namespace {

/// A box of this size around a point of the world, in pixels from the window's upper left corner.
Value nativeFrame(Vec2 center, Size size)
{
    Rect game = Screen::pixels();
    float x = game.x + center.x / Screen::width() * game.width;
    // The game's y grows upwards and the window's downwards, hence the `1 -`. With the game's area
    // at x 100 and 800 wide, a point in the middle lands at 500, and a box 200 wide starts at 400.
    float y = game.y + (1 - center.y / Screen::height()) * game.height;
    return {{"x", x - size.width / 2},
            {"y", y - size.height / 2},
            {"width", size.width},
            {"height", size.height}};
}

} // namespace

std::shared_ptr<VideoView> VideoView::playVideo(const Request& request)
{
    bool exists = Files::exists(request.fileName), hasParent = static_cast<bool>(request.parent);
    if (!exists || !hasParent) {
        logs::error(format("Video error,fileName,FileExist,parentValid %s %s %s", request.fileName.c_str(),
                           exists ? "true" : "false", hasParent ? "true" : "false"));
        return nullptr;
    }
    auto view = std::make_shared<VideoView>();
    view->setPosition(request.pos);
    // Added first, because play() takes the frame from the view's place in the world.
    request.parent->add(view).play(request);
    return view;
}

void VideoView::play(const Request& request)
{
    // Counts up for the whole run, so a late stop for one view cannot hit another.
    static int views = 0;
    number_ = ++views;
    // The answer comes later, so it holds a copy of the request and a handle that does not keep
    // the view alive.
    auto ended = [view = Handle<Node>(*this), request](bool isCompleted, const Value&) {
        if (!isCompleted || !view || !view->parent()) return;
        if (request.endCallFunc) request.endCallFunc();
        // Checked again, since the caller's function may have removed the view.
        if (view && !request.isRetain) view->removeFromParent();
    };
    Value video = {{"view", number_},
                   {"file", Files::find(request.fileName)},
                   {"frame", nativeFrame(toWorld({}), request.size)}};
    Sdk::of(Sdk::Kind::Video).call("play", video, ended);
}

void VideoView::onExit()
{
    Sdk::of(Sdk::Kind::Video).call("stop", {{"view", number_}});
}
