/*
 * Lays out the levels as rows of rewards with a marker each, and handles their taps, the bar and
 * the scrolling. reachedLevel_ decides which rewards are lit and can be collected; it follows the
 * animation of grow(), not the state, so a reward wakes when the bar arrives. A collect runs from
 * onTap() through collectRewards(), waits for its turn, and ends when the prize has been shown or
 * refused.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/MainDialog/PassLevelTrack.h"

#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/HolidayPasses.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassEnd.h"
#include "src/Systems/CommonRewards/CollectInTurn.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/SpineTools.h"

#include <algorithm>

namespace {

constexpr float kRowPitch = 160, kFirstRowY = -94, kMarkerX = -86;
// Indexed by the track's number minus 1. The markers stand between the first and the second
// column.
constexpr float kColumnX[] = {-228, 56, 236};

} // namespace

PassLevelTrack::PassLevelTrack(ScrollView& view, BasePassControl& ctl, const Value& state,
                               std::function<void()> answered)
    : view_(view), node_(view.content().need("node")), bar(node_.need<Gauge>("progress_node.bar")), pCtl(ctl),
      state_(state), answered_(std::move(answered))
{
}

// --- Cells ---

void PassLevelTrack::initPassListItem(const PassProgress& shown)
{
    for (int level = 1; level <= HolidayPassRows::kLevels; ++level) {
        // Rows go downwards from the first: level 1 is at -94, level 2 at -254, level 3 at -414.
        float y = kFirstRowY - kRowPitch * static_cast<float>(level - 1);
        for (PassTrack track : kPassTracks) {
            std::string prizes = PassModel::prizesOf(track);
            auto& item = node_.add(pCtl.spawnPassItem(track, state_[prizes][level]));
            item.setName(prizes + "_" + std::to_string(level));
            item.setPosition(kColumnX[static_cast<int>(track) - 1], y);
            pass_list.push_back({item, level});
        }
        Node& marker =
            node_.add(CreatorUITools::getInstance().createUi("holiday_pass/ui/pass_view_point_node"));
        marker.setPosition(kMarkerX, y);
        marker.need<Label>("lbl").setText(std::to_string(level));
        markers_.push_back(&marker);
    }
    // A loop of its own, after the list is complete: the buttons keep references to their cells,
    // and a growing vector would move the cells away from under them.
    for (Cell& cell : pass_list) initPassItem(cell);
    reachedLevel_ = shown.level;
    refreshRewardsNode();
    refreshLocks();
}

void PassLevelTrack::initPassItem(Cell& cell)
{
    cell.item.need("light_node").setZ(-1);
    SpineTools::addSpineAnimation(cell.item.need("light_node"),
                                  {.file = "holiday_pass/spines/main/jianglikuang", .isLoop = true});
    if (!pCtl.ownsTrack(cell.item.type))
        SpineTools::addSpineAnimation(
            cell.item.need("lock_node"),
            {.file = "holiday_pass/spines/main/suo", .animateName = "ani_huangdong", .isLoop = true});
    auto& button = cell.item.need<Button>("kong_btn");
    button.setClickRange(5);
    button.onClick([this, &cell] { onTap(cell); });
}

void PassLevelTrack::refreshRewardsNode()
{
    for (const Cell& cell : pass_list) refreshCell(cell);
    // The markers were added in the order of their levels, so counting from 1 gives each its
    // level. With reachedLevel_ at 3, the first three are on.
    for (int level = 1; Node * marker : markers_) marker->need("on").setVisible(level++ <= reachedLevel_);
}

void PassLevelTrack::refreshCell(const Cell& cell)
{
    // The state may call a reward collected while its prize is still on its way. Until that has
    // ended the cell shows no tick, and its button stays hidden against a second tap.
    bool isCollected =
        !cell.isCollecting && state_[PassModel::flagsOf(cell.item.type)][cell.index].number() != 0;
    cell.item.need("gou").setVisible(isCollected);
    cell.item.need("lbl").setVisible(!isCollected);
    cell.item.need("icon").setOpacity(isCollected ? 110 : 255);
    cell.item.need("light_node").setVisible(!isCollected && cell.index <= reachedLevel_);
    cell.item.need("kong_btn").setVisible(!isCollected && !cell.isCollecting);
}

void PassLevelTrack::refreshLocks()
{
    // Takes locks away but puts none back; those come from initPassItem().
    for (const Cell& cell : pass_list)
        if (pCtl.ownsTrack(cell.item.type)) cell.item.need("lock_node").removeAllChildren();
}

void PassLevelTrack::onTap(Cell& cell)
{
    if (tellIfPassHasEnded(pCtl)) return;
    // This goes before the check of the level, so a locked track offers its sale at any level. On
    // an owned track, a tap above the reached level does nothing.
    if (!pCtl.ownsTrack(cell.item.type)) return pCtl.openPopup("_sale");
    if (cell.index <= reachedLevel_) collectRewards(cell);
}

void PassLevelTrack::collectRewards(Cell& cell)
{
    // Set at the tap and not at the request, so the cell is closed while it waits for its turn
    // too.
    cell.isCollecting = true;
    refreshCell(cell);
    Handle<PassItem> item(cell.item); // lives as long as this track
    auto end = [this, &cell, item] {
        // The handle is tested before the cell is touched: once the item is gone, the reference to
        // its cell may be dead as well.
        if (!item) return;
        cell.isCollecting = false;
        refreshCell(cell);
    };
    auto paid = [this, item, end](const Prize& prize) {
        if (!item || !item->isRunning()) return;
        // Refreshes the whole dialog from the new state. This cell is still marked as collecting,
        // so its tick waits for the prize, or for the refusal handled next.
        answered_();
        if (prize.isRefused()) return end();
        auto shown = [item, end] {
            if (item) item->run(sequence(delay(1), call(end)));
        };
        prize.flyFrom(*item, {shown, shown}, {.chain = {.from = pCtl.getActivityName()}});
    };
    // All passes share one claim, so a tap made while another collect awaits its reply must wait.
    collectInTurn(
        cell.item, [] { return HolidayPasses::getInstance().isCollecting(); },
        [this, &cell, paid, end] {
            pCtl.collectMPRewards(cell.item.type, cell.index, {paid, end});
        });
}

// --- Bar and scrolling ---

/// The bar begins at the first level's marker and ends in the coin box.
double PassLevelTrack::percentOf(const PassProgress& progress) const
{
    if (progress.level == 0) return 0;
    if (progress.isAtLastLevel()) return 100;
    // At level 3 with half of the tokens, the bar stands 2.5 steps along: 100 * 2.5 / kLevels.
    // Level 0 is handled above, as it would give a negative place.
    double share = progress.token / PassProgress::targetAt(state_, progress.level);
    return 100 * (progress.level - 1 + share) / HolidayPassRows::kLevels;
}

void PassLevelTrack::refreshPassProgress(const PassProgress& shown)
{
    bar.setPercentage(percentOf(shown));
}

void PassLevelTrack::refreshViewPosY(int level, double seconds)
{
    // Level 3 scrolls by 320, which brings its row to the top. Level 0 would give -160 and is held
    // at 0, and the last level goes to the very end, where the coin box is.
    float offset = std::clamp(kRowPitch * static_cast<float>(level - 1), 0.f, view_.range());
    if (level >= HolidayPassRows::kLevels) offset = view_.range();
    if (seconds > 0)
        view_.scrollTo(offset, seconds);
    else
        view_.jumpTo(offset);
}

double PassLevelTrack::grow(const PassProgress& shown)
{
    constexpr double kAtLastMarker = 100.0 * (HolidayPassRows::kLevels - 1) / HolidayPassRows::kLevels;
    PassProgress now = PassProgress::of(state_);
    if (shown.isAtLastLevel()) return 0;
    // Time grows with the levels gained, one step each, to keep pace with the header. A gain of
    // tokens alone takes 0.3 s.
    double seconds = now.level > shown.level ? kPassStepSeconds * (now.level - shown.level) : 0.3;
    refreshViewPosY(now.level, seconds);
    // On reaching the last level the bar first halts at that level's marker, the rewards light up,
    // and then it runs on into the box. With 15 levels the halt would be at 93.3.
    bar.progressTo(seconds, now.isAtLastLevel() ? kAtLastMarker : percentOf(now));
    node_.run(sequence(delay(seconds), call([this, now] {
                           reachedLevel_ = now.level;
                           refreshRewardsNode();
                           if (now.isAtLastLevel()) bar.progressTo(kPassStepSeconds, 100);
                       })));
    return seconds;
}

void PassLevelTrack::slideUnlock(int offer, std::function<void()> atLastLevel)
{
    constexpr double kSeconds = 5;
    view_.jumpTo(0);
    view_.scrollTo(view_.range(), kSeconds, ease::sineInOut);
    auto unlock = [this, offer](int level) {
        for (const Cell& cell : pass_list) {
            // Offer 1 opens track number 2 and offer 2 track number 3, hence the minus 1; offer 3
            // matches every cell.
            bool isBought = offer == 3 || offer == static_cast<int>(cell.item.type) - 1;
            if (cell.index != level || !isBought) continue;
            for (const auto& lock : cell.item.need("lock_node").children())
                static_cast<Skeleton&>(*lock).play("ani_jiesuo", false);
        }
        Jukebox::playMusic("unlock", {.resPath = "holiday_pass/sounds/"});
    };
    std::vector<Action> steps;
    for (int level = 1; level <= HolidayPassRows::kLevels; ++level) {
        // The first level opens without a delay, so the last one opens, and atLastLevel is called,
        // one such share before the scrolling ends.
        if (level > 1) steps.push_back(delay(kSeconds / HolidayPassRows::kLevels));
        steps.push_back(call([unlock, level] { unlock(level); }));
    }
    steps.push_back(call(std::move(atLastLevel)));
    node_.run(sequenceOf(std::move(steps)));
}
