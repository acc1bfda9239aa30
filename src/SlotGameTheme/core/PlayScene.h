#pragma once

#include "src/UI/CoverableScene.h"

#include <string>

class BaseSlotControl;

/// The scene of a visit to a slot theme, with a layer for everything that is shown in it. Each layer's origin
/// is the middle of the screen.
class PlayScene : public CoverableScene {
public:
    /// `from` says where the player came from: "lobby", "quest", ...
    PlayScene(int themeid, std::string from);

    const std::string& from() const { return from_; }
    /// "content", "theme_top", "header", "footer", "footer_header_top" or "loadding"; null for any other.
    Node* getLayerNode(std::string_view name) const { return find(name); }

    /// The controller of the visit.
    std::shared_ptr<BaseSlotControl> theme;

private:
    void onExit() override;
    void fitScreen();

    std::string from_;
};
