#pragma once

#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "src/SlotGameTheme/Common/ThemeArt.h"
#include "src/SlotGameTheme/Config/SlotCommonConfig.h"

#include <array>

/// A cell of a reel. It shows one symbol of the theme with all that lies on it, plays the symbol's
/// animations, and is given the next one when the reel turns.
class BaseSlotSymbol : public Node {
public:
    BaseSlotSymbol(std::shared_ptr<const ThemeArt> art, int colid, int index);

    int key() const { return key_; }
    int col() const { return col_; }
    /// The key's entry in the symbol table; null when it has none.
    const Value& config() const { return config_; }
    SYMBOL_TYPE type() const { return type_; }
    SYMBOL_STATE_CONFIG symbolState() const { return symbolState_; }
    Skeleton* spine() const { return spine_.get(); }

    /// A key without an entry leaves the look as it was.
    void updateSymbolView(int key, int col);
    /// While the reel rolls fast, the symbol is smeared as the eye would see it, and nothing lies on it.
    void setSmeared(bool isSmeared);
    /// The symbol's own z on top of what the column gives.
    void refreshZOrder(int col_zorder);
    void checkHideTail();
    /// Stops all animations and resets the cell. Nodes moved out of it stay where they are.
    void stopAllAnimations();

    // --- Animations. A symbol that lacks one does nothing. ---
    /// The reel has landed: plays once, then idles, or does what was asked for meanwhile.
    void changeToDampState();
    void changeToIdleState();
    /// Returns whether the symbol takes part in the anticipation.
    bool changeToAnticipationState();
    void leaveAnticipationState();
    /// Plays the win animation on a parent outside the reel, in whose space `cellPos` lies. The cell is
    /// hidden meanwhile, unless the animation is an action.
    void playSymbolWinAnimate(Vec2 cellPos, Node& parent, int zOrder, bool is_loop = false)
    {
        playWin("win", cellPos, parent, zOrder, is_loop);
    }
    /// The same when the symbol has won a feature, for which it may have a longer animation of its own.
    void playFeatureWinAnimate(Vec2 cellPos, Node& parent, int zOrder)
    {
        playWin(animation("feature_win") ? "feature_win" : "win", cellPos, parent, zOrder, false);
    }
    /// Sets the next state; IDLE takes effect once the current animation has ended.
    void setNextAnimationState(SYMBOL_STATE_CONFIG next_state);
    /// Moves the animation out of the reel, which would clip it, keeping its place on the screen.
    void elevateSymbolSpine(Node& new_Parent);

    /// Only notes the state; animations don't change.
    void changeSymbolState(SYMBOL_STATE_CONFIG new_state) { symbolState_ = new_state; }
    /// Resets the animation state if the cell shows a symbol of this type.
    void resetSymbolAnimationByType(SYMBOL_TYPE symbol_type, SYMBOL_STATE_CONFIG symbol_state);

    /// For effects that follow the reel: called with how far it moved, and how far a quick stop leapt.
    std::function<void(double)> moveFun, quickStopMoveFun;

private:
    enum Layer { Tail, BelowAni, Picture, Child, Label1, Label2, Image1, Image2, AboveAni, TopAni, kLayers };
    static const std::array<std::pair<const char*, int>, kLayers> kLayerNames; // and their z

    void showPicture();
    void decorate(Layer layer, const char* field,
                  std::shared_ptr<Node> (BaseSlotSymbol::*make)(const Value&));
    // Each returns null when its font, layout or picture is missing.
    std::shared_ptr<Node> makeLabel(const Value& record);
    std::shared_ptr<Node> makeLayout(const Value& record);
    std::shared_ptr<Node> makeImage(const Value& record);

    Value animation(const char* role) const;
    Value setOrPlaySpine(const char* role, bool isLoop);
    void playWin(const char* role, Vec2 cellPos, Node& parent, int zOrder, bool isLoop);
    void endDamp();

    std::shared_ptr<const ThemeArt> art_;
    std::array<Node*, kLayers> layers_; // children of this node
    int key_ = 0, col_;
    Value config_;
    std::string picture_; // that of the last key which had one
    SYMBOL_TYPE type_{};
    SYMBOL_STATE_CONFIG symbolState_ = SYMBOL_STATE_CONFIG::STATIC;
    bool pendingAnticipation_ = false, isSmeared_ = false;
    Handle<Skeleton> spine_;
};
