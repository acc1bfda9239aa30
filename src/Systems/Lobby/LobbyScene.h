#pragma once

#include "src/UI/CoverableScene.h"

class ScrollView;
class Value;

/// The lobby: between header and footer the advert carousel, and below it the themes to scroll through with
/// the sidebar at their right. The themes take the room that adverts and sidebar leave.
class LobbyScene : public CoverableScene {
public:
    LobbyScene();

private:
    void onEnter() override;
    void arrange();
    Node& place(const char* name, Rect box);
    void fillThemes();
    void scrollToTheme(const Value& themeId);
    void makeReady();

    Node& ui_;
    ScrollView& themes_;
    bool hasSidebar_ = false;
    std::vector<std::shared_ptr<Node>> ready_; // keep the pictures of what may open next
};
