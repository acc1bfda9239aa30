/*
 * Builds a row of choice cards from a UI layout and names them by number, so that the chosen one's
 * picture can later be found by that name and marked.
 */
#include "src/Systems/Activity/Boards/PickOne.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/UI/CreatorUITools.h"

namespace {

constexpr float kPitch = 228;

} // namespace

PickOne& PickOne::fill(Node& holder, const std::vector<Choice>& choices,
                       const std::function<void(int)>& picked)
{
    constexpr float kWidest = 700;
    holder.removeAllChildren();
    auto& row = holder.add(std::make_shared<PickOne>());
    auto count = static_cast<float>(choices.size());
    // Three cards need 3 * 228 = 684 points and keep their size; four need 912 and shrink to 700 /
    // 912, about 0.77. Counting at least one card avoids a division by zero for an empty list.
    row.setScale(std::min(1.f, kWidest / (kPitch * std::max(1.f, count))));
    for (int number = 1; const Choice& choice : choices) {
        Node& card = row.add(CreatorUITools::getInstance().createUi("game_boards/ui/choice"));
        card.setName("choice_" + std::to_string(number));
        card.need<Sprite>("picture").setPicture(choice.picture);
        card.need<Sprite>("price_icon").setPicture(choice.priceIcon);
        card.need<Label>("title").setText(choice.title);
        card.need<Label>("line").setText(choice.line);
        card.need<Label>("price").setText(FONTS::format(choice.price, true));
        if (!choice.isAffordable) card.need("price").setColor(Color::hex(0xFF8A8A));
        card.need<Button>("btn").setPressedNode(card);
        card.need<Button>("btn").onClick(std::bind_front(picked, number++));
    }
    row.setUpright(false);
    return row;
}

void PickOne::setUpright(bool isUpright)
{
    constexpr float kUprightPitch = 296;
    // Places are spread evenly about 0: three cards get -1, 0 and 1. That makes x -228, 0 and 228,
    // or upright y 296, 0 and -296, with the first card on top.
    float place = (1 - static_cast<float>(children().size())) / 2;
    for (const auto& card : children()) {
        card->setPosition(isUpright ? Vec2{0, -kUprightPitch * place} : Vec2{kPitch * place, 0});
        ++place;
    }
}

Node& PickOne::picture(int choice) const
{
    return need("choice_" + std::to_string(choice) + ".picture");
}

void PickOne::showPicked(int choice) const
{
    Node& chosen = picture(choice);
    // The chosen card is known as the direct parent of its picture. With another node between the
    // two, it would fade as well.
    for (const auto& card : children())
        if (card.get() != chosen.parent()) card->run(fadeTo(0.15, 130));
    BoardKit::pulse(chosen, 1.15f);
    chosen.run(forever(sequence(rotateTo(0.06, 7), rotateTo(0.06, -7))));
}
