/*
 * Fits a theme's board into the space between header and footer. initThemeAdaption() picks one of
 * two sources, the theme's config or a record on a node of the layout; each is turned into a
 * Config with the free band, the content's height and perhaps a logo. fit() has ThemeFit work out
 * scale and centre, moves the nodes and notes the outcome in layoutResult_, which fixAdaptOfDown()
 * reads later. Heights are screen coordinates from the bottom up and are converted to the parent's
 * space before use.
 */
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
    // Without header and footer the whole screen is free.
    auto band = Ports::HeaderFooter::getThemeAdaptInfo();
    return {band ? band->bottom : 0, band ? band->top : Screen::height()};
}

std::optional<ThemeFit::Logo> logoOf(const Value& top_logo)
{
    if (!top_logo) return {};
    // Limits that are not given are 1, so a logo without either keeps its natural size.
    return ThemeFit::Logo{top_logo["base_height"].number(), top_logo["min_scale"].number(1),
                          top_logo["max_scale"].number(1)};
}

} // namespace

BaseSlotView::BaseSlotView(const std::string& ui_path)
{
    shakyNode_ = add(std::make_shared<Node>());
    shakyNode_->setName("shakyNode");
    mainThemeScene_ = shakyNode_->add(CreatorUITools::getInstance().createUi(ui_path));
    // Two nested nodes bear the same name: the outer one is placed and scaled, the inner one only
    // shifted.
    down_node_ = mainThemeScene_->need("down_node");
    down_child_ = down_node_->need("down_node");
    // Each fit starts from these places, so repeated fits don't add up.
    originalPosition_ = down_node_->position();
    originalChild_ = down_child_->position();
}

Value BaseSlotView::getMyAdaptInfo()
{
    // "adaptConfig" and the "adapt_config" used below are different keys.
    Value own = SlotDataManager::getInstance().getThemeConfig("adaptConfig");
    return own.empty() ? Value{{"show_height", 986}, {"default_scale", 0.8}} : own;
}

void BaseSlotView::addSkipEventListener(Node& skipEventNode, std::function<void()> skipCurProcess)
{
    TouchHandler listener;
    // The touch is accepted so that its end is reported, but not swallowed, so nodes beneath can
    // still react. The listener stays after a tap, so skipCurProcess must bear being called again.
    listener.began = [](const Touch&) { return true; };
    listener.ended = [skip = std::move(skipCurProcess)](const Touch&) { skip(); };
    listener.swallows = false;
    skipEventNode.setTouch(std::move(listener));
}

// --- The fit ---

void BaseSlotView::initThemeAdaption()
{
    if (SlotDataManager::getInstance().getThemeConfig("adapt_config").empty())
        adaptThemePosAndScale3();
    else
        adaptThemePosAndScale2();
}

void BaseSlotView::adaptThemePosAndScale2(const Value& given, bool placesLogo)
{
    const SlotDataManager& data = SlotDataManager::getInstance();
    auto record = [&](const char* name) { return given[name] ? given[name] : data.getThemeConfig()[name]; };
    Value adapt_config = record("adapt_config");
    // Asks whether the field exists, so that a given false overrides the theme's own answer.
    bool have_rank = given["have_rank"].exists() ? given["have_rank"].boolean() : data.isRankActivated();
    Value reference = adapt_config[have_rank ? "have_rank" : "no_rank"];
    auto [bottom, top] = freeBand();
    // The rank bar shrinks with the screen but does not grow: a factor of 0.9 gives 108, one of
    // 1.2 gives 120.
    double rank = have_rank ? kRankHeight * std::min(1.f, ScreenControl::SHRINKSCALE_H()) : 0;

    Config config;
    config.have_rank = have_rank;
    config.centerDelta = adapt_config["to_center_delta"].number();
    // With a band from 100 to 1200, delta_top 20, delta_bottom 10 and a rank of 108, top is 1072,
    // bottom 110 and the distance 962.
    config.top = top - reference["delta_top"].number() - rank;
    config.request.theme_height = adapt_config["theme_height"].number();
    config.request.bottom = bottom + reference["delta_bottom"].number();
    config.request.distance = config.top - config.request.bottom;
    ThemeFit::choose(reference["adaptation_solution"], config.request);
    // The kind is read only after choose(), which is handed the request to fill in. The lowering
    // makes up for the inner node's shift: a centerDelta of 50 at scale 0.8 raises the content by
    // 40, and fit() lowers the centre by 40.
    if (config.request.kind == ThemeFit::Kind::Down) config.lowering = config.centerDelta;
    if (placesLogo && logoNode && !have_rank && adapt_config["have_top_logo"].boolean())
        config.request.logo = logoOf(record("top_logo"));
    fit(config);
}

