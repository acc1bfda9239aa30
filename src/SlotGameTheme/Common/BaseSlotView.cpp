#include "src/SlotGameTheme/Common/BaseSlotView.h"

#include "engine/scene/Screen.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/ScreenControl.h"
#include "src/Ports/HeaderFooter.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/SlotGameTheme/core/SlotUIManager.h"
#include "src/UI/CreatorUI/MRControllerBase.h"
#include "src/UI/CreatorUITools.h"

namespace {

constexpr double kRankHeight = 120;

const ClassRegistry::Entry baseSlotViewEntry("SlotGameTheme/Common/BaseSlotView",
                                             [](const Value& data, const Once<>&) {
                                                 return std::make_shared<BaseSlotView>(data["path"].text());
                                             });

/// What the header and the footer leave free, from the bottom up.
std::pair<double, double> freeBand()
{
    auto band = Ports::HeaderFooter::getThemeAdaptInfo();
    return {band ? band->bottom : 0, band ? band->top : Screen::height()};
}

std::optional<ThemeFit::Logo> logoOf(const Value& top_logo)
{
    if (!top_logo) return {};
    return ThemeFit::Logo{top_logo["base_height"].number(), top_logo["min_scale"].number(1),
                          top_logo["max_scale"].number(1)};
}

} // namespace

BaseSlotView::BaseSlotView(const std::string& ui_path)
{
    mainThemeScene_ = add(CreatorUITools::getInstance().createUi(ui_path));
    down_node_ = mainThemeScene_->need("down_node");
    down_child_ = down_node_->need("down_node");
    originalPosition_ = down_node_->position();
    originalChild_ = down_child_->position();
}

void BaseSlotView::initThemeAdaption()
{
    Value adapt_config = SlotDataManager::getInstance().getThemeConfig("adapt_config");
    if (!adapt_config.empty()) return fit(configured(adapt_config));
    Node* adapt_node = mainThemeScene_->find("adapt_node");
    Value carried = adapt_node ? nodeConfig(*adapt_node, "adaptConfig") : Value();
    if (carried) fit(carriedByLayout(carried));
}

BaseSlotView::Config BaseSlotView::configured(const Value& adapt_config) const
{
    const SlotDataManager& data = SlotDataManager::getInstance();
    Config config{.theme_height = adapt_config["theme_height"].number(),
                  .centerDelta = adapt_config["to_center_delta"].number(),
                  .have_rank = data.isRankActivated()};
    Value reference = adapt_config[config.have_rank ? "have_rank" : "no_rank"];
    auto [bottom, top] = freeBand();
    double rank = config.have_rank ? kRankHeight * std::min(1.f, ScreenControl::SHRINKSCALE_H()) : 0;
    config.top = top - reference["delta_top"].number() - rank;
    config.request.bottom = bottom + reference["delta_bottom"].number();
    config.request.distance = config.top - config.request.bottom;
    ThemeFit::choose(reference["adaptation_solution"], config.request);
    bool hasLogo = !config.have_rank && logoNode && adapt_config["have_top_logo"].boolean();
    if (hasLogo) config.request.logo = logoOf(data.getThemeConfig("top_logo"));
    return config;
}

BaseSlotView::Config BaseSlotView::carriedByLayout(const Value& adaptConfig) const
{
    Value delta = adaptConfig["center_delta"];
    Config config{.theme_height = adaptConfig["theme_height"].number(),
                  .centerDelta = -delta.number(adaptConfig["to_center_delta"].number())};
    auto [bottom, top] = freeBand();
    config.top = top;
    config.request.bottom = bottom;
    config.request.distance = top - bottom - kRankHeight * ScreenControl::SHRINKSCALE_H();
    if (adaptConfig["adapt_type"].text() == "down") config.request.kind = ThemeFit::Kind::Down;
    bool hasLogo = logoNode && (adaptConfig["top_logo"] || adaptConfig["have_top_logo"]);
    if (hasLogo) config.request.logo = logoOf(adaptConfig["top_logo_config"]);
    return config;
}

void BaseSlotView::fit(const Config& config)
{
    ThemeFit::Request request = config.request;
    request.theme_height = config.theme_height;
    ThemeFit fit = ThemeFit::of(request);

    down_node_->setPosition(originalPosition_);
    float x = down_node_->parent()->toWorld(originalPosition_).x;
    down_node_->setPosition(down_node_->parent()->fromWorld({x, fit.centre}));
    down_node_->setScale(static_cast<float>(fit.scale));
    down_child_->setPosition(originalChild_ + Vec2(0, config.centerDelta));

    bool isDown = request.kind == ThemeFit::Kind::Down;
    layoutResult_ = {{"scale", fit.scale},
                     {"adaptation_type", isDown ? "down" : "middle"},
                     {"have_rank", config.have_rank},
                     {"ref_top_y", config.top},
                     {"ref_bottom_y", request.bottom},
                     {"distance", request.distance},
                     {"theme_top_distance", config.top - (fit.centre + config.theme_height * fit.scale / 2)}};
    if (fit.logoHeight > 0) placeLogo(fit, config);
    dealOtherThemeAdapt(fit, config.have_rank);
}

/// In the middle between the content and the header.
void BaseSlotView::placeLogo(const ThemeFit& fit, const Config& config)
{
    const ThemeFit::Logo& logo = *config.request.logo;
    double edge = fit.centre + config.theme_height * fit.scale / 2;
    float x = logoNode->parent()->toWorld(logoNode->position()).x;
    logoNode->setPosition(logoNode->parent()->fromWorld({x, (edge + config.top) / 2}));
    double scale = std::clamp(fit.logoHeight / logo.base_height, logo.min_scale, logo.max_scale);
    logoNode->setScale(static_cast<float>(scale));
    adaptLogoNode();
}

void BaseSlotView::adaptLogoNode()
{
    const auto& art = SlotUIManager::getInstance().art();
    if (!logoNode->children().empty() ||
        !SlotDataManager::getInstance().getResourceConfig()["spine_list"]["logo_label"])
        return;
    logoNode->setVisible(true);
    art->addSpineAnimation(
        {.key = "logo_label", .parent = logoNode.get(), .animation = "animation", .isLoop = true});
}
