/*
 * Shows one achievement as a row and runs the collecting of its reward. The refresh methods draw
 * everything from cur_data, which updateData replaces with the controller's current state. A tap
 * goes through collect to the request, then the reply starts the reward flights, and after a delay
 * the row refreshes. Rows take turns: one tapped while the screen is collecting sets isNext_ and
 * tries again when HIDE_MASK is pushed. Each way out of a collect must therefore lead to that
 * event, or the mask stays and queued rows never start.
 */
#include "src/Systems/Achievement/Base/AchievementItemNode.h"

#include "engine/core/Text.h"
#include "engine/widgets/Gauge.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Base/AchievementScreen.h"
#include "src/Systems/CommonRewards/RewardCell.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/RedPointTools.h"
#include "src/UI/SpineTools.h"

#include <cmath>

namespace {

constexpr int kRowButtons = 3, kRowStars = 5;
constexpr float kRowSealScale = 0.58f;

/// These achievements of "Events" show the day's count in place of the best day's.
constexpr std::pair<int, const char*> kDailyCounts[] = {
    {6, "user.stamp.daily"}, {11, "user.card_system.daily"}, {19, "user.quest.daily"}};

// Runs in the constructor's initialiser list, so the layout exists before root is bound to a node
// in it.
Node& buildAchievementRow(Node& row)
{
    CreatorUITools::getInstance().createUi("achievement_packs/achievement_base/ui/single_achieve", row);
    return row.need("root");
}

// Empty when the screen is not open, so callers test the result.
std::shared_ptr<AchievementScreen> openAchievementScreen()
{
    return AchievementController::getInstance().getAchievementMainDialogRef<AchievementScreen>();
}

/// For a collect that ends without a flight of experience, after which the screen does this itself.
void releaseAchievementScreen()
{
    // The event goes last: it may start the next row's collect, which turns the long button off
    // again. In reverse order the button could come back on during that collect.
    if (auto screen = openAchievementScreen()) screen->setLongBtnTouchable(true);
    EventCenter::pushEvent(EVENTNAMES::ACHIEVEMENT::HIDE_MASK);
}

AchievementScreen::TitleCheck checkCollectTitle(const AchievementState& item)
{
    // The title belongs to the last level: with five levels, collecting the fourth gives 0 and
    // shows no dialog. The id is taken now, since cur_data may have moved on by the time the check
    // runs.
    int title_id = item.cur_level == item.definition->levelCount() ? item.definition->title_id : 0;
    return [title_id](const Once<>& next) {
        // Without a title the chain must still go on, so next is called at once.
        if (title_id <= 0) return next();
        AchievementController::popupAchievementDialog(OpenStyle::AtOnce, "achievement_collect_title_dialog",
                                                      {{"title_id", title_id}}, next);
    };
}

void fillRowReward(Node& holder, const Reward& reward, bool isReady)
{
    // Cleared first, so repeated refreshes do not pile up cells. A reward of 0 leaves the holder
    // empty.
    holder.removeAllChildren();
    if (reward.amount <= 0) return;
    RewardCell::Style style{.size = 76, .num_scale = 1.25f, .common_item_btn = !isReady};
    Node& cell = holder.add(std::make_shared<RewardCell>(reward, style), 2);
    if (!isReady) return;
    ActionTools::floatingBreathNode(cell);
    SpineTools::addSpineAnimation(
        holder,
        {.file = "achievement_packs/achievement_base/spines/main/jiangli", .zOrder = -1, .isLoop = true});
}

} // namespace

AchievementItemNode::AchievementItemNode(const AchievementState& item, bool showHidden)
    : cur_data(item), root(buildAchievementRow(*this)), showHidden_(showHidden)
{
    setName("achieve_" + item.ach_key.text());
    setSize(kSize);
    for (int i = 1; i <= kRowButtons; ++i) {
        auto& button = root.need<Button>(format("btn_parent%d.btn", i));
        button.setSwallows(false);
        button.onClick([this] { collect(); });
    }
    EventCenter::registerObjectEvent(
        EVENTNAMES::ACHIEVEMENT::HIDE_MASK,
        [this](const Value&) {
            // collect decides anew whether to send. If the screen is collecting again by then,
            // isNext_ stays set and the row waits for the next event.
            if (isNext_) OnScreen::await(Layer::Dialog, *this, [this] { collect(); });
        },
        *this);
    // Must come before addNewSpine, which places the badge by the width of the name set here.
    updatePart();
    if (showHidden)
        disableButtons();
    else if (AchievementController::getInstance().shouldShowAchievementNew(item.ach_key.id))
        addNewSpine();
}

