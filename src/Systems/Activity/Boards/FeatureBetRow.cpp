/*
 * Puts an event's switch, with its icon and boost text, into a row of the bet board. The switch is
 * built by a static method that needs no row, so other screens can place the same one. When it is
 * turned on, the player gets a banner or the sidebar's tip, depending on where he is.
 */
#include "src/Systems/Activity/Boards/FeatureBetRow.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Common/CurrentScene.h"
#include "src/Systems/Activity/ActivityBase/SwitchButtonComponent.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/Systems/Activity/MiniGame/FeatureBoardController.h"
#include "src/UI/Banner.h"
#include "src/UI/CreatorUITools.h"

FeatureBetRow::FeatureBetRow(FeatureBoardController& event) : event_(event)
{
    CreatorUITools::getInstance().createUi("game_boards/ui/bet_row", *this);
    setName("feature_row");
    need<Sprite>("icon").setPicture(event.getIconPath());
    BoardKit::fitInto(need("icon"), 92);
    need<Label>("text").setText(event.features().boostText);
    addSwitch(need("switch_node"), event);
}

bool FeatureBetRow::isDue() const
{
    return event_.canPlay();
}

Node& FeatureBetRow::addSwitch(Node& parent, FeatureBoardController& event)
{
    Node& holder = parent.add(CreatorUITools::getInstance().createUi("game_boards/ui/boost_switch"));
    holder.setName("boost_switch");
    auto changed = [&event](bool, bool isOn, bool isToggled) {
        // Turning it off, or a change that is no toggle, gets no answer. With the event's main
        // dialog open the text comes as a banner, and otherwise the tip comes only in a theme.
        if (!isToggled || !isOn) return;
        if (event.tryGetRecordMainDialog()) return Banner::show(event.features().boostText);
        if (CurrentScene::inTheme()) event.showSwitchTip();
    };
    holder.attach(std::make_shared<SwitchButtonComponent>(event, changed)).initUI();
    return holder;
}
