/*
 * Puts a badge or a pulsing dot on a node as a named child, and finds it by that name at the next
 * call. The badge is built anew for each count, while the dot is kept and only scaled.
 */
#include "src/UI/RedPointTools.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

namespace {

constexpr const char* kRedDisc = "commonpics/red_point.png";

} // namespace

void RedPointTools::updateCommonRedCount(Node& node, int count, float scale, const Look& look)
{
    if (Node* before = node.find("red_count")) before->removeFromParent();
    // The old badge is gone by now, so returning leaves the node bare. The exclamation count is
    // negative and must be let through.
    if (count <= 0 && count != kExclamation) return;
    bool isWholePicture = count == kExclamation && !look.custom_exclamation_path.empty();
    std::string disc = look.custom_red_path.empty() ? kRedDisc : look.custom_red_path;
    auto& badge = node.add(std::make_shared<Sprite>(isWholePicture ? look.custom_exclamation_path : disc));
    badge.setName("red_count");
    badge.setScale(scale);
    if (isWholePicture) return;

    auto& number = badge.add(std::make_shared<Label>("commonfonts/Glober-Heavy.ttf", 26.f));
    number.setOutline({110, 8, 24}, 2);
    number.shrinkToWidth(badge.width() * 0.8f);
    number.setText(count == kExclamation ? "!" : count > 99 ? "99+" : std::to_string(count));
    number.setPosition(Vec2{badge.width() / 2, badge.height() / 2} + look.font_pos);
}

void RedPointTools::updateCommonRedSpine(Node& node, bool show, float scale)
{
    Node* holder = node.find("red_dot");
    if (holder && !show) holder->removeFromParent();
    if (!show) return;
    if (!holder) {
        // The holder carries the caller's scale and the disc inside it the pulse, so neither
        // overwrites the other: with a scale of 2 the disc goes between 1.1 and 1.4.
        holder = &node.add(std::make_shared<Node>());
        holder->setName("red_dot");
        auto& dot = holder->add(std::make_shared<Sprite>(kRedDisc));
        dot.setScale(0.55f);
        dot.run(forever(sequence(scaleTo(0.5, 0.7f), scaleTo(0.5, 0.55f))));
    }
    holder->setScale(scale);
}
