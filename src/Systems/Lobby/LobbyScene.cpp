#include "src/Systems/Lobby/LobbyScene.h"

#include "engine/core/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/scene/Rehearsal.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/widgets/ScrollView.h"
#include "src/Common/ThemeIds.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/Activities.h"
#include "src/Ports/Sidebar.h"
#include "src/SlotGameTheme/Common/BaseSlotLoadingView.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/Systems/Lobby/LobbyFooter.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/Systems/Lobby/ThemeIconCtrl.h"
#include "src/Systems/Lobby/ThemePoster.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/PopupController.h"

#include <array>

namespace {

constexpr float kMargin = 11, kGap = 12;
constexpr float kFooterHeight = 120, kBonusAboveFooter = 34;
constexpr float kAdvertHeight = 180, kSidebarWidth = 134;

constexpr std::array kOpenedMost = {"cash_bonus/ui/cash_bonus", "store/ui/store_main",
                                    "activity_center/ui/dialog", "inbox/ui/inbox",
                                    "collection/ui/collection_main"};

} // namespace

LobbyScene::LobbyScene()
    : CoverableScene("LobbyScene"), ui_(add(CreatorUITools::getInstance().createUi("lobby/ui/lobby"))),
      themes_(ui_.need("list_node").add(std::make_shared<ScrollView>()))
{
    add(std::make_shared<LobbyFooter>());
    HeaderFooterControl::getInstance().openLobby(*this);
    for (const char* event : {EVENTNAMES::SYSTEM::SCREEN_RESIZE, EVENTNAMES::LOBBY::REFRESH_ADV})
        EventCenter::registerObjectEvent(
            event, [this](const Value&) { arrange(); }, *this);
    // A lobby that opened without the server's answer gets its themes when they are told. The reply to a spin
    // that the player did not wait for can unlock some.
    for (const char* event : {EVENTNAMES::LOBBY::THEMES_KNOWN, EVENTNAMES::USER::LEVEL})
        EventCenter::registerObjectEvent(
            event, [this](const Value&) { fillThemes(); }, *this);
    EventCenter::registerObjectEvent(
        EVENTNAMES::LOBBY::SCROLL_TO_THEME, [this](const Value& wanted) { scrollToTheme(wanted["themeId"]); },
        *this);
    BackKey::listen(*this, [] { PopupController::getInstance().popupDialogDirectly("exit"); });
}

/// Only now, as the adverts and the sidebar ask which scene is running.
void LobbyScene::onEnter()
{
    arrange();
    run(sequence(delay(1), call([this] { makeReady(); })));
}

/// The pictures of what players open most are decoded before they tap it: first of all the slot theme whose
/// poster they see, then one screen after the other.
void LobbyScene::makeReady()
{
    size_t number = ready_.size();
    if (number > kOpenedMost.size() || !Stage::shared().isSeen()) return;
    auto& layouts = CreatorUITools::getInstance();
    auto screen = std::make_shared<Node>();
    if (number == 0) {
        auto theme = static_cast<int>(LobbyThemeControl::getInstance().themeInfo()[1]["theme_id"].integer());
        std::string picture = BaseSlotLoadingView::pictureOf(ThemeIds::checkThemeID(theme));
        if (Files::exists(picture)) screen->add(std::make_shared<Sprite>(picture));
    } else if (layouts.hasLayout(kOpenedMost[number - 1])) { // else it is not fetched yet
        layouts.createUi(kOpenedMost[number - 1], *screen);
    }
    ready_.push_back(screen);
    add(screen).setPosition(Screen::center()); // what lies outside the screen is not drawn
    screen->setVisible(false);
    Rehearsal::of(*screen, [this, screen] {
        screen->removeFromParent();
        makeReady();
    });
}

