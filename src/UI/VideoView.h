#pragma once

#include "engine/scene/Node.h"

/// A video that the platform (`Sdk::Kind::Video`) plays above the game, at this node's place. It keeps its
/// aspect ratio, takes no touches, and stops when the node leaves the scene. Not used yet; see
/// docs/waiting.md.
class VideoView : public Node {
public:
    struct Request {
        std::string fileName;
        Handle<Node> parent;
        Size size;                         // in pixels of the window
        Vec2 pos;                          // of the centre, in the parent's space
        bool isRetain = false;             // the view stays after the end
        std::function<void()> endCallFunc; // called when the video has played to its end
    };

    /// Returns the view, or null with a log line when the file or the parent is missing.
    static std::shared_ptr<VideoView> playVideo(const Request& request);

private:
    void play(const Request& request);
    void onExit() override;

    int number_ = 0; // identifies the view to the platform
};
