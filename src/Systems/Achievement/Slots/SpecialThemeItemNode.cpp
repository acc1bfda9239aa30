/*
 * Turns the ordinary task row into the row of a theme's last task: it adds the poster, rearranges
 * the texts and the seal around it, and makes the bar count the theme's other tasks.
 */
#include "src/Systems/Achievement/Slots/SpecialThemeItemNode.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/CreatorUITools.h"

SpecialThemeItemNode::SpecialThemeItemNode(const AchievementState& task, bool showHidden)
    : ThemeAchievementItemNode(task, showHidden)
{
    root.need("bg").setVisible(false);
    root.add(
        CreatorUITools::getInstance().createUi("achievement_packs/achievement_base/ui/special_theme_achieve"),
        -1);
    auto& icon = iconNode().need<Sprite>("icon");
    // The size laid out for the icon is kept and put back, so that the poster fills the same room
    // whatever its picture measures.
    Size room = icon.size();
    icon.setPicture(LobbyThemeControl::iconOf(task.ach_key.id.index));
    icon.setSize(room);

    // The poster takes the seal's place, and the seal moves in between the texts and the button.
    constexpr Vec2 kTextShift{-24, 0};
    for (const char* text : {"name_node", "desc"})
        root.need(text).setPosition(root.need(text).position() + kTextShift);
    root.need<Label>("name_node.name").shrinkToWidth(246);
    root.need("seal_node").setPosition(118, 38);
    root.need("seal_node").setScale(0.72f);
    // The base constructor can't reach this class's updateProgress, as virtual calls made there
    // stop at the base, so the row is brought up to date again here.
    updatePart();
}

void SpecialThemeItemNode::updateProgress(bool isAni)
{
    // The base writes its own count first, and showCount below replaces it.
    ThemeAchievementItemNode::updateProgress(isAni);
    constexpr int kOthers = kThemeTasks - 1;
    auto tasks = AchievementController::getInstance().getThemeState(cur_data.ach_key.id.index)->tasks;
    auto reached =
        std::ranges::count_if(tasks.begin(), tasks.begin() + kOthers, &AchievementState::isReached);
    showCount(cur_data.isReached() ? kOthers : static_cast<double>(reached), kOthers);
}
