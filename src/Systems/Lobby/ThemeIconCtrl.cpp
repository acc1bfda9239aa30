#include "src/Systems/Lobby/ThemeIconCtrl.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"
#include "src/Config/ThemeList.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"

static const auto themeIconCtrlEntry = ClassRegistry::entryOf<ThemeIconCtrl>("Systems/Lobby/ThemeIconCtrl");

namespace {

std::string posterOf(int theme_id)
{
    return "lobby/ui/poster_" + std::to_string(theme_id);
}

/// The picture's parts move a little, each in its own time.
void bringToLife(Node& window)
{
    auto sway = [&window](const char* name, Vec2 way, double seconds) {
        Node* node = window.find(name);
        if (!node) return;
        auto go = eased(ease::sineInOut, moveBy(seconds, way));
        auto back = eased(ease::sineInOut, moveBy(seconds, way * -1));
        node->run(forever(sequence(go, back)));
    };
    sway("mist", {60, 0}, 7);
    sway("moon", {0, 8}, 4);
    sway("owl", {0, 10}, 1.7);
}

} // namespace

ThemeIconCtrl& ThemeIconCtrl::on(Node& node)
{
    auto* known = node.component<ThemeIconCtrl>();
    return known ? *known : static_cast<ThemeIconCtrl&>(addController(node, "Systems/Lobby/ThemeIconCtrl"));
}

void ThemeIconCtrl::setTheme(const Value& theme, bool isBig)
{
    int theme_id = static_cast<int>(theme["theme_id"].toNumber());
    getRoot().removeAllChildren();
    if (isBig && CreatorUITools::getInstance().hasLayout(posterOf(theme_id)))
        showPoster(theme_id);
    else
        showIcon(theme);
    Node& root = *getRoot().children().front()->find("root");
    getRoot().setSize(root.size());
    getRoot().children().front()->setPosition(root.width() / 2, root.height() / 2);
    auto& button = root.need<Button>("btn");
    button.setPressedNode(root);
    button.setClickRange(12); // else it scrolls the lobby
    button.onClick([theme_id] { LobbyThemeControl::getInstance().enterTheme(theme_id); });
}

void ThemeIconCtrl::showPoster(int theme_id)
{
    Node& poster = getRoot().add(CreatorUITools::getInstance().createUi(posterOf(theme_id)));
    Node& root = poster.need("root");
    bringToLife(root.need("window"));
    ActionTools::respirationNode(root.need("play_node"));
}

void ThemeIconCtrl::showIcon(const Value& theme)
{
    Node& icon = getRoot().add(CreatorUITools::getInstance().createUi("lobby/ui/theme_icon"));
    Node& root = icon.need("root");
    if (const ThemeEntry* known = findTheme(static_cast<int>(theme["theme_id"].toNumber())))
        root.need<Sprite>("poster").setPicture("lobby/nopack/poster_" + std::string(known->resourceId) +
                                               ".png");
    bool isSoon = theme["soon"].boolean(), isLocked = !LobbyThemeControl::isUnlocked(theme);
    for (const char* name : {"soon", "soon_label"}) root.need(name).setVisible(isSoon || isLocked);
    root.need("lock").setVisible(isLocked && !isSoon);
    if (!isSoon) root.need<Label>("soon_label").setText("LEVEL " + theme["unlock_level"].toText());
}
