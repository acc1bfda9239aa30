#include "src/Themes/GrimvaleScenery/FreeType.h"

#include "engine/draw/Sprite.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

void dressMoreFreeGames(const Node& popup, int type)
{
    const ThemeHost& host = ThemeHost::getInstance();
    host.setPicture(dynamic_cast<Sprite&>(*popup.findDeep("panel")),
                    host.config("free_popup_bg_config")[type]);
    host.setFreePicture(dynamic_cast<Sprite&>(*popup.findDeep("ribbon")), "counter_img_bg", type);
}

} // namespace grimvale
