#include "src/UI/Popup/CreatorNode.h"

#include "engine/ColorLayer.h"
#include "engine/Screen.h"
#include "engine/Stage.h"
#include "src/Common/Services.h"
#include "src/Event/EventCenter.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/PopupAnimation.h"

namespace {

constexpr int kDialogZ = 10;

void eachButton(Node& node, const std::function<void(Button&)>& visit)
{
    if (auto* button = dynamic_cast<Button*>(&node)) visit(*button);
    for (const auto& child : node.children()) eachButton(*child, visit);
}

} // namespace

CreatorNode::CreatorNode(std::string_view layout, std::string popupKey) : popupKey_(std::move(popupKey))
{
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

void CreatorNode::show(double delay_)
{
    Scene* scene = Stage::shared().scene();
    if (!scene) return finish();
    auto self = std::static_pointer_cast<Node>(shared_from_this());
    setPosition(Screen::center());
    if (useCommonResolution) fitScreen();
    showMask(true);
    node_->setVisible(false);
    scene->add(self, kDialogZ);
    if (isPlayCommonMusicShow) Services::tell("sound.play", {{"name", "common_popups_open"}});
    run(sequence(delay(delay_), call([this] {
                     node_->setVisible(true);
                     playShow();
                     onShow();
                 })));
}

void CreatorNode::playShow()
{
    PopupAnimation::popWin_4(*node_, {.delay = 0});
}

double CreatorNode::playHide()
{
    return PopupAnimation::popExitWin(*node_);
}

void CreatorNode::fitScreen()
{
    setScale(std::min(1.0f, Screen::height() / 1280)); // dialogs keep within that height of the design
}

void CreatorNode::hide()
{
    if (hiding_) return;
    hiding_ = true;
    mark("isHiding", true);
    enableButtons(false);
    onClose();
    if (isPlayCommonMusicClose) Services::tell("sound.play", {{"name", "common_popups_close"}});
    if (!isRunning()) return finish();
    double seconds = playHide();
    hideMask(seconds);
    run(sequence(delay(seconds), removeSelf()));
}

void CreatorNode::onExit()
{
    hiding_ = true;
    if (mask_) mask_->removeFromParent();
    finish();
}

void CreatorNode::finish()
{
    closed_(result_);
}

void CreatorNode::enableButtons(bool enabled)
{
    eachButton(*node_, [enabled](Button& button) { button.setTouchable(enabled); });
}

void CreatorNode::showMask(bool on, double seconds, int opacity)
{
    if (!on) return hideMask(seconds);
    if (!mask_) {
        auto sheet = std::make_shared<ColorLayer>(Color{5, 2, 16}, Size{4000, 4000}, 0);
        sheet->setName("mask");
        auto shield = PopupAnimation::touchShield();
        sheet->setTouch(*shield->touch());
        mask_ = Handle<Node>(add(sheet, -1));
    }
    mask_->run(fadeTo(seconds, opacity));
}

void CreatorNode::hideMask(double seconds)
{
    if (mask_) mask_->run(fadeOut(seconds));
}
