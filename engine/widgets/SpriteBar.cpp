#include "engine/widgets/SpriteBar.h"

SpriteBar::SpriteBar() : bar_(std::make_shared<NineSlice>()), clip_(std::make_shared<ClipNode>())
{
    for (Node* part : {static_cast<Node*>(bar_.get()), static_cast<Node*>(clip_.get())})
        part->setAnchor(0, 0);
    setCascade(true, true);
    add(bar_);
    add(clip_);
    changed();
}

SpriteBar::SpriteBar(std::string_view picture, Rect insets) : SpriteBar()
{
    setPicture(picture, insets);
}

void SpriteBar::setPicture(std::string_view picture, Rect insets)
{
    bar_->setPicture(picture, insets);
    if (size() == Size{}) setSize(bar_->frame().size);
}

void SpriteBar::setSize(Size size)
{
    Node::setSize(size);
    clip_->setSize(size);
    changed();
}

void SpriteBar::changeIntoClip(Node& node, Vec2 offset)
{
    if (rider_ && rider_.get() != &node) rider_->removeFromParent();
    node.changeParent(*clip_);
    rider_ = Handle<Node>(node);
    riderOffset_ = offset;
    changed();
}

void SpriteBar::changed()
{
    float shown = width() * share();
    bar_->setSize({shown, height()});
    bar_->setVisible(shown > 0);
    if (rider_) rider_->setPosition(Vec2{shown, height() / 2} + riderOffset_);
}
