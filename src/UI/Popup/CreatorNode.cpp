/*
 * Carries a dialog from building its layout to handing over its result. show() adds it to the
 * running scene unseen, and after the delay and a rehearsal appear() reveals it. hide() marks it,
 * switches its buttons off and plays the exit, after which leave() calls the callbacks in the
 * order that `closer` sets. If the dialog goes without leave(), onExit() calls them instead, and
 * isLeaving_ keeps the two from both doing so.
 */
#include "src/UI/Popup/CreatorNode.h"

#include "engine/core/Asked.h"
#include "engine/core/Log.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Crossfade.h"
#include "engine/scene/LateTap.h"
#include "engine/scene/Rehearsal.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupAnimation.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/Popup/ScreenFit.h"
#include "src/UI/ThemePause.h"

namespace {

constexpr int kDialogZ = 10; // of all dialogs, so that the latest lies above the others

// Tests the node itself and then descends into all children, those of a button included, so nested
// buttons are found too.
void eachButton(Node& node, const std::function<void(Button&)>& visit)
{
    if (auto* button = dynamic_cast<Button*>(&node)) visit(*button);
    for (const auto& child : node.children()) eachButton(*child, visit);
}

} // namespace

CreatorNode::CreatorNode(std::string_view layout, std::string popupKey) : popupKey_(std::move(popupKey))
{
    // Without a key, the last part of the path becomes the name: "commontips/ui/exit" gives
    // "exit". Without a slash, rfind() returns npos, and npos + 1 wraps to 0, which keeps the
    // whole path.
    setName(popupKey_.empty() ? layout.substr(layout.rfind('/') + 1) : std::string_view(popupKey_));
    node_ = layout.empty() ? std::make_shared<Node>() : CreatorUITools::getInstance().createUi(layout);
    add(node_);
    root_ = node_->find("root");
    if (!root_) root_ = node_.get();
    for (const char* path : {"default_close", "root.default_close"}) onClickIfThere(path, [this] { hide(); });
}

Button& CreatorNode::onClick(std::string_view path, std::function<void()> handler)
{
    auto& button = node_->need<Button>(path);
    button.onClick(std::move(handler)); // the button dies with the dialog
    return button;
}

void CreatorNode::onClickIfThere(std::string_view path, std::function<void()> handler)
{
    if (node_->find<Button>(path)) onClick(path, std::move(handler));
}

// --- Opening ---

void CreatorNode::show(double delay_)
{
    Scene* scene = Stage::shared().scene();
    // Nothing can be shown without a scene, but the close callback still has to run, or its owner
    // would wait for it in vain.
    if (!scene) return finish();
    PopupController::getInstance().showActions(*this);
    fitScreen();
    mask();
    // Stays so until appear(). The back key handler below and coversScene() read this visibility,
    // so neither takes a waiting dialog for an open one.
    node_->setVisible(false);
    scene->add(std::static_pointer_cast<Node>(shared_from_this()), kDialogZ);
    BackKey::listen(*this, [this] {
        if (!node_->isVisible() || !areButtonsOn_ || !closesOnBack()) return;
        Jukebox::playMusic("common_popups_close"); // a key does not click
        hide();
    });
    listen(EVENTNAMES::SYSTEM::SCREEN_RESIZE, [this] {
        fitScreen();
        onScreenResize();
    });
    listen(EVENTNAMES::DIALOG::COLLECT_ALL_DIALOG, [this] { hide(); });
    if (isPlayCommonMusicShow) Jukebox::playMusic("common_popups_open");
    auto whole = [this] {
        // hide() may have come during the delay or the rehearsal; the dialog must not pop in while
        // it is leaving.
        if (!isHiding()) appear();
    };
    run(sequence(delay(delay_), call([this, whole] { Rehearsal::of(*node_, whole); })));
    if (OnScreen::isTaken(Layer::Cover)) ThemePause::pauseAllActionsOnNode(*this);
}

void CreatorNode::appear()
{
    if (headerHeight_) Crossfade::begin();
    node_->setVisible(true);
    Stage::shared().touches().onChange();
    showMask(true);
    playShow();
    onShow();
}

void CreatorNode::showInActivityCenter(Node& page)
{
    isFromActivityCenter_ = true;
    for (const char* name : {"default_close", "btn_close", "close_btn"})
        for (Node* holder : {node_.get(), root_})
            if (Node* close = holder->find(name)) close->setVisible(false);
    page.add(std::static_pointer_cast<Node>(shared_from_this()));
    onShow();
}

void CreatorNode::listen(const char* event, const std::function<void()>& handler)
{
    EventCenter::registerObjectEvent(
        event, [handler](const Value&) { handler(); }, *this);
}

void CreatorNode::playShow()
{
    if (!headerHeight_) PopupAnimation::popWin_4(*node_, {.delay = 0});
}

void CreatorNode::fitScreen()
{
    setPosition(Screen::center());
    if (!useCommonResolution) return;
    // Runs again after each resize, so the component of the first call is looked up and reused,
    // not attached twice.
    auto* fitting = component<ScreenFit>();
    if (!fitting) fitting = &attach(std::make_shared<ScreenFit>(*node_));
    fitting->fit();
}

