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
    void initThemeAdaption() override;
    Value getLayoutResult() const override { return layoutResult_; }

protected:
    virtual void dealOtherThemeAdapt(const ThemeFit& /*fit*/, bool /*have_rank*/) {}
    /// Goes between the content and the header where there is room for it.
    Handle<Node> logoNode;

private:
    struct Config {
        double theme_height = 0, centerDelta = 0;
        double top = 0;        // of the free band
        double rankHeight = 0; // of the bar of ranks below the header
        ThemeFit::Request request;
        bool have_rank = false;
    };
    Config configured(const Value& adapt_config) const;
    Config carriedByLayout(const Value& adaptConfig) const;
    void fit(const Config& config);
    void placeLogo(const ThemeFit& fit, const Config& config);
    void adaptLogoNode();

    Handle<Node> mainThemeScene_, down_node_, down_child_;
    Vec2 originalPosition_, originalChild_;
    Value layoutResult_;
};
