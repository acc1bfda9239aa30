#include "src/Systems/HeaderFooter/HeaderFooterControl.h"

#include "engine/scene/Screen.h"
#include "src/Common/CurrentScene.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Ports/Services.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/SlotGameTheme/core/PlayScene.h"

namespace {

Value placeOf(Vec2 point)
{
    return {{"x", point.x}, {"y", point.y}};
}

std::shared_ptr<BaseSlotControl> runningTheme()
{
    auto* scene = dynamic_cast<PlayScene*>(Stage::shared().scene());
    return scene ? scene->theme : nullptr;
}

} // namespace

HeaderFooterControl::HeaderFooterControl()
{
    auto answer = [this](const char* name, std::function<Value(const Value&)> provider) {
        Services::provideValue(name, *this, std::move(provider));
    };
    answer("HeaderFooterControl.isInFG", [](const Value&) {
        auto theme = runningTheme();
        return Value(theme && theme->isInFG());
    });
    Services::provideAction("HeaderFooterControl.enterTheme", *this,
                            [this](const Value& data) { openTheme(*data["scene"].object<PlayScene>()); });
    Services::provideAction("HeaderFooterControl.leaveTheme", *this, [](const Value&) {
        if (auto theme = runningTheme()) theme->onExit();
    });
    answer("HeaderFooterControl.getThemeAdaptInfo", [this](const Value&) {
        Vec2 top{0, Screen::height()}, bottom;
        if (header_) top = header_->getHeaderReferenceInfo();
        if (footer_) bottom = footer_->getFooterReferenceInfo();
        return Value{{"header_pos", placeOf(top)}, {"footer_pos", placeOf(bottom)}};
    });
    answer("HeaderFooterControl.getSpinePath", [](const Value& request) {
        return Value("header_footer_v2/style1/spines/" + request["name"].text());
    });
    Services::provideAction("HeaderFooterControl.setEnterThemeLoading", *this,
                            [this](const Value& isLoading) { isEnterThemeLoading_ = isLoading.boolean(); });
    answer("HeaderFooterControl.isEnterThemeLoading",
           [this](const Value&) { return Value(isEnterThemeLoading_); });
    answer("footer.betText", [this](const Value&) { return footer_ ? Value(footer_->betText()) : Value(); });
    EventCenter::registerObjectEvent(
        EVENTNAMES::SYSTEM::SCREEN_RESIZE, [this](const Value&) { fit(); }, *this);
}

GameHeader& HeaderFooterControl::openLobby(Node& scene)
{
    footer_ = {};
    return addHeader(scene, GameHeader::Place::Lobby);
}

void HeaderFooterControl::openTheme(PlayScene& scene)
{
    addHeader(*scene.getLayerNode("header"), GameHeader::Place::Theme);
    footer_ =
        Handle<SlotFooter>(scene.getLayerNode("footer")->add(std::make_shared<SlotFooter>(scene.theme)));
    fit();
    scene.theme->setHeader(*header_);
    scene.theme->setFooter(*footer_);
}

GameHeader& HeaderFooterControl::addHeader(Node& layer, GameHeader::Place place)
{
    GameHeader& header = layer.add(std::make_shared<GameHeader>(place));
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
        bool isInLayer = !dynamic_cast<Scene*>(node.parent());
        node.setPosition(Vec2{0, y} + (isInLayer ? Vec2{} : Screen::center()));
    };
    if (header_) place(*header_, edge);
    if (footer_) place(*footer_, -edge);
}

double HeaderFooterControl::unshownCoins() const
{
    double coins = header_ ? header_->levelUpCoins() : 0;
    for (const UserLevel::Bonus& bonus : User::getInstance().levelUpQueue()) coins += bonus.coins;
    return coins;
}

void HeaderFooterControl::takeBalance(const Value& coins) const
{
    if (coins.exists()) User::getInstance().setCoins(coins.toNumber() - unshownCoins());
}
