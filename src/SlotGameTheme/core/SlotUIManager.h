#pragma once

#include "engine/Particles.h"
#include "engine/Singles.h"
#include "engine/Sprite.h"
#include "src/Common/Once.h"
#include "src/SlotGameTheme/core/PlayScene.h"
#include "src/SlotGameTheme/core/ThemeViews.h"

/// How a node of a theme hangs in its parent.
struct ThemePlace {
    Vec2 pos = {};
    float scale = 1;
    int zOrder = 0;
};

/// What is seen of the slot theme that is played: its layers, views and popups, and where its files lie.
class SlotUIManager : public Object {
public:
    static SlotUIManager& getInstance() { return Singles::get<SlotUIManager>(); }

    // --- A visit, as the theme controller leads it ---
    void loadNewTheme(PlayScene& scene);
    void onLoadingTheme(Once<> loaded);
    /// At once when there is no loading view.
    void onHideThemeLoadingView(std::function<void()> callback);
    void initMainView(const std::string& viewClass);
    void onExit();

    // --- Layers. Those of the main view are empty when it lacks them, and before it stands. ---
    Handle<Node> contentLayer, themeTopLayer, headerLayer, footerLayer, footerHeaderTopLayer, loadingLayer;
    Handle<Node> symbolEffectLayer1, symbolEffectLayer2, symbolEffectLayer3, symbolEffectLayer4;
    Handle<Node> belowReelsLayer, upperReelsLayer, bigWinLayer, bigWinLayerTop, bigWinLayerBottom;
    Handle<Node> dialogLayer, transitionLayer;
    /// By the name of the member above; null when there is none.
    Node* getLayer(std::string_view field) const;

    // --- The main view ---
    /// Null before it stands.
    ThemeMainView* getMainView() const { return mainView_.get(); }
    Value getMainViewAdaptInfo() const { return mainView_ ? mainView_->getLayoutResult() : Value(); }
    /// By a dotted path from its layout's root; null when there is none.
    Node* getThemeNode(std::string_view path) const;

    /// Calls after so many seconds, as long as the theme is on the screen; 0: in the next frame. With a tag
    /// it can be cancelled.
    void delayCallBack(double delay, std::function<void()> callback, int tag = 0);
    void cancelDelayCallBack(int tag);

    /// Opens the theme dialog of the layout `ui_name` on the layer `parent`, which is the theme's top layer
    /// when it is not said. The rest of the data is the dialog's.
    void openPopupUI(const Value& data);

    // --- Files, by the keys of the theme's resource configuration. A key that it lacks throws. ---
    std::string getFilePath(std::string_view path) const;
    std::string getSpineFile(std::string_view key) const { return listed("spine/", "spine_list", key); }
    std::string getFntFilePath(std::string_view key) const { return listed("fonts/", "fnt_list", key); }
    std::string getCsbPath(std::string_view key) const { return listed("ui/", "csb_list", key); }
    std::string getAudioFile(std::string_view key) const { return listed("audio/", "audio_list", key); }
    std::string getParticleFile(std::string_view key) const;
    /// A sheet's name without extension.
    std::string getPlistPath(std::string_view name) const
    {
        return getFilePath("textures/") + std::string(name);
    }
    /// A frame of the sheet, or without one a picture of its own.
    std::string getPngFile(std::string_view pngName, std::string_view plistName = "") const;

    // --- Nodes of the theme's files. Null when there is no such picture. ---
    Sprite* addImage(std::string_view pngName, std::string_view plistName, Node& parent,
                     const ThemePlace& place = {});
    Sprite* addSymbolSprite(int key, Node& parent, const ThemePlace& place = {});
    Particles& addParticle(std::string_view key, Node& parent, const ThemePlace& place = {});

private:
    friend class Singles;
    SlotUIManager() = default;

    std::string listed(const char* folder, const char* list, std::string_view key) const;
    Sprite* addSprite(const std::string& picture, Node& parent, const ThemePlace& place);

    Handle<ThemeLoadingView> loading_;
    Handle<ThemeMainView> mainView_;
};