void BaseSlotView::adaptThemePosAndScale3()
{
    Node* adapt_node = mainThemeScene_->find("adapt_node");
    Value adaptConfig = adapt_node ? nodeConfig(*adapt_node, "adaptConfig") : Value();
    if (!adaptConfig) return;
    auto [bottom, top] = freeBand();

    Config config;
    // The sign is turned: a positive value in the node's record moves the content down.
    config.centerDelta = -adaptConfig["center_delta"].number(adaptConfig["to_center_delta"].number());
    config.top = top;
    config.request.theme_height = adaptConfig["theme_height"].number();
    config.request.bottom = bottom;
    // The rank's height comes off the distance alone. config.top stays at the header, and the logo
    // and theme_top_distance are measured from there.
    config.request.distance = top - bottom - kRankHeight * ScreenControl::SHRINKSCALE_H();
    if (adaptConfig["adapt_type"].text() == "down") config.request.kind = ThemeFit::Kind::Down;
    if (logoNode && (adaptConfig["top_logo"] || adaptConfig["have_top_logo"]))
        config.request.logo = logoOf(adaptConfig["top_logo_config"]);
    fit(config);
}

void BaseSlotView::fit(const Config& config)
{
    const ThemeFit::Request& request = config.request;
    ThemeFit fit = ThemeFit::of(request);
    fit.centre -= config.lowering * fit.scale;

    // Only the height is fitted; x is taken from the original place.
    float x = down_node_->parent()->toWorld(originalPosition_).x;
    down_node_->setPosition(down_node_->parent()->fromWorld({x, fit.centre}));
    down_node_->setScale(static_cast<float>(fit.scale));
    down_child_->setPosition(originalChild_ + Vec2(0, config.centerDelta));

    const char* type = request.kind == ThemeFit::Kind::Down ? "down" : "middle";
    // theme_top_distance is the gap above the content: top 1072, centre 591, height 1000 and scale
    // 0.9 put the edge at 1041 and leave 31.
    layoutResult_ = {
        {"scale", fit.scale},
        {"adaptation_type", type},
        {"ref_top_y", config.top},
        {"ref_bottom_y", request.bottom},
        {"distance", request.distance},
        {"theme_top_distance", config.top - (fit.centre + request.theme_height * fit.scale / 2)}};
    if (config.have_rank)
        layoutResult_.set("have_rank", *config.have_rank);
    else
        layoutResult_.set("adapt_type", type);
    // placeLogo() dereferences request.logo, so a logo height above 0 requires that a logo was
    // asked for.
    if (fit.logoHeight > 0) placeLogo(fit, config);
    dealOtherThemeAdapt(fit, config.have_rank.value_or(false));
}

void BaseSlotView::fixAdaptOfDown()
{
    constexpr double kLift = 60;
    if (layoutResult_["adaptation_type"].text() != "down") return;
    double top = layoutResult_["ref_top_y"].number(), bottom = layoutResult_["ref_bottom_y"].number();
    double height = SlotDataManager::getInstance().getThemeConfig("adapt_config")["theme_height"].number();
    // An offset from the middle of the screen: top 1100 and bottom 100 on a height of 1280 give
    // (1200 - 1280 + 60) / 2 = -10. Needs a fit to have run before.
    double y = (top + bottom - Screen::height() + kLift) / 2;
    // Content that is not shrunk goes down by half of the spare room: a height of 900 in a band of
    // 1000 takes off another 50.
    if (layoutResult_["scale"].number() >= 1) y -= (top - bottom - height) / 2;
    down_node_->setPosition({0, y});
}

// --- The logo ---

/// In the middle between the content and the header.
void BaseSlotView::placeLogo(const ThemeFit& fit, const Config& config)
{
    const ThemeFit::Logo& logo = *config.request.logo;
    double edge = fit.centre + config.request.theme_height * fit.scale / 2;
    float x = logoNode->parent()->toWorld(logoNode->position()).x;
    logoNode->setPosition(logoNode->parent()->fromWorld({x, (edge + config.top) / 2}));
    // A logoHeight of 150 for a base_height of 200 gives 0.75, which a min_scale of 0.8 raises to
    // 0.8.
    double scale = std::clamp(fit.logoHeight / logo.base_height, logo.min_scale, logo.max_scale);
    logoNode->setScale(static_cast<float>(scale));
    adaptLogoNode();
}

void BaseSlotView::adaptLogoNode()
{
    const auto& art = SlotUIManager::getInstance().art();
    // Children mean that the logo is already there, so a further fit does not add a second one.
    if (!logoNode->children().empty() || !art->isListed("spine_list", "logo_label")) return;
    if (!Skeleton::exists(art->getSpineFile("logo_label"))) return;
    logoNode->setVisible(true);
    art->addSpineAnimation(
        {.key = "logo_label", .parent = logoNode.get(), .animation = "animation", .isLoop = true});
}
