/*
 * Holds the layers, views and art of the visit in progress. loadNewTheme comes first: it builds
 * the art and finds the scene's layers, on which the loading view and then the main view are
 * placed. The main view in turn supplies the remaining layers. Leaving happens in two steps:
 * onExit freezes what is on the screen and lets go of the views, and onSceneGone replaces the art
 * once no node needs it.
 */
#include "src/SlotGameTheme/core/SlotUIManager.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "src/Common/ClassRegistry.h"
#include "src/SlotGameTheme/Common/SlotShaderEffect.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/ThemePause.h"

#include <stdexcept>

namespace {

// Ties a member to its name in the code and to the name of its node. The same tables serve for
// filling the members and for getLayer, so a new layer needs a member and one row.
struct Layer {
    const char* field;
    Handle<Node> SlotUIManager::*node;
    const char* name;
};

/// Layers of the scene.
const Layer COMMON_LAYER[] = {
    {"contentLayer", &SlotUIManager::contentLayer, "content"},
    {"themeTopLayer", &SlotUIManager::themeTopLayer, "theme_top"},
    {"headerLayer", &SlotUIManager::headerLayer, "header"},
    {"footerLayer", &SlotUIManager::footerLayer, "footer"},
    {"footerHeaderTopLayer", &SlotUIManager::footerHeaderTopLayer, "footer_header_top"},
    {"loadingLayer", &SlotUIManager::loadingLayer, "loadding"},
};

/// Nodes anywhere in the main view.
const Layer THEME_LAYER[] = {
    {"symbolEffectLayer1", &SlotUIManager::symbolEffectLayer1, "symbol_effect_layer1"},
    {"symbolEffectLayer2", &SlotUIManager::symbolEffectLayer2, "symbol_effect_layer2"},
    {"symbolEffectLayer3", &SlotUIManager::symbolEffectLayer3, "symbol_effect_layer3"},
    {"symbolEffectLayer4", &SlotUIManager::symbolEffectLayer4, "symbol_effect_layer4"},
    {"belowReelsLayer", &SlotUIManager::belowReelsLayer, "below_reels_layer"},
    {"upperReelsLayer", &SlotUIManager::upperReelsLayer, "upper_reels_layer"},
    {"bigWinLayer", &SlotUIManager::bigWinLayer, "big_win_layer"},
    {"bigWinLayerTop", &SlotUIManager::bigWinLayerTop, "big_win_layer_top"},
    {"bigWinLayerBottom", &SlotUIManager::bigWinLayerBottom, "big_win_layer_bottom"},
    {"dialogLayer", &SlotUIManager::dialogLayer, "dialog_layer"},
    {"transitionLayer", &SlotUIManager::transitionLayer, "transition_layer"},
};

// A missing node becomes an empty handle, since a null pointer must not be dereferenced.
Handle<Node> handle(Node* node)
{
    return node ? Handle<Node>(*node) : nullptr;
}

} // namespace

// --- A visit ---

void SlotUIManager::loadNewTheme(PlayScene& scene)
{
    // The art is built from what the data manager holds at this moment, so the theme's tables must
    // be loaded before.
    const SlotDataManager& data = SlotDataManager::getInstance();
    art_ = std::make_shared<ThemeArt>(ThemeArt::Tables{data.getThemeResourcePath(), data.getResourceConfig(),
                                                       data.getSymbolConfig(), data.getSymbolSpriteList()});
    for (const Layer& layer : COMMON_LAYER) this->*layer.node = handle(scene.getLayerNode(layer.name));
}

void SlotUIManager::onLoadingTheme(Once<> loaded)
{
    auto view =
        ClassRegistry::create<ThemeLoadingView>("SlotGameTheme/Common/BaseSlotLoadingView", {}, loaded);
    // Without a loading view the resources load all the same and report to the same `loaded`.
    // loading_ then stays empty, and hiding the view later calls back at once.
    if (!view) return resourceLoader_.preLoadResAsync({}, loaded);
    loading_ = loadingLayer->add(view);
}