void LobbyScene::arrange()
{
    float top = HeaderFooterControl::getInstance().getCurHeader()->getHeaderReferenceInfo().y;
    float width = Screen::kDesignWidth;
    ui_.setPosition((Screen::width() - width) / 2, 0);
    ui_.need("back_node").setPosition(width / 2, Screen::height() / 2);
    ui_.need("back_node").setScale(std::max(1.0f, Screen::height() / 1600));
    need("footer").setPosition(Screen::width() / 2, 0);

    Rect strip{kMargin, top - kGap - kAdvertHeight, width - 2 * kMargin, kAdvertHeight};
    ui_.need("adv_node").removeAllChildren();
    // Neither adverts nor sidebar may take the themes down when they fail.
    errors::guard("lobby adverts", [&] {
        if (Ports::Activities::fillLobbyAdverts(place("adv_node", strip))) top = strip.y;
    });
    themes_.setAnchor(0, 0);
    themes_.setPosition(0, kFooterHeight);
    themes_.setSize({themes_.width(), top - kFooterHeight});
    Node& column = place("sidebar_node", {width - kSidebarWidth, kFooterHeight + kGap, kSidebarWidth,
                                          top - kFooterHeight - 2 * kGap});
    auto makeRoom = [self = Handle(*this)](bool isTaken) { // the sidebar goes on to the themes
        if (!self) return;
        self->hasSidebar_ = isTaken;
        self->fillThemes();
    };
    errors::guard("lobby sidebar", [&] { Ports::Sidebar::fillLobbySidebar(column, makeRoom); });
    fillThemes();
}

Node& LobbyScene::place(const char* name, Rect box)
{
    Node& node = ui_.need(name);
    node.setAnchor(0, 0);
    node.setPosition(box.x, box.y);
    node.setSize({box.width, box.height});
    return node;
}

/// The first theme's poster, where it has one, and below it the icons of the others in rows. The poster fills
/// the view but for the first row.
void LobbyScene::fillThemes()
{
    constexpr Size kIcon = ThemeIconCtrl::kSize;
    themes_.setSize({Screen::kDesignWidth - (hasSidebar_ ? kSidebarWidth : 0), themes_.height()});
    Node& content = themes_.content();
    content.removeAllChildren();
    std::vector<Value> themes;
    for (const Value& theme : LobbyThemeControl::getInstance().themeInfo().list()) themes.push_back(theme);

    // Places are counted down from the content's top, and turned around once its height is known.
    float y = -kGap, width = themes_.width() - 2 * kMargin;
    auto put = [&](std::shared_ptr<Node> node, const Value& theme, float x) -> Node& {
        node->setName("theme_" + theme["theme_id"].toText());
        node->setAnchor(0, 1);
        node->setPosition(x, y);
        return content.add(node);
    };
    if (!themes.empty() && ThemePoster::canShow(themes.front())) {
        float height = themes_.height() - kGap - kBonusAboveFooter;
        if (themes.size() > 1) height = std::max(height - kIcon.height - kGap, height / 2 + kIcon.height / 2);
        put(std::make_shared<ThemePoster>(themes.front(), Size{width, height}), themes.front(), kMargin);
        y -= height + kGap;
        themes.erase(themes.begin());
    }
    auto columns = static_cast<size_t>((width + kGap) / (kIcon.width + kGap));
    float cell = width / static_cast<float>(columns);
    for (size_t i = 0; i < themes.size(); ++i) {
        float x = kMargin + cell * static_cast<float>(i % columns) + (cell - kIcon.width) / 2;
        ThemeIconCtrl::on(put(std::make_shared<Node>(), themes[i], x)).setTheme(themes[i], true);
        if (i % columns == columns - 1 || i == themes.size() - 1) y -= kIcon.height + kGap;
    }
    float whole = std::max(themes_.height(), -y - kGap + kBonusAboveFooter);
    for (const auto& child : content.children()) child->setPosition(child->x(), child->y() + whole);
    themes_.setContentSize({themes_.width(), whole});
}

/// Without such a theme, to the first one.
void LobbyScene::scrollToTheme(const Value& themeId)
{
    Node* theme = themes_.content().find("theme_" + themeId.toText());
    float offset = theme ? themes_.content().height() - theme->y() - kGap : 0;
    themes_.scrollTo(std::min(offset, themes_.range()), 0.4);
}
