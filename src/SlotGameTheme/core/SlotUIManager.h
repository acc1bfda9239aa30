#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Once.h"
#include "src/SlotGameTheme/Common/BaseSlotResourceLoader.h"
#include "src/SlotGameTheme/Common/ThemeArt.h"
#include "src/SlotGameTheme/core/PlayScene.h"
#include "src/SlotGameTheme/core/ThemeViews.h"

/// What is seen of the slot theme that is played: its layers, views and popups.
class SlotUIManager : public Object, public Single<SlotUIManager> {
public:
    // --- A visit, as the theme controller leads it ---
    void loadNewTheme(PlayScene& scene);
    void onLoadingTheme(Once<> loaded);
    /// Hides the loading view, then calls back; at once when there is none.
    void onHideThemeLoadingView(std::function<void()> callback);
    void initMainView(const std::string& viewClass);
    void onExit();
    /// Gives up a theme that is still loading: removes the loading view and releases the resources.
    void onDestroy();
    /// Releases the theme's art, which its nodes may use until the scene is gone.
    void onSceneGone();

    // --- Layers. Those of the main view are null before it is built, or when it lacks them. ---
    Handle<Node> contentLayer, themeTopLayer, headerLayer, footerLayer, footerHeaderTopLayer, loadingLayer;
    Handle<Node> symbolEffectLayer1, symbolEffectLayer2, symbolEffectLayer3, symbolEffectLayer4;
    Handle<Node> belowReelsLayer, upperReelsLayer, bigWinLayer, bigWinLayerTop, bigWinLayerBottom;
    Handle<Node> dialogLayer, transitionLayer;
    /// By the name of the member above; null when there is none.
    Node* getLayer(std::string_view field) const;

    // --- The main view ---
    /// Null until the main view is built.
    ThemeMainView* getMainView() const { return mainView_.get(); }
    Value getMainViewAdaptInfo() const { return mainView_ ? mainView_->getLayoutResult() : Value(); }
    /// By a dotted path from its layout's root; null when there is none.
    Node* getThemeNode(std::string_view path) const;

    /// Calls after so many seconds, as long as the theme is on the screen; 0: in the next frame. With a tag
    /// it can be cancelled.
    void delayCallBack(double delay, std::function<void()> callback, int tag = 0);
    void cancelDelayCallBack(int tag);

    /// Opens the theme dialog of the layout `ui_name` on the layer `parent` (default: the theme's top layer).
    /// The rest of the data goes to the dialog.
    void openPopupUI(const Value& data);

    /// The theme's files, pictures and animations.
    const std::shared_ptr<const ThemeArt>& art() const { return art_; }
    /// For the loading view.
    BaseSlotResourceLoader& resourceLoader() { return resourceLoader_; }

private:
    std::shared_ptr<const ThemeArt> art_;
    BaseSlotResourceLoader resourceLoader_;

    Handle<ThemeLoadingView> loading_;
    Handle<ThemeMainView> mainView_;
};
