/*
 * Builds one card from a layout, fills it from the definition of its key and plays its entrance.
 * The content normally hangs in a slot of the light's skeleton, so it moves with the light.
 * reveal() fades the content in and revealAtOnce() jumps to the end state; both finish in
 * markRevealed(), which does its work once.
 */
#include "src/Systems/Achievement/Finish/FinishPage.h"

#include "src/Config/ThemeList.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Base/AchievementItemNode.h"
#include "src/Systems/Achievement/Base/NextAchievement.h"
#include "src/Systems/CommonRewards/RewardCell.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"

#include <algorithm>

namespace {

constexpr float kWithoutNext = -60; // the rest moves into the middle
constexpr const char* kStarColours[] = {"green", "blue", "pink", "orange", "yellow"};
const std::string kFinishPack = "achievement_packs/achievement_achieved_pop/";

} // namespace

FinishPage::FinishPage(const OpenKey& key) : key_(key)
{
    setName("page_" + key.text());
    CreatorUITools::getInstance().createUi(kFinishPack + "ui/finish_single_page", *this);
    achieve_ = &need("root.achieve");
    const AchievementDefinition& definition = *AchievementDefinitions::get().find(key.id);
    const AchievementLevel& level = definition.level(key.level);
    // The last task of a theme stands for the whole theme, so its card bears the theme's name. If
    // no theme is found, the level's name is used.
    const ThemeEntry* theme = isFinalTask() ? findTheme(key.id.index) : nullptr;

    Node& content = achieve_->need("achievement_node");
    content.need<Label>("name").setText(theme ? theme->name : level.name);
    content.need<Label>("desc").setText(AchievementItemNode::describe(level));
    AchievementController::getInstance().bindAchievementIcon(
        content.need("seal_node").add(std::make_shared<Sprite>()), key.id, key.level,
        {.color_level = level.star, .tint_ready = !isFinalTask()});
    auto addCell = [&](const char* holder, RewardKind kind, double amount) {
        content.need(holder).add(
            std::make_shared<RewardCell>(Reward{kind, amount}, RewardCell::Style{.size = 120}), 2);
    };
    addCell("token_node", RewardKind::AchievementToken, level.token);
    addCell("progress_node", RewardKind::AchievementExp, level.exp);
    // Level 2 of 3 shows level 3 as the next goal. A theme's task or a top level has none, and the
    // content shifts instead.
    if (!key.id.isTheme() && key.level < definition.levelCount())
        content.need("next_node").add(makeNextAchievement({key.id, key.level + 1}));
    else
        content.setPosition(0, kWithoutNext);

    // The clamp keeps the index between 0 and 4: a star of 0 gives green and a star of 7 gives
    // yellow.
    const char* colour = isFinalTask() ? "Colorful" : kStarColours[std::clamp(level.star, 1, 5) - 1];
    light_ = &need("root.idle").add(std::make_shared<Skeleton>(kFinishPack + "spines/finish/" + colour), 1);
    if (Node* slot = light_->slotNode("zm")) achieve_->changeParent(*slot, false);
    setVisible(false);
}

void FinishPage::reveal(std::function<void()> done)
{
    setVisible(true);
    light_->play("show", false);
    light_->queue("idle", true);
    Jukebox::playMusic(isFinalTask() ? "NewThemeAchievement_show" : "NewAchievement_show",
                       {.resPath = kFinishPack + "sounds/"});
    achieve_->setOpacity(0);
    // Half a second of waiting and half a second of fading make up kRevealTime. The card is marked
    // before `done` runs, so isPageShown() is already true there.
    achieve_->run(sequence(delay(kRevealTime / 2), fadeIn(kRevealTime / 2), call([this] { markRevealed(); }),
                           call(std::move(done))));
}

void FinishPage::revealAtOnce()
{
    setVisible(true);
    light_->play("idle", true);
    // This drops the rest of reveal()'s sequence, `done` included. The fade may have been cut
    // half-way, so the opacity is set by hand.
    achieve_->stopAll();
    achieve_->setOpacity(255);
    markRevealed();
}

void FinishPage::markRevealed()
{
    if (std::exchange(isRevealed_, true)) return;
    if (key_.id.category == AchievementCategory::Hidden) ActionTools::scaleShow(need("root.hidden"));
}
