/*
 * Turns a plain node into a theme's icon: `on` finds or attaches the controller, and setTheme then
 * builds the picture, the lock and the button from the theme's record.
 */
#include "src/Systems/Lobby/ThemeIconCtrl.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/CreatorUITools.h"

// `on` asks for the controller by this name and casts the result, so both strings must stay the
// same.
static const auto themeIconCtrlEntry = ClassRegistry::entryOf<ThemeIconCtrl>("Systems/Lobby/ThemeIconCtrl");

ThemeIconCtrl& ThemeIconCtrl::on(Node& node)
{
    auto* known = node.component<ThemeIconCtrl>();
    return known ? *known : static_cast<ThemeIconCtrl&>(addController(node, "Systems/Lobby/ThemeIconCtrl"));
}

void ThemeIconCtrl::setTheme(const Value& theme, bool entersOnTap)
{
    int theme_id = LobbyThemeControl::idOf(theme);
    // Clearing first allows another call on the same node, for instance to show a new lock state.
    getRoot().removeAllChildren();
    getRoot().setSize(kSize);
    Node& icon = getRoot().add(CreatorUITools::getInstance().createUi("lobby/ui/theme_icon"));
    icon.setPosition(kSize.width / 2, kSize.height / 2);
    Node& root = icon.need("root");
    root.need<Sprite>("poster").setPicture(LobbyThemeControl::iconOf(theme_id));
    for (const char* name : {"level_tag", "level_label", "lock"})
        root.need(name).setVisible(!LobbyThemeControl::isUnlocked(theme));
    root.need<Label>("level_label").setText("LEVEL " + theme["need_level"].toText());

    auto& button = root.need<Button>("btn");
    button.setVisible(entersOnTap);
    button.setPressedNode(root);
    button.setClickRange(12); // else it scrolls the lobby
    // Keeps only the id. enterTheme checks the lock at the tap, so a level gained since then
    // counts.
    button.onClick([theme_id] { LobbyThemeControl::getInstance().enterTheme(theme_id); });
}