void CreatorNode::showSceneBehind()
{
    // The exchange empties headerHeight_, so a second call changes nothing and the first rectangle
    // stays. It is stored in the space of root(), and visit() turns it back into world space for
    // each drawing: when root() slides 300 to the right, the clip goes along by 300.
    if (std::exchange(headerHeight_, {})) screenInside_ = root_->world().inverse().bounds(Screen::bounds());
}

void CreatorNode::visit(Canvas& canvas, const Transform& parent, const Paint& inherited)
{
    if (screenInside_) canvas.pushClip(root_->world().bounds(*screenInside_));
    Node::visit(canvas, parent, inherited);
    if (screenInside_) canvas.popClip();
}

// --- Closing ---

void CreatorNode::hide()
{
    if (isHiding()) return;
    // Only the event is sent here. isHiding() stays false, and the callbacks wait until the page
    // is taken down and onExit() runs.
    if (isFromActivityCenter_) {
        EventCenter::pushEvent(EVENTNAMES::ACTIVITY_CENTER::CLOSE);
        return;
    }
    auto self = shared_from_this();            // closing may change the scene
    ThemePause::resumeAllActionsOnNode(*this); // what covers it may wait for that
    // Set before onClose() and the callbacks, so that a hide() called from one of them returns at
    // the top.
    mark("isHiding", true);
    Stage::shared().touches().onChange();
    LateTap::onClose();
    enableButtons(false);
    showSceneBehind();
    onClose();
    // A dialog that is not running skips the sound, the exit and leave(). The qualified call
    // reaches this class's onExit() even if a subclass overrides it.
    if (!isRunning()) return CreatorNode::onExit();
    if (isPlayCommonMusicClose) Jukebox::playMusic("common_popups_close");
    double seconds = playHide();
    hideMask(seconds);
    run(sequence(delay(seconds), call([this] { leave(); })));
}

void CreatorNode::expire()
{
    if (isFromActivityCenter_)
        EventCenter::pushEvent(EVENTNAMES::ACTIVITY_CENTER::REFRESH);
    else
        hide();
}

void CreatorNode::leave()
{
    constexpr double kAfterRemoval = 0.1;
    // Holds the dialog through the rest of this function, since removeFromParent() may drop the
    // last other owner.
    auto self = std::static_pointer_cast<CreatorNode>(shared_from_this());
    if (closer != Closer::closeDialog) finish();
    // The dialog remains in the scene, so its back key and its touch-taking mask are put out of
    // the way. isLeaving_ stays false, which leaves removed_ to onExit() when the owner takes the
    // dialog out.
    if (closer == Closer::closeDialogNoRemove) {
        BackKey::ignore(*this);
        return mask().setVisible(false);
    }

    // Has to precede the removal: onExit() then returns early and does not call the callbacks that
    // leave() is about to call.
    isLeaving_ = true;
    removeFromParent();
    // The queue goes on only now, so a popup that closes this way cannot open again while it is leaving.
    auto afterRemoval = [late = closer == Closer::closeDialog ? self : nullptr,
                         removed = std::exchange(removed_, {})] {
        // `late` is set only for closeDialog. It keeps the removed dialog alive until its close
        // callback has run; in the other cases that callback ran before the removal, and the
        // dialog may be gone by now.
        if (late) late->finish();
        removed();
    };
    if (!Stage::shared().scene()) return afterRemoval();
    TimerCallFunc::addCallFunc(afterRemoval, kAfterRemoval, "CreatorNode");
}

double CreatorNode::playHide()
{
    return PopupAnimation::popExitWin(*node_, {.speed = closer == Closer::closeDialog ? 0.5 : 1});
}

void CreatorNode::onExit()
{
    mark("isHiding", true);
    if (isLeaving_) return;
    // Reached when the scene is destroyed around an open dialog, or from hide() when it is not
    // running.
    finish();
    std::exchange(removed_, {})();
}

void CreatorNode::finish()
{
    PopupController::getInstance().hideActions(*this);
    // Taken out before the call, so a later finish() cannot deliver the result again. If a
    // follow-up dialog has taken the callback already, that one reports to the owner.
    auto closed = takeClosed();
    // Passes the origin on while the callback runs: what it opens counts as the player's if this
    // dialog did.
    Asked asked(isAskedFor_);
    errors::guard("popup", [&] { closed(result_); });
}

// --- Its parts ---

void CreatorNode::enableButtons(bool enabled)
{
    areButtonsOn_ = enabled;
    eachButton(*node_, [enabled](Button& button) { button.setTouchable(enabled); });
}

void CreatorNode::showMask(bool on, double seconds, int opacity)
{
    if (on)
        mask().run(fadeTo(seconds, opacity));
    else
        hideMask(seconds);
}

void CreatorNode::hideMask(double seconds)
{
    // Reads mask_ and not mask(), which would create a sheet just to fade it out, as for a page of
    // the events center.
    if (mask_) mask_->run(fadeOut(seconds));
}

Node& CreatorNode::mask()
{
    // Created on first use, fully transparent. show() asks for it before the delay, so touches are
    // taken from then on, while the darkening waits for showMask(). The z of -1 puts it beneath
    // the layout.
    if (!mask_) {
        auto sheet = std::make_shared<ColorLayer>(Color{5, 2, 16}, Size{4000, 4000}, 0);
        sheet->setName("mask");
        sheet->setTouch(*PopupAnimation::touchShield()->touch());
        mask_ = Handle<Node>(add(sheet, -1));
    }
    return *mask_;
}
