#pragma once

#include "engine/scene/Node.h"
#include "src/Common/Once.h"

#include <vector>

/// The layers of the screen, from below. Beneath them lies the game.
enum class Layer {
    Bubble,  // a tip, a notice, or a scene of the theme that waits for the player
    Win,     // what the player has won, until he has it: a celebration, a bar of prizes, all that flies
    Loading, // a loading screen: what comes by itself waits for the lobby or the slot theme
    Dialog,
    Cover // an advert, a payment sheet, the loading mark
};

/// Who has the screen. What is shown says once where it lies, and counts whenever it can be seen:
///
///     OnScreen::on(Layer::Win, *this);
///
/// What comes by itself asks for its turn, and knows of nobody else:
///
///     OnScreen::await(Layer::Bubble, *this, [this] { appear(); });
///
/// There is one rule: who comes by himself waits until nothing else is shown above the window that he is in.
/// The highest layer comes first, then who has waited longest. Bubbles hold up only each other. Beneath a
/// dialog the game stands still, and beneath a cover the dialogs do too. What the player asks for comes at
/// once.
///
/// On the layer of wins lies only what ends by itself, since it holds up the dialogs.
class OnScreen {
public:
    /// Something is on this layer as long as the object exists.
    explicit OnScreen(Layer layer) : OnScreen(layer, nullptr) {}
    ~OnScreen();
    OnScreen(const OnScreen&) = delete;
    OnScreen& operator=(const OnScreen&) = delete;

    /// The node lies there until it is gone, or until leave().
    static void on(Layer layer, Node& node);
    static void leave(Node& node);

    /// Calls when it is the node's turn, maybe at once. The call is dropped when the node goes before that.
    static void await(Layer layer, Node& node, Once<> come);
    /// The same for who has no node; a dialog then opens over those that are open. A login drops it.
    static void await(Layer layer, Once<> come);
    static void forgetWaiting();
    /// Calls all whose turn it is now, which otherwise happens in the next frame.
    static void callNext();

    /// Whether something lies on this layer now.
    static bool isTaken(Layer layer);
    /// Whether it would be the node's turn; null for who has none.
    static bool isFree(Layer layer, const Node* node);
    /// Whether the node does not belong to the game, which stands still beneath a dialog.
    static bool isAboveGame(const Node& node);
    /// Holds a theme that has begun beneath a dialog or a cover.
    static void holdNewTheme();
    /// The nodes of this layer that can be seen now.
    static std::vector<const Node*> seenOn(Layer layer);

private:
    friend class LayerOfNode;
    OnScreen(Layer layer, const Node* node);
    bool isSeen() const;

    Layer layer_;
    const Node* node_; // null for what has none
};
