#include "src/Systems/Lobby/LobbyScene.h"

#include "engine/Button.h"
#include "engine/Screen.h"
#include "src/Systems/CommonUI/Banner.h"
#include "src/UI/CreatorUITools.h"

LobbyScene::LobbyScene() : Scene("LobbyScene")
{
    Node& ui = add(CreatorUITools::getInstance().createUi("lobby/ui/lobby"));
    ui.setPosition(Screen::center());
    ui.need<Button>("root.poster").onClick([] { Banner::show("Grimvale opens its gates soon!"); });
}
