#include "src/Systems/Lobby/LobbyScene.h"

#include "engine/draw/Sprite.h"
#include "engine/scene/Screen.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/CommonUI/Features.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/Systems/Lobby/LobbyFooter.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/Systems/Lobby/ThemeIconCtrl.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr int kBonusPool = 999;
constexpr const char* kJackpots[] = {"grand", "major", "minor"};

constexpr float kMargin = 11, kGap = 12, kSpaceAbove = 128, kSpaceBelow = 24; // above: the jackpots
constexpr size_t kColumns = 3;

struct SideButton {
    const char* feature;
    const char* words;
    const char* icon;
};
constexpr SideButton kSideButtons[] = {
    {"wheel", "WHEEL", "side_wheel"},
    {"events", "GIFTS", "side_gift"},
    {"perks", "PERKS", "side_perks"},
    {"hero", "HEROES", "side_hero"},
};

Node& build(Node& parent, const char* layout)
{
    return parent.add(CreatorUITools::getInstance().createUi(std::string("lobby/ui/") + layout));
}

} // namespace

LobbyScene::LobbyScene()
    : Scene("LobbyScene"), ui_(build(*this, "lobby")),
      themes_(ui_.need("list_node").add(std::make_shared<ScrollView>()))
{
    fillThemes();
    for (const char* level : kJackpots) {
        auto& value = ui_.need<Label>("top_node." + std::string(level) + ".value");
        JackpotControl::getInstance().configJackpotUI(kBonusPool, level, {}, value);
    }
    add(std::make_shared<LobbyFooter>());
    HeaderFooterControl::getInstance().openLobby(*this);
    fit();
    EventCenter::registerObjectEvent(
        EVENTNAMES::SYSTEM::SCREEN_RESIZE, [this](const Value&) { fit(); }, *this);
    // A lobby that opened without the server's answer gets its themes when they are told.
    EventCenter::registerObjectEvent(
        EVENTNAMES::LOBBY::THEMES_KNOWN, [this](const Value&) { fillThemes(); }, *this);
    BackKey::listen(*this, [] { PopupController::getInstance().popupDialogDirectly("exit"); });
}

// --- Themes ---

/// From the top down: the first theme's poster with buttons beside it, then the others in rows.
void LobbyScene::fillThemes()
{
    Node& content = themes_.content();
    content.removeAllChildren();
    std::vector<Value> themes;
    for (const Value& theme : LobbyThemeControl::getInstance().themeInfo().list()) themes.push_back(theme);
    if (themes.empty()) return;

    // Places are counted down from the content's top, and turned around once its height is known.
    float y = -kSpaceAbove;
    Node& first = addTheme(content, themes.front(), true, {kMargin, y});
    addSideButtons(content, {kMargin + first.width(), y});
    y -= first.height() + kGap;
    Node& headline = build(content, "headline");
    headline.setPosition(Screen::kDesignWidth / 2, y - 22);
    y -= 52;
    float height = 0;
    for (size_t i = 1; i < themes.size(); ++i) {
        size_t column = (i - 1) % kColumns;
        if (column == 0 && i > 1) y -= height + kGap;
        float step = (Screen::kDesignWidth - 2 * kMargin + kGap) / kColumns;
        Node& icon = addTheme(content, themes[i], false, {kMargin + static_cast<float>(column) * step, y});
        height = icon.height();
    }
    float whole = -y + height + kSpaceBelow;
    for (const auto& child : content.children()) child->setPosition(child->x(), child->y() + whole);
    themes_.setContentSize({Screen::kDesignWidth, whole});
}

Node& LobbyScene::addTheme(Node& content, const Value& theme, bool isBig, Vec2 corner)
{
    Node& place = content.add(std::make_shared<Node>());
    place.setName("theme_" + theme["theme_id"].toText());
    place.setAnchor(0, 1);
    place.setPosition(corner);
    ThemeIconCtrl::on(place).setTheme(theme, isBig);
    return place;
}

void LobbyScene::addSideButtons(Node& content, Vec2 corner)
{
    constexpr float kStep = 118;
    float x = (corner.x + Screen::kDesignWidth) / 2, y = corner.y - kStep / 2;
    for (const SideButton& side : kSideButtons) {
        Node& button = build(content, "side_button");
        button.setName(std::string("side_") + side.feature);
        button.setPosition(x, y);
        Node& root = button.need("root");
        root.need<Sprite>("icon").setPicture("#lobby/textures/lobby/" + std::string(side.icon) + ".png");
        root.need<Label>("label").setText(side.words);
        auto& touch = root.need<Button>("btn");
        touch.setPressedNode(root);
        touch.onClick([feature = side.feature] { Features::open(feature); });
        y -= kStep;
    }
}

// --- The screen's shape ---

void LobbyScene::fit()
{
    auto& bars = HeaderFooterControl::getInstance();
    float top = bars.getCurHeader()->getHeaderReferenceInfo().y, bottom = 120; // the footer's upper edge
    ui_.setPosition(Screen::center());
    ui_.need("back_node").setScale(std::max(1.0f, Screen::height() / 1600));
    ui_.need("top_node").setPosition(0, top - Screen::height() / 2);
    ui_.need("list_node").setPosition(0, bottom - Screen::height() / 2);
    themes_.setAnchor(0.5f, 0);
    themes_.setSize({Screen::width(), top - bottom});
    need("footer").setPosition(Screen::width() / 2, 0);
}
