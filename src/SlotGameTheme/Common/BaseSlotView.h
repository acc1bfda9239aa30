#pragma once

#include "src/SlotGameTheme/Common/ThemeFit.h"
#include "src/SlotGameTheme/core/ThemeViews.h"

/// A theme's main layout, fitted between header and footer. The theme's configuration says how
/// (`adapt_config`), or else the layout, in the `adaptConfig` of its "adapt_node". Themes may derive their
/// own.
///
/// In the layout, "down_node" is what is scaled and moved; its origin is the middle of the theme's content.
class BaseSlotView : public ThemeMainView {
public:
    explicit BaseSlotView(const std::string& ui_path);

    Node& mainThemeScene() const override { return *mainThemeScene_; }
    /// Holds the whole layout; effects of the whole screen act on it.
    Node& getShakyNode() const { return *shakyNode_; }
    void initThemeAdaption() override;
    Value getLayoutResult() const override { return layoutResult_; }
    /// The theme configuration's `adaptConfig`, or the default: `show_height` and `default_scale`.
    static Value getMyAdaptInfo();
    /// Where ripples start when their request names no point; by default the middle of the screen.
    virtual std::optional<Vec2> getWareWorldPos() const { return {}; }

protected:
    /// Fits by `adapt_config`, `top_logo` and `have_rank` of `config`; the theme supplies those that it
    /// lacks.
    void adaptThemePosAndScale2(const Value& config = {}, bool placesLogo = false);
    /// Fits as the layout says; does nothing when it has no `adaptConfig`.
    void adaptThemePosAndScale3();
    /// After a "down" fit: places the content by the middle of the free band instead. Ignores other fits.
    void fixAdaptOfDown();
    /// Called at the end of each fit.
    virtual void dealOtherThemeAdapt(const ThemeFit& /*fit*/, bool /*have_rank*/) {}
    /// Calls back at the end of each touch anywhere on the screen. Nodes below still get the touch.
    static void addSkipEventListener(Node& skipEventNode, std::function<void()> skipCurProcess);

    /// Goes between the content and the header where there is room for it.
    Handle<Node> logoNode;

private:
    struct Config {
        double centerDelta = 0; // raises the content inside "down_node"
        double lowering = 0;    // of "down_node", before scaling
        double top = 0;         // of the free band
        ThemeFit::Request request;
        std::optional<bool> have_rank = {}; // unset in the layout's own fit
    };
    void fit(const Config& config);
    void placeLogo(const ThemeFit& fit, const Config& config);
    void adaptLogoNode();

    Handle<Node> shakyNode_, mainThemeScene_, down_node_, down_child_;
    Vec2 originalPosition_, originalChild_;
    Value layoutResult_;
};
