/*
 * Builds the panel of one theme from the controller's state: the buttons, the spin count and a row
 * for each task. The rows are made once and kept in rows_, and refresh asks each to update itself.
 * The theme must have a state in the controller, as it is read without a check. A change of theme
 * needs a new panel.
 */
#include "src/Systems/Achievement/Slots/SingleThemeNode.h"

#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Config/ThemeList.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Slots/SpecialThemeItemNode.h"
#include "src/Systems/Achievement/Slots/ThemeGoButton.h"
#include "src/UI/CreatorUITools.h"

SingleThemeNode::SingleThemeNode(const ListedTheme& theme, const Ways& ways) : theme_id_(theme.theme_id)
{
    CreatorUITools::getInstance().createUi("achievement_packs/achievement_base/ui/single_theme_event", *this);
    setName("single_theme");
    for (const auto& [name, way] : {std::pair{"root.back_node.btn", ways.back},
                                    {"root.left_btn", ways.previous},
                                    {"root.right_btn", ways.next}}) {
        // A missing function is bound all the same, but its button is hidden on the next line.
        need<Button>(name).onClick(way);
        need(name).setVisible(way != nullptr);
    }
    need("root.back_node.btn").mark("sound", "common_press_button");
    // The label keeps the layout's text when the theme is not in the list.
    if (const ThemeEntry* known = findTheme(theme_id_)) need<Label>("root.theme_name").setText(known->name);
    showSpins();

    // A copy, so taking the last task off below does not change the controller's state. It must
    // hold at least one task for back() and pop_back().
    auto tasks = AchievementController::getInstance().getThemeState(theme_id_).value().tasks;
    Node& column = need("root.task_node");
    auto& last = column.add(std::make_shared<SpecialThemeItemNode>(tasks.back()));
    last.iconNode().need("Sprite_Only").setVisible(theme.isOnly);
    last.iconNode().attach(std::make_shared<ThemeGoButton>(last.iconNode(), theme));
    rows_.push_back(&last);
    tasks.pop_back();
    for (const AchievementState& task : tasks)
        rows_.push_back(&column.add(std::make_shared<ThemeAchievementItemNode>(task)));
    // Six less than the height of a row, so neighbours overlap by that much. The last task is row
    // 0 at y 0, and the first task comes next, one step lower.
    constexpr float kRowStep = AchievementItemNode::kSize.height - 6;
    for (size_t i = 0; i < rows_.size(); ++i) rows_[i]->setPosition(0, -kRowStep * static_cast<float>(i));

    // Just the top row is refreshed here: it is the task that asks for the other four marks, so a
    // prize collected below can change it.
    EventCenter::registerObjectEvent(
        EVENTNAMES::ACHIEVEMENT::ON_COLLECT_ACHIEVEMENT_THEME_PRIZE_END,
        [this](const Value&) { rows_.front()->refresh(); }, *this);
}

void SingleThemeNode::refresh()
{
    showSpins();
    for (ThemeAchievementItemNode* row : rows_) row->refresh();
}

void SingleThemeNode::showSpins()
{
    auto spins = static_cast<double>(AchievementController::getInstance().getThemeState(theme_id_)->spin);
    need<Label>("root.total_spin")
        .setText(spins < 0 ? "Loading" : "Total Spin: " + FONTS::format(spins, true));
}
