/*
 * Builds the fixed stack of layers for a theme visit, centres them again when the screen changes
 * size, and tells first the theme and then SlotUIManager when the scene ends.
 */
#include "src/SlotGameTheme/core/PlayScene.h"

#include "engine/scene/Screen.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/SlotGameTheme/core/SlotUIManager.h"
#include "src/UI/Popup/HandsFree.h"

namespace {

/// From the back to the front.
constexpr const char* LAYERS[] = {"content", "theme_top",         "header",
                                  "footer",  "footer_header_top", "loadding"};
constexpr int kAboveDialogs = 1000;

} // namespace

PlayScene::PlayScene(int themeid, std::string from) : CoverableScene("PlayScene"), from_(std::move(from))
{
    mark("themeid", themeid);
    for (const char* name : LAYERS) add(std::make_shared<Node>()).setName(name);
    add(std::make_shared<HandsFree>(), kAboveDialogs);
    fitScreen();
    EventCenter::registerObjectEvent(
        EVENTNAMES::SYSTEM::SCREEN_RESIZE, [this](const Value&) { fitScreen(); }, *this);
}

void PlayScene::fitScreen()
{
    // The lookup is not checked for null, so each layer in LAYERS must stay in the scene under its
    // name.
    for (const char* name : LAYERS) getLayerNode(name)->setPosition(Screen::center());
    // The constructor calls this before `theme` is set, hence the null check; a theme that was
    // left is not laid out again.
    if (theme && !theme->isLeft()) theme->adaptToScreen();
}

void PlayScene::onExit()
{
    if (theme) theme->onSceneGone();
    SlotUIManager::getInstance().onSceneGone();
}
