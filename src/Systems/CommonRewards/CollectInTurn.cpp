/*
 * Runs the callback at once when nothing is being collected, and otherwise looks again every 0.1
 * seconds through an action on the node.
 */
#include "src/Systems/CommonRewards/CollectInTurn.h"

#include "engine/scene/Actions.h"

void collectInTurn(Node& node, const std::function<bool()>& isBeingCollected,
                   const std::function<void()>& collect)
{
    if (!isBeingCollected()) return collect();
    auto again = [&node, isBeingCollected, collect] { collectInTurn(node, isBeingCollected, collect); };
    node.run(sequence(delay(0.1), call(again)));
}
