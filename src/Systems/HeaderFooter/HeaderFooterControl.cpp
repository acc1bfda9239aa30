/*
 * Creates the header and footer for each scene, keeps them at the screen's edges, and answers
 * other systems through ports. Only handles are kept, because the nodes belong to the scene, so
 * each answer has a fallback for when they are absent. A theme gets its header first, then its
 * footer, and both are handed to it once they are in place.
 */
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"

#include "engine/scene/Screen.h"
#include "engine/widgets/Button.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/Feature.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Ports/Clash.h"
#include "src/Ports/HeaderFooter.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/SlotGameTheme/core/PlayScene.h"
#include "src/UI/BackKey.h"

namespace {

// Null when the current scene is not a play scene, as in the lobby, so callers must test the
// result.
std::shared_ptr<BaseSlotControl> runningTheme()
{
    auto* scene = dynamic_cast<PlayScene*>(Stage::shared().scene());
    return scene ? scene->theme : nullptr;
}

} // namespace

const Feature<HeaderFooterControl> headerFooterFeature;

HeaderFooterControl::HeaderFooterControl()
{
    namespace ports = Ports::HeaderFooter;
    ports::enterTheme.provide(*this, &HeaderFooterControl::openTheme);
    // The band between footer and header in world coordinates. A missing footer leaves it open
    // down to 0, a missing header up to the screen's height.
    ports::getThemeAdaptInfo.provide(*this, [this] {
        return ports::FreeBand{footer_ ? footer_->getFooterReferenceInfo().y : 0,
                               header_ ? header_->getHeaderReferenceInfo().y : Screen::height()};
    });
    ports::setEnterThemeLoading.provide(*this, [this](bool isLoading) { isEnterThemeLoading_ = isLoading; });
    ports::isEnterThemeLoading.provide(*this, [this] { return isEnterThemeLoading_; });
    ports::isInFG.provide(*this, [] {
        auto theme = runningTheme();
        return theme && theme->isInFG();
    });
    ports::betText.provide(*this, [this] { return footer_ ? footer_->betText() : ""; });
    ports::unshownCoins.provide(*this, &HeaderFooterControl::unshownCoins);
    ports::payUnshownCoins.provide(*this, [this] {
        if (header_) header_->payLevelUpCoins();
    });
    ports::getSpinePath.provide(
        *this, [](const std::string& name) { return "header_footer_v2/style1/spines/" + name; });
    onEvent(EVENTNAMES::SYSTEM::SCREEN_RESIZE, [this](const Value&) { fit(); });
}

void HeaderFooterControl::leaveTheme()
{
    // The theme is looked up when the callback runs and not before the question, since the scene
    // may have changed in between.
    Ports::Clash::askBeforeLeaving([] {
        if (auto theme = runningTheme()) theme->onExit();
    });
}

GameHeader& HeaderFooterControl::openLobby(Node& scene)
{
    // The lobby has no footer. Clearing the handle keeps the one of the last theme from being
    // placed or asked.
    footer_ = {};
    return addHeader(scene, GameHeader::Place::Lobby);
}

void HeaderFooterControl::openTheme(PlayScene& scene)
{
    addHeader(*scene.getLayerNode("header"), GameHeader::Place::Theme);
    footer_ =
        Handle<SlotFooter>(scene.getLayerNode("footer")->add(std::make_shared<SlotFooter>(scene.theme)));
    // addHeader has fitted already, but before this footer existed.
    fit();
    auto& leave = header_->need<Button>("lobby_node.enter_btn");
    BackKey::listen(scene, [&leave] { BackKey::tap(leave); }); // after all that is open
    scene.theme->setHeader(*header_);
    scene.theme->setFooter(*footer_);
}

GameHeader& HeaderFooterControl::addHeader(Node& layer, GameHeader::Place place)
{
    GameHeader& header = layer.add(std::make_shared<GameHeader>(place));
    // Must be set before fit, which places whatever the handles hold.
    header_ = Handle<GameHeader>(header);
    fit();
    User::getInstance().setHeader(*header_);
    return header;
}

/// To the screen's upper and lower edge. The origin of a theme's layers is the middle of the screen.
void HeaderFooterControl::fit()
{
    float edge = Screen::height() / 2;
    auto place = [](Node& node, float y) {
        // A node directly in a scene counts from the corner, so the centre is added. At a height
        // of 720 the header's y is 360 in a layer and 360 + 360 = 720 in a scene, and the footer's
        // -360 and 0.
        bool isInLayer = !dynamic_cast<Scene*>(node.parent());
        node.setPosition(Vec2{0, y} + (isInLayer ? Vec2{} : Screen::center()));
    };
    if (header_) place(*header_, edge);
    if (footer_) place(*footer_, -edge);
}

double HeaderFooterControl::unshownCoins() const
{
    double coins = header_ ? header_->levelUpCoins() : 0;
    // The tip holds the reward it is showing and the queue those still to come: 500 on show with
    // 200 and 300 waiting gives 1000.
    for (const UserLevel::Bonus& bonus : User::getInstance().levelUpQueue()) coins += bonus.coins;
    return coins;
}
