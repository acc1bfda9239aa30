#include "engine/scene/Screen.h"
#include "src/Common/ClassRegistry.h"
#include "src/SlotGameTheme/Common/BaseSlotView.h"

namespace grimvale {

namespace {

constexpr double kFullHeight = 990;     // of the content, from the reels' lower edge to the jackpot's upper
constexpr double kCompactHeight = 846;  // with the jackpot beside the characters
constexpr double kCompactScale = 0.74;  // the most at which the open sidebar has room beside the reels
constexpr double kLeastFullScale = 0.7; // below it, the compact arrangement has clearly larger reels
constexpr double kLeastHeadroom =
    95; // for the chest's indicator, which the compact arrangement has at its left
constexpr double kMostHeadroom = 310; // with more, the title would sink behind the jackpot

struct Placement {
    Vec2 position;
    float scale = 1;
};
const struct {
    const char* path;
    Placement full, compact;
} kArrangement[] = {
    {"bonus_node.node0", {{0, 442}}, {{147, 300}, 0.6f}}, // clear of the sidebar
    {"wolf_node", {}, {{-9, 80}, 0.62f}},
    {"wheel_node2", {}, {{0, -128}, 0.92f}},
    {"notice_place", {{-57, 300}}, {{-233, 236}, 0.9f}},
};
constexpr float kCompactTipShift = 40;
constexpr float kHorizon = 240;        // above the middle, both of the content and of the land's pictures
constexpr float kCompactHorizon = 150; // leaves room for roofs and sky below the header

/// The content stands on the footer. Short screens, as a tablet's, get a compact arrangement with larger
/// reels; on very tall ones the content stays near the header.
class MainView : public BaseSlotView {
public:
    using BaseSlotView::BaseSlotView;

    void initThemeAdaption() override
    {
        fitContent(kFullHeight);
        double band = getLayoutResult()["distance"].number();
        bool isCompact = band - kLeastHeadroom < kFullHeight * kLeastFullScale;
        double headroom = band - kFullHeight;
        if (isCompact)
            fitContent(std::max(kCompactHeight, band / kCompactScale));
        else if (headroom < kLeastHeadroom)
            fitContent(kFullHeight * band / (band - kLeastHeadroom));
        else if (headroom > kMostHeadroom)
            fitContent(kFullHeight, headroom - kMostHeadroom);
        arrange(isCompact);
        fitLand(isCompact ? kCompactHorizon : kHorizon);
        fitPopups();
    }

private:
    Node& content() const { return mainThemeScene().need("down_node.down_node"); }
    void fitContent(double height, double lift = 0);
    void arrange(bool isCompact);
    void fitLand(float horizonInContent);
    void fitPopups();
};

/// Fits `height` points, counted from the content's lower edge, into the free band, `lift` points above the
/// footer.
void MainView::fitContent(double height, double lift)
{
    const char* type = height == kFullHeight ? "down" : "middle"; // other heights fill the band
    Value band{{"delta_bottom", lift}, {"adaptation_solution", Value::list({Value::list({0, type})})}};
    Value adapt_config{{"theme_height", height},
                       {"to_center_delta", (kFullHeight - height) / 2},
                       {"have_rank", band},
                       {"no_rank", band}};
    adaptThemePosAndScale2({{"adapt_config", adapt_config}});
}

void MainView::arrange(bool isCompact)
{
    for (const auto& [path, full, compact] : kArrangement) {
        const Placement& placement = isCompact ? compact : full;
        content().need(path).setPosition(placement.position);
        content().need(path).setScale(placement.scale);
    }
    for (const char* holder : {"base_tip_node", "free_tip_node"})
        for (const auto& banner : content().need(holder).children())
            banner->setPosition(isCompact ? kCompactTipShift : 0, 0);
}

/// The land reaches to the edges of the screen, and its horizon stays behind the characters.
void MainView::fitLand(float horizonInContent)
{
    Node& land = mainThemeScene().need("theme_bg");
    float horizon = content().toWorld({0, horizonInContent}).y, half = land.need("main").height() / 2;
    float scale =
        std::max({1.f, horizon / (half + kHorizon), (Screen::height() - horizon) / (half - kHorizon)});
    land.setScale(scale);
    land.setPosition(mainThemeScene().fromWorld({Screen::center().x, horizon - kHorizon * scale}));
}

/// Popups have their place between header and footer.
void MainView::fitPopups()
{
    constexpr float kHeight = 860, kMiddle = 46; // of a popup, from its origin
    Value lines = getLayoutResult();
    auto top = static_cast<float>(lines["ref_top_y"].number());
    auto bottom = static_cast<float>(lines["ref_bottom_y"].number());
    float scale = std::min(1.f, (top - bottom) / kHeight);
    Node& popups = mainThemeScene().need("dialog_layer");
    popups.setPosition(
        popups.parent()->fromWorld({popups.toWorld({}).x, (top + bottom) / 2 - kMiddle * scale}));
    popups.setScale(scale);
}

const ClassRegistry::Entry mainViewEntry("Themes/Grimvale/MainView", [](const Value& data, const Once<>&) {
    return std::make_shared<MainView>(data["path"].text());
});

} // namespace

} // namespace grimvale
