/*
 * Fills a theme's task row from cur_data: texts, count, bar and seal. Subclasses reuse showCount
 * with numbers of their own. After a collection the row updates itself first and then sends two
 * events, through which other views learn of the change.
 */
#include "src/Systems/Achievement/Slots/ThemeAchievementItemNode.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "engine/widgets/Gauge.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Achievement/AchievementController.h"

#include <cmath>

ThemeAchievementItemNode::ThemeAchievementItemNode(const AchievementState& task, bool showHidden)
    : AchievementItemNode(task, showHidden)
{
    Node& seal = root.need("seal_node");
    seal.setPosition(seal.x(), 0);
    AchievementIcons::ensureAchievementIconOnReference(task.ach_key.id);
    // Run here so that the overrides of this class take effect; during the base constructor they
    // are not yet in place.
    updatePart();
}

void ThemeAchievementItemNode::refresh()
{
    // An update in the middle of a collection is left out, because onCollectAchievementEnd brings
    // the row up to date afterwards.
    if (!isCollecting()) updateData(false);
}

void ThemeAchievementItemNode::bindSeal(Sprite& sprite, const AchievementState& task, float scale)
{
    const AchievementKey& key = task.ach_key;
    // Tasks are numbered up to kThemeTasks, so the comparison leaves just the last one without
    // tint_ready.
    AchievementController::getInstance().bindAchievementIcon(
        sprite, key.id, key.task,
        {.scale = scale, .color_level = task.level().star, .tint_ready = key.task < kThemeTasks});
}

void ThemeAchievementItemNode::updateNameAndDesc()
{
    const AchievementLevel& task = cur_data.level();
    root.need<Label>("name_node.name").setText(task.name);
    setDesc(replaceAll(task.desc, "%s", FONTS::int2String(task.target)));
}

void ThemeAchievementItemNode::updateProgress(bool isAni)
{
    AchievementItemNode::updateProgress(isAni);
    double target = cur_data.level().target;
    // A reached task shows its full target, whatever the progress says, so the text and the bar
    // agree.
    showCount(cur_data.isReached() ? target : cur_data.progress, target);
}

void ThemeAchievementItemNode::showCount(double count, double target)
{
    Node& bar = root.need("progress_node.node_47");
    bar.need<Label>("text").setText(FONTS::int2String(count) + "/" + FONTS::int2String(target));
    // Rounded down, so the bar is not full too early: 199 of 200 gives 99, not 100. The target
    // must not be 0.
    bar.need<Gauge>("sprt_49").setPercentage(std::floor(count * 100 / target));
}

void ThemeAchievementItemNode::updateStar()
{
    root.need("star_node").setVisible(false);
}

void ThemeAchievementItemNode::updateSeal()
{
    auto& seal = root.need<Sprite>("seal_node.special_seal");
    for (const char* name : {"seal_node.hidden", "seal_node.old_special_seal"})
        root.need(name).setVisible(false);
    // The empty socket and the seal exclude each other: the socket shows until the task is
    // reached.
    root.need("seal_node.socket").setVisible(!cur_data.isReached());
    seal.setVisible(false);
    seal.setPosition(0, 0);
    if (cur_data.isReached()) bindSeal(seal, cur_data, 0.58f);
}

void ThemeAchievementItemNode::onCollectAchievementEnd(const Value& reply)
{
    updateData(true);
    EventCenter::pushEvent(EVENTNAMES::ACHIEVEMENT::ON_COLLECT_ACHIEVEMENT_THEME_PRIZE_END, reply);
    // The icons in the theme grid listen for this event and redraw their marks and red count.
    EventCenter::pushEvent(EVENTNAMES::ACHIEVEMENT::UPDATE_REDPOINT,
                           {{"type", nameOf(AchievementCategory::Slots)}});
}
