/*
 * Shows a theme's own large poster with its jackpot and a play button, fitted to the size it is
 * given. The constructor's order matters: the layout brings the nodes that all later steps look
 * up, and arrange computes every place from the size set before it. A tap hands over to
 * LobbyThemeControl.
 */
#include "src/Systems/Lobby/ThemePoster.h"

#include "engine/widgets/Button.h"
#include "src/Controllers/Jackpot/JackpotControl.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"

namespace {

std::string posterLayout(const Value& theme)
{
    return "lobby/ui/poster_" + std::to_string(LobbyThemeControl::idOf(theme));
}

} // namespace

// To be asked before a poster is made, as the constructor itself does not check for the layout.
bool ThemePoster::canShow(const Value& theme)
{
    return LobbyThemeControl::isUnlocked(theme) &&
           CreatorUITools::getInstance().hasLayout(posterLayout(theme));
}

ThemePoster::ThemePoster(const Value& theme, Size size)
{
    int theme_id = LobbyThemeControl::idOf(theme);
    CreatorUITools::getInstance().createUi(posterLayout(theme), *this);
    setSize(size);
    arrange();
    bringToLife();

    auto& grand = need<Label>("window.stage.jackpot_node.value");
    if (auto* meter = JackpotControl::getInstance().configJackpotUI(theme_id, "grand", {}, grand))
        meter->fitTo(grand.width());
    auto& button = need<Button>("btn");
    button.setPressedNode(need("play_node"));
    button.setClickRange(12); // else it scrolls the lobby
    button.onClick([theme_id] { LobbyThemeControl::getInstance().enterTheme(theme_id); });
}

/// From the bottom up: the play button, the highlights where there is room for them, and the stage.
void ThemePoster::arrange()
{
    constexpr float kFrame = 15.5f, kFullWidth = 698;
    constexpr float kPlayHeight = 150, kHighlightsHeight = 220, kStageHeight = 790;
    constexpr float kStageHorizon = 330, kSkyHorizon = 290; // above the origins of stage and sky
    Vec2 middle{width() / 2, height() / 2};
    for (const char* name : {"frame", "btn", "window"}) {
        need(name).setPosition(middle);
        need(name).setSize(size());
    }
    Node& window = need("window");
    window.setSize({width() - 2 * kFrame, height() - 2 * kFrame});
    float x = window.width() / 2, widest = width() / kFullWidth;

    // A height of 720 gives a scale of 0.8 and 120 for the button; below 630 the scale stays at
    // 0.7. The button lies outside the window, hence the added frame in its place.
    float playScale = std::clamp(height() / 900, 0.7f, 1.0f), below = kPlayHeight * playScale;
    need("play_node").setPosition(middle.x, kFrame + below / 2);
    need("play_node").setScale(playScale);

    Node& highlights = window.need("highlights");
    // Highlights show only if the stage keeps at least 0.9 of its full-width scale. At a width of
    // 698 and a full-size button the window must be 150 + 220 + 711 = 1081 high.
    highlights.setVisible(window.height() >= below + (kHighlightsHeight + 0.9f * kStageHeight) * widest);
    highlights.setPosition(x, below);
    highlights.setScale(widest);
    if (highlights.isVisible()) below += kHighlightsHeight * widest;

    float room = window.height() - below, scale = std::min(widest, room / kStageHeight);
    // A third of the spare height goes below the stage, the rest above: with 90 to spare it stands
    // 30 higher.
    float foot = below + (room - kStageHeight * scale) / 3;
    window.need("stage").setPosition(x, foot);
    window.need("stage").setScale(scale);
    Node& sky = window.need("poster");
    float skyY = foot + kStageHorizon * scale - kSkyHorizon;
    // The first value brings the horizons of sky and stage together; the second is the least
    // height at which the sky still reaches the window's top.
    sky.setPosition(x, std::max(skyY, window.height() - sky.height() / 2));
}

/// The picture's parts move a little, each in its own time.
void ThemePoster::bringToLife()
{
    // Parts that a theme's layout lacks are skipped. The way back is the exact opposite of the way
    // out, so a part does not drift: the mist goes 60 aside in 7 seconds and returns in 7.
    auto sway = [this](const char* name, Vec2 way, double seconds) {
        Node* node = need("window.stage").find(name);
        if (!node) return;
        auto go = eased(ease::sineInOut, moveBy(seconds, way));
        auto back = eased(ease::sineInOut, moveBy(seconds, way * -1));
        node->run(forever(sequence(go, back)));
    };
    sway("mist", {60, 0}, 7);
    sway("moon", {0, 8}, 4);
    sway("owl", {0, 10}, 1.7);
    ActionTools::respirationNode(need("play_node"));
}
