#include "src/SlotGameTheme/core/PlayScene.h"

#include "engine/Screen.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"

PlayScene::PlayScene(int themeid, std::string from) : Scene("PlayScene"), from_(std::move(from))
{
    mark("themeid", themeid);
    // From the back to the front.
    for (const char* name : {"content", "theme_top", "header", "footer", "footer_header_top", "loadding"}) {
        Node& layer = add(std::make_shared<Node>());
        layer.setName(name);
        layer.setPosition(Screen::center());
    }
}

void PlayScene::onExit()
{
    if (theme) theme->onSceneGone();
}