void AchievementItemNode::disableButtons()
{
    // Touch is switched off rather than enabled state, because updateBtn sets the latter on every
    // refresh and would undo it.
    for (int i = 1; i <= kRowButtons; ++i)
        root.need<Button>(format("btn_parent%d.btn", i)).setTouchable(false);
}

std::string AchievementItemNode::describe(const AchievementLevel& level)
{
    // A target of exactly 100,000,000 already takes the first format. A text without "%s" is left
    // as it is.
    return replaceAll(level.desc, "%s",
                      level.target >= 1e8 ? FONTS::formatByCount4(level.target, 5)
                                          : FONTS::formatByCount(level.target, 10));
}

// --- Refresh ---

void AchievementItemNode::updateData(bool isAni)
{
    // If the controller has no state for the key, the row keeps the one it has.
    cur_data = AchievementController::getInstance().getState(cur_data.ach_key).value_or(cur_data);
    updatePart(isAni);
}

void AchievementItemNode::updatePart(bool isAni)
{
    // Set again on each refresh, since updateData overwrites the state, and before the steps
    // below, which read it.
    if (showHidden_) cur_data.state = AchievementStage::Collectable;
    updateNameAndDesc();
    updateProgress(isAni);
    updateStar();
    updateSeal();
    updateHidden();
    updateReward();
    updateRedPoint();
    updateBtn();
}

void AchievementItemNode::updateNameAndDesc()
{
    root.need<Label>("name_node.name").setText(cur_data.level().name);
    setDesc(describe(cur_data.level()));
}

void AchievementItemNode::setDesc(const std::string& text)
{
    auto& desc = root.need<Label>("desc");
    desc.setText(text);
    // Lines can be counted only once the text is set. Up to two lines keep the layout's own size;
    // a third brings the smaller font.
    if (desc.lineCount() <= 2) return;
    desc.setFontSize(17);
    desc.setLineHeight(20);
}

double AchievementItemNode::shownProgress() const
{
    double target = cur_data.level().target;
    // A reached level shows exactly its target: with a progress of 70 and a target of 50 the row
    // reads 50/50.
    if (cur_data.isReached()) return target;
    for (const auto& [index, path] : kDailyCounts)
        if (cur_data.ach_key.id == AchievementId{AchievementCategory::Events, index})
            return std::clamp(DataCenter::get(path).number(cur_data.progress), 0.0, target);
    return cur_data.progress;
}

void AchievementItemNode::updateProgress(bool isAni)
{
    // Only the bar is hidden for a hidden achievement; the rewards sit in the same progress_node
    // and stay visible.
    root.need("progress_node.node_47").setVisible(!isHidden());
    bool isDone = getState() == AchievementStage::Done;
    root.need("progress_node").setVisible(!isDone);
    root.need("completed").setVisible(isDone);
    // Played only for an animated refresh, so building a list of finished rows does not stamp them
    // all.
    if (isDone && isAni) playStamp();

    double shown = shownProgress(), target = cur_data.level().target;
    root.need<Label>("progress_node.node_47.text")
        .setText(FONTS::formatByCount(shown, 5) + "/" + FONTS::formatByCount(target, 5));
    // Rounded down so that the bar is not full too early: 199 of 200 is 99.5 and shows as 99.
    root.need<Gauge>("progress_node.node_47.sprt_49").setPercentage(std::floor(shown * 100 / target));
}

void AchievementItemNode::playStamp()
{
    auto& stamp = root.need<Skeleton>("completed");
    stamp.play("animation", false);
    stamp.queue("animation2", true);
}

int AchievementItemNode::sealLevel() const
{
    // A reached level counts before its reward is collected: with a stored seal level of 2 and
    // level 3 reached, the row shows 3.
    return std::max(cur_data.sealLevel(), cur_data.isReached() ? cur_data.cur_level : 0);
}

void AchievementItemNode::updateStar()
{
    int count = std::min(cur_data.definition->levelCount(), kRowStars);
    // An achievement with a single level shows no stars.
    root.need("star_node").setVisible(!isHidden() && count > 1);
    for (int i = 1; i <= kRowStars; ++i) {
        Node& dim = root.need(format("star_node.dim_node.level_%d", i));
        Node& lit = root.need(format("star_node.light_node.level_%d", i));
        dim.setVisible(i <= count);
        lit.setVisible(i <= std::min(count, sealLevel()));
        // Centres the visible stars on 3.5 with steps of 32.5: three stars stand at -29, 3.5 and
        // 36, two at -12.75 and 19.75. The division is in float, so an even count gets its half
        // steps.
        dim.setPosition(3.5f + 32.5f * static_cast<float>(2 * i - count - 1) / 2, 0);
        lit.setPosition(dim.position());
    }
}

