#pragma once

#include "engine/scene/Node.h"
#include "engine/widgets/Button.h"
#include "src/Common/Once.h"

#include <optional>

/// Base of dialogs. Builds its layout in the constructor, where the subclass then binds the nodes it needs:
///
///     ExitDialog::ExitDialog(const std::string& key) : CreatorNode("commontips/ui/exit", key)
///     {
///         onClick("root.btn_yes", [this] { leave(); });
///     }
///
/// A button named `default_close` closes the dialog, and so does the back key. There is one way to close:
/// hide(). A dialog that leaves in another way than the common one says so in playHide():
///
///     double playHide() override { return PopupAnimation::popExitEase(node(), {.targetNode = icon_}); }
class CreatorNode : public Node {
public:
    explicit CreatorNode(std::string_view layout = "", std::string popupKey = "");

    const std::string& popupKey() const { return popupKey_; }
    /// Whether the player has opened it. What opens above another dialog belongs to whoever has opened that.
    bool isAskedFor() const { return isAskedFor_; }
    /// The layout's container, and its node `root` (the container when the layout has none).
    Node& node() const { return *node_; }
    Node& root() const { return *root_; }

    /// Puts the dialog into the running scene, in the middle of the screen, and lets it appear after the
    /// delay.
    virtual void show(double delay = 0);
    /// Makes the dialog the content of a page of the events center, in place of show(). It has no mask, sound
    /// or close button there, and hide() closes the whole events center.
    void showInActivityCenter(Node& page);
    bool isFromActivityCenter() const { return isFromActivityCenter_; }
    /// Plays the exit and leaves the scene. A second call does nothing.
    virtual void hide();
    /// The height of its header, if it fills the screen.
    std::optional<float> headerHeight() const { return headerHeight_; }
    bool coversScene() const { return headerHeight_ && !isHiding() && node_->isVisible(); }
    /// For a dialog whose time is up: hides it. The events center, which may show another page, only loses
    /// this one.
    void expire();
    bool isHiding() const { return static_cast<bool>(marks()["isHiding"]); }
    /// Whether the back key closes the dialog.
    virtual bool closesOnBack() const { return true; }
    /// Sets the close callback. It is called once with the value of setResult(), after the exit animation or
    /// when the dialog's scene is destroyed.
    void onClosed(Once<Value> closed) { closed_ = std::move(closed); }
    void setResult(Value result) { result_ = std::move(result); }
    /// Called once, 0.1 s after the dialog has left its scene; at once when no scene runs.
    void onRemoved(Once<> callback_remove) { removed_ = std::move(callback_remove); }
    /// Hands the close callback to a follow-up dialog.
    Once<Value> takeClosed() { return std::exchange(closed_, {}); }

    /// Switches all buttons on or off, and with them the back key.
    void enableButtons(bool enabled);
    /// A dark sheet behind the dialog that takes all touches.
    void showMask(bool on, double seconds = 0.2, int opacity = 180);
    void hideMask(double seconds);

protected:
    /// When the owner's close callback runs, and whether the dialog leaves the scene.
    enum class Closer {
        closeDialog,        // 0.1 s after the removal; the common exit plays twice as fast
        closeDialog2,       // just before the removal
        closeDialogNoRemove // when the exit has been played; the owner removes the dialog
    };
    Closer closer = Closer::closeDialog2;

    /// All of it can be drawn, so it becomes visible. Not called for a page of the events center.
    virtual void appear();
    /// The pop-in, which a dialog that fills the screen lacks; a subclass may play a clip of its layout
    /// instead.
    virtual void playShow();
    /// The exit; returns its length in seconds, 0 to leave at once.
    virtual double playHide();
    /// The pop-in begins.
    virtual void onShow() {}
    /// The exit begins.
    virtual void onClose() {}
    /// Called after the dialog has been refitted to a resized screen.
    virtual void onScreenResize() {}
    void onExit() override;
    void visit(Canvas& canvas, const Transform& parent, const Paint& inherited) override;

    /// For a dialog's constructor: it fills the screen. What was shown stays until all of the dialog can be
    /// drawn, so it must not fade in itself. The scene behind it is not drawn then, and notices keep below
    /// its header.
    void fillScreen(float headerHeight = kTitleHeight) { headerHeight_ = headerHeight; }
    /// For one that leaves the view before it closes. What lies beside the screen stays unseen.
    void showSceneBehind();
    static constexpr float kTitleHeight = 165; // of a header that is a title and its buttons

    /// Binds a button by its path from the layout's container; a missing one is an error.
    Button& onClick(std::string_view path, std::function<void()> handler);
    /// Binds the button if the layout has it.
    void onClickIfThere(std::string_view path, std::function<void()> handler);

    bool isPlayCommonMusicShow = true;  // the common opening sound
    bool isPlayCommonMusicClose = true; // the common closing sound
    bool useCommonResolution = true;    // shrinks where the screen is lower than the dialog

private:
    friend class PopupController;
    void fitScreen();
    void listen(const char* event, const std::function<void()>& handler);
    void finish();
    void leave();
    Node& mask();

    std::string popupKey_;
    std::optional<float> headerHeight_;
    std::optional<Rect> screenInside_; // of one that leaves: the screen, in the space of root()
    std::shared_ptr<Node> node_;
    Node* root_ = nullptr;
    Handle<Node> mask_;
    bool isLeaving_ = false; // leave() calls the callbacks
    bool isFromActivityCenter_ = false;
    bool areButtonsOn_ = true;
    bool isAskedFor_ = false;
    Value result_;
    Once<Value> closed_;
    Once<> removed_;
};
