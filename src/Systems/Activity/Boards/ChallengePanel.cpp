/*
 * Lists a challenge's levels, and offers the prizes of those that are reached. `open` makes the
 * panel visible and then calls `show`, which sizes the cover and has `showLevels` build the rows
 * anew, one `showLevel` for each. A tap on a collect button only calls `challenge_.collect`; the
 * panel changes no state itself, so `show` must be called again once the new state is stored.
 */
#include "src/Systems/Activity/Boards/ChallengePanel.h"

#include "engine/core/Text.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/widgets/ScrollView.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/Boards/Dialogs/GameLevelsDialog.h"
#include "src/Systems/Activity/Boards/GameBoard.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/UICommonButton.h"

namespace {
constexpr float kSeenRows = 9, kUsualPitch = 113, kCoverWidth = 716;
} // namespace

ChallengePanel::ChallengePanel(const MiniGameController& game, Challenge challenge)
    : game_(game), challenge_(std::move(challenge))
{
    setName("challenge_panel");
    setVisible(false);
    CreatorUITools::getInstance().createUi("game_boards/ui/challenge", *this);
    need<Label>("title").setText(challenge_.title);
    // Claims touches that begin on the veil and does nothing more with them.
    need("cover").setTouch(
        {.began = [this](const Touch& touch) { return need("veil").containsWorld(touch.position); },
         .moved = {},
         .ended = {},
         .cancelled = {}});
    BackKey::taps(UICommonButton::create(
        need("back_node"), {"BACK", [this] { setVisible(false); }, 2, "violet", {}, false, false}));
    UICommonButton::create(need("all_node"), {"COLLECT ALL", [this] { challenge_.collect(true); }, 2});
    auto refit = [this](const Value&) { run(call([this] { show(); })); }; // when the board has a new stage
    EventCenter::registerObjectEvent(EVENTNAMES::SYSTEM::SCREEN_RESIZE, refit, *this);
}

void ChallengePanel::open()
{
    // The order matters below: `show` returns at once while the panel is hidden, so it has to
    // become visible first.
    Stage::shared().touches().onChange();
    setVisible(true);
    setScale(0.9f);
    run(eased(ease::backOut, scaleTo(0.2, 1)));
    show();
}

void ChallengePanel::show()
{
    if (!isVisible()) return;
    // The screen's width in the parent's units, less the usual stage. If the stage were 720 wide,
    // a screen of 720 at a scale of 0.8 would be 900 units and leave 180 to fill. The panel's own
    // scale, which `open` animates, does not enter into it.
    widening_ = Screen::width() / parent()->worldScale().x - GameBoard::kStage.width;
    need("cover").setSize({kCoverWidth + widening_, GameBoard::kStage.height});
    bool hasSeveral = dueLevels() > 1;
    need("all_node").setVisible(hasSeveral);
    // With both buttons, BACK mirrors COLLECT ALL across the middle; alone, it stands in the
    // middle.
    need("back_node").setPosition(hasSeveral ? -need("all_node").x() : 0, need("back_node").y());
    showLevels();
}

/// From the bottom up, as they are climbed. The player's own is the lowest that is seen at first.
void ChallengePanel::showLevels() const
{
    constexpr float kEdge = 12; // room for the light around a row
    // The rows are thrown away on each `show`, so no reference to one may be kept.
    need("levels").removeAllChildren();
    auto [last, columns] = GameLevelsDialog::listOf(game_);
    float pitch = challenge_.rowPitch, rows = static_cast<float>(last);
    auto& view = need("levels").add(std::make_shared<ScrollView>());
    view.setAnchor(0.5f, 0);
    // Half a row and the edge below `firstRow`, so that level 1 has its middle exactly there when
    // the list is scrolled to its foot.
    view.setPosition(challenge_.firstRow - Vec2{0, pitch / 2 + kEdge});
    // Shorter lists shrink the view: 4 rows of 113 take 476, with both edges.
    view.setSize({kCoverWidth + widening_, std::min(rows, kSeenRows) * pitch + 2 * kEdge});
    view.setContentSize({view.width(), rows * pitch + 2 * kEdge});
    for (int level = 1; level <= last; ++level) {
        Node& row = view.content().add(std::make_shared<Node>());
        row.setName(format("level_%d", level));
        row.setPosition(view.width() / 2, (static_cast<float>(level) - 0.5f) * pitch + kEdge);
        showLevel(row, level, columns);
    }
    // `range()` is the foot of the list. At level 3 the view moves up by two rows, which leaves
    // level 3 as the lowest.
    view.jumpTo(view.range() - static_cast<float>(game_.getCurLevel() - 1) * pitch);
}

int ChallengePanel::dueLevels() const
{
    // With level 5 reached and 3 the current one, levels 3, 4 and 5 are due. Without a reached
    // level the difference may be negative, hence the 0.
    return std::max(0, challenge_.reachedLevels() - game_.getCurLevel() + 1);
}

void ChallengePanel::showLevel(Node& row, int level, size_t columns) const
{
    CreatorUITools::getInstance().createUi("game_boards/ui/challenge_row", row);
    float more = std::max(0.0f, challenge_.rowPitch - kUsualPitch); // few levels have higher rows
    Node& field = row.need("bg");
    const Size usual = field.size();
    field.setSize({usual.width + widening_, usual.height + more});
    // The field grows by half of the widening on either side, so the name moves left and the rest
    // right to keep their distance from its edges.
    for (const auto& [part, side] :
         {std::pair{"name", -1.f}, {"count", 1.f}, {"tick", 1.f}, {"btn_collect", 1.f}})
        row.need(part).setPosition(row.need(part).position() + Vec2{widening_ / 2 * side, 0});
    Value told = challenge_.countFor(level);
    double target = game_.state()["target_list"][level].number();
    bool isNext = level == game_.getCurLevel(), isCollected = level < game_.getCurLevel();
    // Without a count nobody here can tell whether the target is met, so the current level is
    // offered and the answer to `collect` decides.
    bool isReached = !told.exists() || level <= challenge_.reachedLevels();
    // Where one collect pays for all levels, a row has its own button only if it is the only one
    // due. Otherwise COLLECT ALL is the one to tap.
    bool isDue = isNext && isReached && (!challenge_.paysAllAtOnce || dueLevels() == 1);
    row.need<Label>("name").setText(GameLevelsDialog::nameOf(game_, level));
    // Capped at the target: 3 of 5 reads "3 / 5" with the unit beneath it, and a count of 7 would
    // still read "5 / 5".
    std::string reached = told ? format("%.0f / ", std::min(told.number(), target)) : "";
    row.need<Label>("count").setText(isCollected || isDue ? ""
                                     : told && isReached
                                         ? "READY!"
                                         : reached + format("%.0f\n%s", target, challenge_.unit.c_str()));
    row.need("tick").setVisible(isCollected);
    row.need("btn_collect").setVisible(isDue);
    row.need<Button>("btn_collect").onClick([this] { challenge_.collect(false); });
    CommonRewardLayout::fill(
        row.need("prize"), Rewards::described(game_.getLevelPrize(level)),
        {.cell = {.size = 88 + more, .num_scale = 1.3f}, .spacing = 4, .columns = columns, .maxWidth = 330})
        .setOpacity(isCollected ? 110 : 255);
    Skeleton* light = isNext ? game_.createSpine("challengeUnitUnlock", row) : nullptr;
    // Stretched by as much as the field has grown beyond its usual size, so that the light still
    // fits around it.
    if (light) light->setScale(field.width() / usual.width, field.height() / usual.height);
}
