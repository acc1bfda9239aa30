/*
 * Builds a small panel for a level still to be reached, out of the text and the star of its
 * definition.
 */
#include "src/Systems/Achievement/Base/NextAchievement.h"

#include "engine/draw/Sprite.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Base/AchievementItemNode.h"
#include "src/Systems/CommonUI/PrizesAhead.h"

std::shared_ptr<Node> makeNextAchievement(const OpenKey& key)
{
    const AchievementLevel& level = AchievementDefinitions::get().find(key.id)->level(key.level);
    // The sprite starts empty: bindAchievementIcon() is given it to fill, and PrizesAhead then
    // takes it as its one thing.
    auto seal = std::make_shared<Sprite>();
    AchievementController::getInstance().bindAchievementIcon(*seal, key.id, key.level,
                                                             {.scale = 0.34f, .color_level = level.star});
    return std::make_shared<PrizesAhead>("Next: " + AchievementItemNode::describe(level),
                                         PrizesAhead::Things{seal}, Size{80, 76}, 1);
}