void AchievementItemNode::updateSeal()
{
    auto& seal = root.need<Sprite>("seal_node.special_seal");
    auto& older = root.need<Sprite>("seal_node.old_special_seal");
    root.need("seal_node.hidden").setVisible(isConcealed());
    root.need("seal_node.socket").setVisible(!isHidden() && sealLevel() < 1);
    // Both sprites are hidden first because binding makes a sprite visible again; whichever is not
    // bound below stays hidden.
    seal.setVisible(false);
    seal.setPosition(0, 0);
    older.setVisible(false);

    // The icons call back only while the sprite, and so the row, exists.
    auto bind = [this](Sprite& sprite, int level) {
        // When the picture arrives, the whole seal is laid out again instead of just swapped,
        // since the older seal may appear only once the main one is ready.
        return AchievementController::getInstance().bindAchievementIcon(
            sprite, cur_data.ach_key.id, level,
            {.scale = kRowSealScale,
             .color_level = cur_data.definition->level(level).star,
             .on_ready = [this] { updateSeal(); }});
    };
    int level = isConcealed() ? 0 : sealLevel();
    // The bind in this condition also shows the seal or its placeholder. Level 2 stands alone;
    // level 3 goes on to add level 2's faded picture and moves its own down by 7. While the main
    // picture is missing, no older one is shown.
    if (level < 1 || !bind(seal, level) || level < 3) return;
    bind(older, level - 1);
    older.setOpacity(77);
    seal.setPosition(0, -7);
}

void AchievementItemNode::updateHidden()
{
    root.need("desc").setVisible(!isConcealed());
    root.need("hidden_node").setVisible(isConcealed());
    root.need("hidden").setVisible(isHidden() && showHidden_);
    if (isHidden()) updateTitle();
}

void AchievementItemNode::updateTitle()
{
    Node& holder = root.need("title_node");
    // The icon is rebuilt on each refresh. A binding still waiting for its package lapses with the
    // old sprite, because the icons hold it by a handle.
    holder.removeAllChildren();
    int title_id = cur_data.definition->title_id;
    // Once the reward is collected, the holder stays empty.
    if (title_id <= 0 || getState() == AchievementStage::Done) return;
    auto& icon = holder.add(std::make_shared<Sprite>());
    icon.setName("title");
    AchievementController::getInstance().bindAchievementTitleIcon(icon, title_id, cur_data.isReached());
    if (!cur_data.isReached()) return;
    holder
        .add(
            std::make_shared<Sprite>("#achievement_packs/achievement_base/textures/single_event/guang03.png"),
            -1)
        .setScale(1.67f);
    ActionTools::floatingBreathNode(icon);
}

void AchievementItemNode::updateReward()
{
    Node& area = root.need("progress_node.reward_node");
    // A fixed position, not an offset, so repeated refreshes do not shift the area further.
    if (isHidden()) area.setPosition(-100, -3);
    const AchievementLevel& level = cur_data.level();
    bool isReady = getState() == AchievementStage::Collectable;
    // The factor 1.0 makes the amounts floating-point, since brace initialisation refuses to
    // convert an integer variable implicitly.
    fillRowReward(area.need("token_node"), {RewardKind::AchievementToken, 1.0 * level.token}, isReady);
    fillRowReward(area.need("progress_node"), {RewardKind::AchievementExp, 1.0 * level.exp}, isReady);
}

void AchievementItemNode::updateRedPoint()
{
    if (isHidden()) return;
    RedPointTools::updateCommonRedCount(root.need("progress_node.red_point_node"), cur_data.NeedCollect,
                                        0.9f);
}

void AchievementItemNode::updateBtn()
{
    // Button 1 serves ordinary achievements, 2 hidden ones without a title and 3 hidden ones with
    // a title. At most one is visible, and none unless the reward can be collected.
    int variant = !isHidden() ? 1 : cur_data.definition->title_id > 0 ? 3 : 2;
    for (int i = 1; i <= kRowButtons; ++i)
        root.need(format("btn_parent%d", i))
            .setVisible(i == variant && getState() == AchievementStage::Collectable);
    // Disabled while this row collects or waits its turn, so a second tap has no effect.
    for (int i = 1; i <= kRowButtons; ++i)
        root.need<Button>(format("btn_parent%d.btn", i)).setEnabled(!isCollecting_ && !isNext_);
}

// --- The "new" badge ---

void AchievementItemNode::addNewSpine()
{
    const auto& name = root.need<Label>("name_node.name");
    Node& holder = root.need("name_node").add(std::make_shared<Node>(), 99);
    holder.setName("new_spine_container");
    holder.setPosition(name.x() + name.textSize().width + 40, name.y());
    holder.setScale(0.55f);
    SpineTools::addSpineAnimation(
        holder,
        {.file = "header_footer_v2/style1/spines/3new/spine", .animateName = "new_idle", .isLoop = true});
}

