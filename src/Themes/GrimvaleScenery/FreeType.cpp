/*
 * Changes popups that are already built, looking up their parts by name. The parts must exist and
 * have the expected type, as they are used without a test and a dynamic_cast to a reference throws
 * on another type.
 */
#include "src/Themes/GrimvaleScenery/FreeType.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Themes/GrimvaleScenery/ThemeHost.h"

namespace grimvale {

void dressMoreFreeGames(const Node& popup, int type)
{
    const ThemeHost& host = ThemeHost::getInstance();
    host.setPicture(dynamic_cast<Sprite&>(*popup.findDeep("panel")),
                    host.config("free_popup_bg_config")[type]);
    // The ribbon takes its picture from the same list as the background of the free spin counter.
    host.setFreePicture(dynamic_cast<Sprite&>(*popup.findDeep("ribbon")), "counter_img_bg", type);
}

void dressFreeGamesEnd(const Node& popup, double coins)
{
    // After a win the popup stays as it was built.
    if (coins > 0) return;
    constexpr const char* kGoOn = "#theme_resource/theme12002/textures/popup/btn_go.png";
    dynamic_cast<Label&>(*popup.findDeep("title")).setText("GOOD TRY!");
    auto& line = dynamic_cast<Label&>(*popup.findDeep("you_won"));
    line.setText("NO WIN THIS TIME");
    line.setPosition({0, -20}); // where the sum is left out
    popup.findDeep("plate")->setVisible(false);
    popup.findDeep("num")->setVisible(false);
    dynamic_cast<Button&>(*popup.findDeep("btn_main")).setPictures(kGoOn, kGoOn, kGoOn);
}

} // namespace grimvale
