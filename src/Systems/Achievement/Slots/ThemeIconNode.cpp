/*
 * Draws one theme of the grid and sends its taps either to the given callback or to an explanation
 * of the lock. Poster, lock and access button are set once, in the constructor, while the marks,
 * the count and the red point are redrawn at each of the two red point events.
 */
#include "src/Systems/Achievement/Slots/ThemeIconNode.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/widgets/ProgressBar.h"
#include "src/Event/EventCenter.h"
#include "src/Ports/Activities.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Slots/ThemeAchievementItemNode.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Banner.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/RedPointTools.h"
#include "src/UI/UICommonButton.h"

ThemeIconNode::ThemeIconNode(const ListedTheme& theme, std::function<void()> open) : theme_id_(theme.theme_id)
{
    CreatorUITools::getInstance().createUi("achievement_packs/achievement_base/ui/theme_icon", *this);
    setName(format("theme_marks_%d", theme_id_));
    Node& root = need("root");
    auto& icon = root.need<Sprite>("icon_node");
    // Kept and set again after the picture changes, so that posters of different sizes take the
    // same room.
    Size room = icon.size();
    icon.setPicture(LobbyThemeControl::iconOf(theme_id_));
    icon.setSize(room);
    if (theme.isBelowLevel()) icon.setColor({100, 100, 100});
    root.need("Sprite_Only").setVisible(theme.isOnly);

    // The lock is judged at the tap and not at construction, so a player who has since reached the
    // level gets in. The theme is captured by value, as the callback outlives the argument; its
    // access flag therefore stays as it was listed.
    auto tapped = [theme, open] { theme.isOpen() ? open() : explainLock(theme); };
    auto& button = root.need<Button>("btn");
    button.setSwallows(false);
    button.setPressedNode(root);
    button.onClick(tapped);

    // The flag may be unset, so it is compared with true: just a theme still waiting for early
    // access counts.
    bool needsAccess = theme.isUnlockAccess == true;
    // A theme that waits for access shows the access node instead of the level lock, never both.
    root.need("lock_node").setVisible(theme.isBelowLevel() && !needsAccess);
    root.need<Label>("lock_node.level").setText(std::to_string(theme.need_level));
    root.need("Access_node").setVisible(needsAccess);
    if (needsAccess) {
        UICommonButton::create(root.need("Access_node.unlock"), {"UNLOCK!", tapped, 3});
        ActionTools::respirationNode(root.need("Access_node.lock"));
    }
    for (const char* event :
         {EVENTNAMES::ACHIEVEMENT::UPDATE_REDPOINT, EVENTNAMES::ACHIEVEMENT::ON_RED_POINT_UPDATE})
        EventCenter::registerObjectEvent(
            event, [this](const Value&) { updateProgress(); }, *this);
    // Draws the first state, since the events only report later changes.
    updateProgress();
}

void ThemeIconNode::explainLock(const ListedTheme& theme)
{
    // Meant for themes that are not open: without a pending early access, the level is what is
    // missing.
    if (theme.isUnlockAccess != true) return Banner::show(format("Unlock at Lv.%d", theme.need_level));
    // Each offer that is available is opened, so both may come up.
    for (const char* offer : {"new_game_sale", "early_access_offer"})
        if (Ports::Activities::canPlay(offer)) PopupController::getInstance().popupDialogDirectly(offer);
}

void ThemeIconNode::updateProgress()
{
    // Throws if the controller has no state for the theme, so an icon must be built only for a
    // theme that has tasks.
    ThemeState theme = AchievementController::getInstance().getThemeState(theme_id_).value();
    Node& progress = need("root.progress_node");
    progress.need("completed").setVisible(theme.completed == kThemeTasks);
    progress.need("unfinished").setVisible(theme.completed < kThemeTasks);
    progress.need<Label>("unfinished.count").setText(format("%d/%d", theme.completed, kThemeTasks));
    // The factor 100.0 keeps the division out of integers, which would give 0 until all tasks are
    // completed.
    progress.need<ProgressBar>("unfinished.bar").setPercentage(100.0 * theme.completed / kThemeTasks);
    RedPointTools::updateCommonRedCount(need("root.red_point_node"), theme.NeedCollect);
    for (const AchievementState& task : theme.tasks) {
        auto& seal = progress.need<Sprite>(format("mark_%d", task.ach_key.task));
        ThemeAchievementItemNode::bindSeal(seal, task, 0.33f);
        // Marks not yet reached stay visible, but grey and faint, so the grid shows what is still
        // to be won.
        seal.setGrey(!task.isReached());
        seal.setOpacity(task.isReached() ? 255 : 130);
    }
}