void AchievementItemNode::markAsViewed()
{
    AchievementController& ctl = AchievementController::getInstance();
    // The mark is written only while the achievement still counts as new. The badge already on the
    // row is left alone.
    if (ctl.shouldShowAchievementNew(cur_data.ach_key.id)) ctl.setAchievementViewed(cur_data.ach_key.id);
}

// --- Collecting ---

bool AchievementItemNode::isCollectAt(const Node& page, Vec2 point)
{
    // Rules out the whole subtree: a button scrolled out of a clipping list does not count, even
    // though it still lies under the point.
    if (!page.isVisible() || (page.clipsTouches() && !page.containsWorld(point))) return false;
    if (auto* row = dynamic_cast<const AchievementItemNode*>(&page)) {
        for (int i = 1; i <= kRowButtons; ++i) {
            const auto& button = row->root.need<Button>(format("btn_parent%d.btn", i));
            if (button.isShown() && button.isEnabled() && button.containsWorld(point)) return true;
        }
        return false;
    }
    // Anything that is not a row is searched through its children, so the call may start from any
    // container.
    return std::ranges::any_of(page.children(),
                               [&](const auto& child) { return isCollectAt(*child, point); });
}

void AchievementItemNode::collect()
{
    // Guards both ways in, the tap and the HIDE_MASK listener, against a second request for the
    // same reward.
    if (isCollecting_ || getState() != AchievementStage::Collectable) return;
    auto screen = openAchievementScreen();
    // Without an open screen there is nobody to wait for, and the request goes out at once.
    isNext_ = screen && screen->isCollecting();
    if (!isNext_) sendCollectAchievementPrize();
    updateBtn();
}

void AchievementItemNode::sendCollectAchievementPrize()
{
    isCollecting_ = true;
    if (auto screen = openAchievementScreen()) screen->setLongBtnTouchable(false);
    EventCenter::pushEvent(EVENTNAMES::ACHIEVEMENT::SHOW_MASK);
    AchievementController::getInstance().sendCollectAchievementPrize(
        cur_data.ach_key, [row = Handle<AchievementItemNode>(*this)](const Prize& prize) {
            if (row && row->isRunning())
                row->onCollectAchievementPrize(prize);
            else
                releaseAchievementScreen();
        });
}

void AchievementItemNode::onCollectAchievementPrize(const Prize& prize)
{
    if (prize.isRefused()) {
        // Reset before the refresh, because updateBtn reads it to enable the buttons again.
        isCollecting_ = false;
        updateData(false);
        return releaseAchievementScreen();
    }

    // Everything up to the delay uses cur_data of the collected level; the refresh that may move
    // it to the next level comes afterwards.
    auto screen = openAchievementScreen();
    const Node& area = root.need("progress_node.reward_node");
    int exp = static_cast<int>(prize.rewards().amountOf(RewardKind::AchievementExp));
    bool fliesExp = screen && exp > 0;
    double wait = 0.5;
    if (fliesExp)
        wait = std::max(wait,
                        screen->flyExp(area.need("progress_node"), exp, prize, checkCollectTitle(cur_data)));
    // The reply's tokens include those of a private level, which fly from the track.
    if (screen && prize.rewards().amountOf(RewardKind::AchievementToken) > 0)
        wait = std::max(wait, screen->flyTokens(area.need("token_node"), cur_data.level().token));

    // Also when the row is removed before its time, the mask goes.
    Once<> release = fliesExp ? Once<>() : Once<>(releaseAchievementScreen, releaseAchievementScreen);
    // The flag is cleared before the refresh, so the buttons follow the new state, and release
    // comes last, so a queued row starts after this one is up to date. The reply is copied because
    // prize is just a reference.
    run(sequence(delay(wait), call([this, release, reply = prize.reply()] {
                     isCollecting_ = false;
                     onCollectAchievementEnd(reply);
                     release();
                 })));
}

void AchievementItemNode::onCollectAchievementEnd(const Value&)
{
    updateData(true);
    // A further level gets the change effect here; a finished achievement has already played its
    // stamp in updateProgress.
    if (getState() != AchievementStage::Done) {
        Jukebox::playMusic("Tasks_change", {.resPath = "achievement_packs/achievement_base/sounds/"});
        SpineTools::addSpineAnimation(
            root.need("ani_node"),
            {.file = "achievement_packs/profile_card/spines/private/qiehuan", .zOrder = 1});
    }
    EventCenter::pushEvent(EVENTNAMES::ACHIEVEMENT::UPDATE_REDPOINT,
                           {{"type", nameOf(cur_data.ach_key.id.category)}});
}