void SlotUIManager::onHideThemeLoadingView(std::function<void()> callback)
{
    if (!loading_) return callback();
    // The member is emptied before the call, so a second request to hide finds no view and does
    // not finish it twice.
    std::exchange(loading_, {})->finishLoading(std::move(callback));
}

void SlotUIManager::initMainView(const std::string& viewClass)
{
    auto view = ClassRegistry::create<ThemeMainView>(viewClass, {{"path", art_->getCsbPath("main_game")}});
    if (!view) throw std::runtime_error("a theme's main view can't be a " + viewClass);
    mainView_ = contentLayer->add(view);
    view->initThemeAdaption();
    // Only possible now that the view exists. A name that the layout lacks leaves its member
    // empty, which also clears a layer of an earlier theme.
    for (const Layer& layer : THEME_LAYER) this->*layer.node = handle(view->findDeep(layer.name));
}

void SlotUIManager::onExit()
{
    auto* water = mainView_ ? mainView_->component<SlotShaderEffect>() : nullptr;
    if (water) water->removeWareEffect();
    if (contentLayer) { // stands still until the lobby takes its place
        // This also ends the waiting calls of delayCallBack, which run as actions on this layer.
        contentLayer->stopAll();
        ThemePause::pauseAllActionsOnNode(*contentLayer);
        contentLayer->mark("isForbidResume", true);
    }
    resourceLoader_.unloadRes();
    loading_ = {};
    mainView_ = {};
}

void SlotUIManager::onDestroy()
{
    resourceLoader_.unloadRes();
    if (loading_) loading_->removeFromParent();
}

void SlotUIManager::onSceneGone()
{
    // Empty art instead of null, so art() can still be dereferenced after a visit. Whoever shares
    // the old art keeps it alive.
    art_ = std::make_shared<ThemeArt>(ThemeArt::Tables());
    CreatorUITools::getInstance().forgetAll(); // most layouts were the theme's
}

// --- Layers and views ---

Node* SlotUIManager::getLayer(std::string_view field) const
{
    for (const Layer& layer : COMMON_LAYER)
        if (layer.field == field) return (this->*layer.node).get();
    for (const Layer& layer : THEME_LAYER)
        if (layer.field == field) return (this->*layer.node).get();
    return nullptr;
}

Node* SlotUIManager::getThemeNode(std::string_view path) const
{
    auto names = split(path, '.');
    // Empty parts are dropped: ".a..b." is looked up as "a.b", and a path of dots alone gives
    // null.
    std::erase(names, "");
    if (names.empty() || !mainView_) return nullptr;
    return mainView_->mainThemeScene().find(join(names, "."));
}

void SlotUIManager::delayCallBack(double seconds, std::function<void()> callback, int tag)
{
    // Without a content layer the callback is dropped, not called.
    if (contentLayer) contentLayer->run(sequence(delay(seconds), call(std::move(callback))), tag);
}

void SlotUIManager::cancelDelayCallBack(int tag)
{
    // 0 stands for calls without a tag, so cancelling with it does nothing.
    if (contentLayer && tag) contentLayer->stop(tag);
}

void SlotUIManager::openPopupUI(const Value& popup)
{
    // Works on a copy, so that the added path does not show up in the caller's table.
    Value whole = popup.deepCopy();
    whole.set("path", art_->getCsbPath(popup["ui_name"].text()));
    auto dialog = ClassRegistry::create<Node>("SlotGameTheme/Common/BaseSlotDialog", whole);
    std::string parent = popup["parent"].text("themeTopLayer");
    Node* layer = getLayer(parent);
    // `parent` is a member's name such as "dialogLayer", not the node's "dialog_layer". A layer of
    // the main view also fails here as long as that view is not built.
    if (!dialog || !layer) throw std::runtime_error("no dialog can open on " + parent);
    layer->add(dialog);
}
