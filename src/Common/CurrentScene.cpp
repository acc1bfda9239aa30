/*
 * Names the current scene and keeps one value about the previous theme in a Singles object,
 * outside the scenes.
 */
#include "src/Common/CurrentScene.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Singles.h"

namespace {

struct PreviousTheme {
    Value data;
};

} // namespace

std::string CurrentScene::getCurSceneName()
{
    // Both tests are false without a scene, so the pointer is not null here.
    return isInLobby() || inTheme() ? Stage::shared().scene()->name() : "";
}

void CurrentScene::savePrevThemeData(const Value& data)
{
    logs::debug("savePrevThemeData " + json::write(data));
    Singles::get<PreviousTheme>().data = data;
}

Value CurrentScene::getPrevThemeData()
{
    return Singles::get<PreviousTheme>().data;
}

void CurrentScene::clearPrevThemeData()
{
    Singles::get<PreviousTheme>().data = {};
}
