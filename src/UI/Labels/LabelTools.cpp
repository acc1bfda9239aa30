/*
 * Fits labels into a given width by scaling them, cutting their text or letting it slide. The
 * fitting functions work from the text or scale that the label has at the time of the call, so
 * they have to be called again after a change. Two of them leave state behind:
 * adaptForTwoElement() marks its nodes with their first scale, and createSlideName() puts the
 * label into a clipping window that later calls find by name.
 */
#include "src/UI/Labels/LabelTools.h"

#include "engine/core/Text.h"
#include "engine/draw/ClipNode.h"
#include "src/Common/FONTS.h"

#include <cmath>

namespace {

constexpr int kSliding = -7502; // tag of a text's run
constexpr const char* kWindow = "slide_window";

/// The scale that the layout gave the node, before it was fitted.
float ownScale(Node& node)
{
    // Stored at the first call only. Later fits start from it again, so repeated calls do not
    // shrink the node further and further.
    if (!node.marks()["fittedFrom"]) node.mark("fittedFrom", node.scale().x);
    return static_cast<float>(node.marks()["fittedFrom"].number(1));
}

float drawnWidth(const Node& node)
{
    return node.width() * node.scale().x;
}

void placeFrom(Node& node, float left)
{
    // The position is that of the anchor: a node drawn 100 wide with anchor 0.5 and its left edge
    // at 20 stands at 70.
    node.setPosition(left + drawnWidth(node) * node.anchor().x, node.y());
}

} // namespace

void LabelTools::adaptForTwoElement(Node& icon, Label& label, float maxWidth, float maxScale, float gap)
{
    float iconScale = ownScale(icon), labelScale = ownScale(label);
    float whole = icon.width() * iconScale + gap + label.width() * labelScale;
    // Icon 40, gap 10 and label 150 make 200, so a limit of 100 gives 0.5. In a parent 300 wide
    // the icon then runs from 100 to 120 and the label from 125 to 200.
    float scale = std::min(maxScale, maxWidth / std::max(1.0f, whole));
    icon.setScale(iconScale * scale);
    label.setScale(labelScale * scale);
    float middle = icon.parent() ? icon.parent()->width() / 2 : 0;
    float left = middle - whole * scale / 2;
    placeFrom(icon, left);
    placeFrom(label, left + drawnWidth(icon) + gap * scale);
}

void LabelTools::setLabelWithMaxWidth(Label& label, const std::string& text, float maxWidth, float shownWidth)
{
    label.setText(text);
    if (label.textSize().width <= maxWidth) return;
    std::string_view kept;
    // Tries longer and longer cuts, the first of 11 bytes, until one is wider than `shownWidth`.
    // That width is measured without the dots, so it should leave room for them. If the first cut
    // is already too wide, only "..." remains.
    for (size_t bytes = 11; kept.size() < text.size(); ++bytes) {
        std::string_view longer = cutUtf8(text, bytes);
        label.setText(longer);
        if (label.textSize().width > shownWidth) break;
        kept = longer;
    }
    label.setText(std::string(kept) + "...");
}

float LabelTools::shrinkLabel(Label& label, float maxWidth, float maxScale)
{
    float width = label.textSize().width;
    // An empty text has no width to divide by and takes the largest scale.
    float scale = width > 0 ? std::min(maxScale, maxWidth / width) : maxScale;
    label.setScale(scale);
    return scale;
}

void LabelTools::setSpeicalLabelScale(Label& label, double value, float maxWidth, std::optional<float> scale)
{
    // The value is set only to be measured. The label ends up empty, with a scale that suits this
    // value, and without a given `scale` it does not grow.
    label.setText(FONTS::format(value, true));
    shrinkLabel(label, maxWidth, scale.value_or(label.scale().x));
    label.setText("");
}

void LabelTools::adjustLabelByWidth(Label& label, float max_width, float max_scale_X,
                                    std::optional<float> max_scale_Y)
{
    Vec2 scale = label.scale();
    float width = drawnWidth(label);
    // Nothing to do when the width is exact, or when the label is narrower and may not grow any
    // more.
    if (width == max_width || (width < max_width && scale.x >= max_scale_X)) return;
    if (width > 0) scale = scale * (max_width / width);
    // Narrow labels grow as well: drawn 50 wide at scale 1 with a limit of 100, one would reach 2,
    // but a `max_scale_X` of 1.5 stops it there. `max_scale_Y` counts only in this case.
    if (width <= 0 || scale.x > max_scale_X) scale = {max_scale_X, max_scale_Y.value_or(max_scale_X)};
    label.setScale(scale.x, scale.y);
}

void LabelTools::createSlideName(Label& label, float width, bool need_mid)
{
    Node* window = label.parent();
    // A label that is already in a window keeps it. Its own position is then overwritten below, so
    // to move the text, move the window.
    if (!window || window->name() != kWindow) {
        auto fresh = std::make_shared<ClipNode>();
        fresh->setName(kWindow);
        fresh->setPosition(label.position());
        fresh->setAnchor(label.anchor().x, label.anchor().y);
        if (window) window->add(fresh, label.z());
        label.changeParent(*fresh, false);
        window = fresh.get();
    }
    // An earlier slide would go on moving the label after it is placed.
    label.stop(kSliding);
    // A text wider than the window starts at the left edge even when it should be centred, so its
    // beginning is seen first.
    float wide = drawnWidth(label), left = need_mid ? std::max(0.0f, (width - wide) / 2) : 0;
    window->setSize({width, label.height() * label.scale().y});
    label.setPosition(0, window->height() * label.anchor().y);
    placeFrom(label, left);
    if (wide <= width) return;
    // Slides 40 units a second: a text of 300 in a window of 200 takes 2.5 seconds each way. The
    // two moves cancel out, so the loop does not drift.
    double seconds = (wide - width) / 40;
    label.run(forever(sequence(delay(1.5), moveBy(seconds, {width - wide, 0}), delay(1.5),
                               moveBy(seconds, {wide - width, 0}))),
              kSliding);
}
