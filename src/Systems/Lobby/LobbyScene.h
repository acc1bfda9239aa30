#pragma once

#include "engine/scene/Stage.h"

class ScrollView;

/// The lobby, as it lies on the screen: header, jackpots, the themes to scroll through, footer.
class LobbyScene : public Scene {
public:
    LobbyScene();

private:
    void fillThemes();
    void addSideButtons(Node& content, Vec2 corner);
    Node& addTheme(Node& content, const Value& theme, bool isBig, Vec2 corner);
    void fit();

    Node& ui_;
    ScrollView& themes_;
};
