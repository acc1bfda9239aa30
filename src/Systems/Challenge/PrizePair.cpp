/*
 * Places two holders and a plus sign in a parent node, and can divide one prize between the
 * holders.
 */
#include "src/Systems/Challenge/PrizePair.h"

#include "engine/draw/Sprite.h"
#include "src/Systems/Challenge/ChallengeArt.h"

PrizePair PrizePair::addTo(Node& parent, Place left, Place right, float plusScale)
{
    auto addHolder = [&parent](const char* name, Place place) -> Node& {
        Node& holder = parent.add(std::make_shared<Node>());
        holder.setName(name);
        holder.setPosition(place.x, 0);
        holder.setScale(place.scale);
        return holder;
    };
    // The parent owns the holders and the pair only refers to them, so it must not be used after
    // the parent's children are removed.
    PrizePair pair{addHolder("left", left), addHolder("right", right)};
    parent.add(std::make_shared<Sprite>("#challenge/textures/endless_item/plus2.png")).setScale(plusScale);
    return pair;
}

void PrizePair::showSplit(const Value& prize, bool show_common_btn) const
{
    Value coins = Value::table(), others = Value::table();
    // {coins: 500, other: 2} becomes {coins: 500} for the left and {other: 2} for the right. A
    // prize without coins leaves the left table empty.
    for (const auto& [kind, amount] : prize.fields()) (kind == "coins" ? coins : others).set(kind, amount);
    ChallengeArt::createCommonReward(coins, left, true, show_common_btn);
    ChallengeArt::createCommonReward(others, right, true, show_common_btn);
}
