/*
 * Runs the main screen of a long pass: the counters, a list with a row for each level, the bar of
 * milestones and the flights between them. It draws from data_, a copy of the controller's state
 * that is renewed before showState() repaints. A flow that collects locks the controls through
 * setAllTouchEnabled(false) and ends in refreshMainView(), which repaints and unlocks; state
 * changes in between wait for that end. A second flag, bIsShowingCollectPoint, holds the bar back
 * until the flying badge has landed.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassDialog.h"

#include "engine/core/Text.h"
#include "engine/widgets/ScrollView.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/UI/FlightPath.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/PopupMusic.h"
#include "src/UI/UICommonButton.h"

namespace {

// The content height and the scroll offset are both worked out from these gaps, so a change here
// moves them together.
constexpr float kAboveRows = 20, kBetweenRows = 10;
// Each label with the state field it shows; the setup and the later updates go through the same
// table.
constexpr std::pair<const char*, const char*> kLongPassCounters[] = {{"token_node.Label_Cnt", "token"},
                                                                     {"pass_node.Label_Cnt", "point"}};

} // namespace

// The progress bar is given data_ while the members are being built, so data_ has to be declared
// before it.
BaseLongPassDialog::BaseLongPassDialog(BaseLongPassControl& pass, const Value& data)
    : ActivityBaseDialogCreator(pass.getActivityName(), "long_pass/ui/main", data), longPassCtl(pass),
      data_(pass.getData()), list_(root().need<ScrollView>("ScrollView")),
      progress_(root().need("Node_PassProgress"), data_,
                [this](int index) { onClickCollectProgressReward(index); }),
      tip_(root().need("Node_Tip")),
      rank_(root().need("rank_node"), pass, [this](bool enable) { setAllTouchEnabled(enable); })
{
    if (getFromTag() != "auto_pop" || data["isFromActivityCenter"])
        ActivitySidebarController::getInstance().sendSidebarPopUpInfo(activityName);
    PopupMusic::playInTheme(*this);
    dress();
    onClick("root.Button_Rule", [this] { longPassCtl.openLongPassRuleDialog(); });
    UICommonButton::create(root().need("Node_CollectRoot"),
                           {"COLLECT ALL", [this] { onClickCollectAll(); }, 0.8});
    // Has to come before showState(), which sets values on the same rolling labels and relies on
    // the format given here.
    initTokenInfo();
    initFinalReward();
    showState();
    addListeners();
}

void BaseLongPassDialog::show(double delay_)
{
    isPlayCommonMusicShow = getFromTag() != "sidebar";
    ActivityBaseDialogCreator::show(delay_);
}

/// The dialog may have been closed before the last level's rewards had flown.
void BaseLongPassDialog::showAfterFunc()
{
    longPassCtl.checkConversePoint();
}

void BaseLongPassDialog::dress()
{
    ActivityLook look = ActivityLook::of(activityName);
    Node& dress = root().need("dress");
    ActivityDress::addBackdrop(dress, look, {684, 1164}, {-120, 470}, 620);
    ActivityDress::addHead(dress, look, 480);
    root().need<Sprite>("token_node.icon").setPicture(IconFlights::tokenPictureOf(activityName));
    root()
        .need("time_node")
        .add(std::make_shared<CommonCountDownNode>())
        .updateWithTime([name = activityName] {
            // A negative time is shown as 0. The name is captured by value, so the clock does not
            // depend on the dialog's own string.
            return std::max(0.0, ActivityCenterControl::getInstance().getActivityLeftTime(name));
        });
}

void BaseLongPassDialog::initTokenInfo()
{
    for (auto [label, field] : kLongPassCounters)
        LabelNumRoll::of(root().need<Label>(label))
            .nrInit(data_[field].number(), 25, BaseLongPassControl::formatCount);
}

/// The coins, a plus sign and the other rewards stand in a centred row.
void BaseLongPassDialog::initFinalReward()
{
    constexpr float kWidest = 440, kGap = 10;
    Node& row = root().need("final_node.Node_FinalReward");
    // Copied deeply, so that working out the coins leaves the prize in data_ as it is.
    Value prize = data_["sale_prize"][levelCount()].deepCopy();
    auto& coins = row.need<Label>("Label_Reward");
    coins.setText(FONTS::formatCoinsByCount(PrizeDataGenerator::getStoreCoins(prize)["coins"].number()));
    Rewards rest = Rewards::described(prize);
    // The coins have their own label and would otherwise appear twice. What is left decides
    // whether the plus sign is shown.
    std::erase_if(rest, [](const Reward& reward) { return reward.kind == RewardKind::Coins; });
    auto& cells =
        CommonRewardLayout::fill(row, rest, {.cell = {.size = 92, .common_item_btn = true}, .spacing = 0});
    Node &icon = row.need("coin"), &plus = row.need("Sprite_Add");
    plus.setVisible(!rest.empty());

    const std::pair<Node*, float> parts[] = {{&icon, icon.width()},
                                             {&coins, coins.textSize().width},
                                             {&plus, plus.width()},
                                             {&cells, cells.totalWidth()}};
    // Starts at minus one gap because each part adds a gap, though there is one fewer between
    // them. Widths of 40, 200, 30 and 184 give 454 + 30 = 484; the row then starts at -242, and is
    // scaled by 440 / 484 = 0.91.
    float width = -kGap;
    for (auto [part, own] : parts) width += own + kGap;
    for (float left = -width / 2; auto [part, own] : parts) {
        part->setPosition(left + own / 2, 0);
        left += own + kGap;
    }
    row.setScale(std::min(1.f, kWidest / width));
}

void BaseLongPassDialog::addListeners()
{
    using namespace EVENTNAMES;
    auto on = [this](const char* event, const std::function<void()>& handler) {
        EventCenter::registerObjectEvent(
            event, [handler](const Value&) { handler(); }, *this);
    };
    on(LOBBY::REFRESH_DAY, [this] { hide(); });
    for (const char* ending :
         {PURCHASE::PURCHASE_FAILED, PURCHASE::PURCHASE_CANCELLED, PURCHASE::PURCHASE_DEFERRED,
          PURCHASE::PURCHASE_RECOVERY, STORE::CLOSE_PURCHASE_SUCCESS_DIALOG})
        on(ending, [this] {
            // Unlocking comes first, since onStateChanged() returns at once while the dialog is
            // busy.
            setAllTouchEnabled(true);
            onStateChanged();
        });
    on(ACTIVITY_C::UPDATE_DATA, [this] { onStateChanged(); });

    using Private = BaseLongPassControl::PriavteEvent;
    longPassCtl.listenEvent(Private::ON_COLLECT_HOLIDAY_SALE, *this, [this](const Value&) {
        // The rows and the bar are not touched yet; they change when the flow under way ends in
        // refreshMainView().
        parseActData();
        // Points above the bar come from conversions, which roll the counters.
        if (data_["point"].number() <= progress_.maxPoints()) showCounters();
    });
    longPassCtl.listenEvent(Private::ON_CONVERSE_POINT, *this, [this](const Value&) { onConversePoint(); });
}

// --- The levels ---

int BaseLongPassDialog::currentLevel() const
{
    // The clamp keeps the level usable as an index: the list has one row more than there are
    // levels, so even the highest value finds one.
    return static_cast<int>(std::clamp<double>(data_["level"].number(), 0, levelCount()));
}

/// The offers belong to the money levels counted from the top.
BaseLongPassItem::Data BaseLongPassDialog::getItemDataInfo(int index) const
{
    using enum BaseLongPassItem::Data::Kind;
    // The row after the last level is the endless one, with the price and prize of a conversion.
    if (index > levelCount())
        return {Endless, index, currentLevel(), longPassCtl.getConversePrice(), data_["endless_prize"], {}};
    Value prices = data_["level_up_limit"];
    auto offer = static_cast<int>(data_["product"].length());
    // Takes off one offer for each money level above this one. With 10 levels, of which 3, 6 and 9
    // cost money, and 3 offers, level 6 gets offer 3 - 1 = 2. If only the last two offers are
    // listed, it gets 2 - 1 = 1, which is still its own.
    for (int above = index + 1; above <= levelCount(); ++above) offer -= prices[above] == 0;
    return {index == levelCount() ? Final : Normal,
            index,
            currentLevel(),
            prices[index].number(),
            data_["sale_prize"][index],
            prices[index] == 0 ? data_["product"][offer] : Value()};
}

/// All rows stay, since a reward may be flying from one that is scrolled away.
void BaseLongPassDialog::initPassItem()
{
    list_.content().removeAllChildren();
    // The pointers are cleared together with the rows they point to.
    rows_.clear();
    float top = 0;
    // Goes one past the last level, for the endless row. Level 1 lies at the bottom: rows 120 high
    // are centred at 60, 190 and 320.
    for (int index = 1; index <= levelCount() + 1; ++index) {
        auto& row = list_.content().add(
            std::make_shared<BaseLongPassItem>(getItemDataInfo(index), *this, longPassCtl));
        row.setPosition(list_.width() / 2, top + row.rowHeight() / 2);
        top += row.rowHeight() + kBetweenRows;
        rows_.push_back(&row);
    }
    // The gap after the last row is replaced by the room above it: three such rows give 390 - 10 +
    // 20 = 400.
    list_.setContentSize({list_.width(), top - kBetweenRows + kAboveRows});
    scrollToCurrentCollectibleItem(true);
}

void BaseLongPassDialog::refreshPassItemState()
{
    // Also true on the first call, when there are no rows yet. Otherwise the rows are kept and
    // only get new data.
    if (std::ssize(rows_) != levelCount() + 1) return initPassItem();
    for (int index = 1; BaseLongPassItem * row : rows_) row->refreshLongPassItem(getItemDataInfo(index++));
    scrollToCurrentCollectibleItem(false);
}

/// The row above the next level comes to lie near the top.
void BaseLongPassDialog::scrollToCurrentCollectibleItem(bool jump)
{
    constexpr float kBelowTheEdge = 40;
    auto rowsFurtherUp = static_cast<float>(levelCount() - currentLevel() - 1);
    float pitch = rows_[static_cast<size_t>(currentLevel())]->rowHeight() + kBetweenRows;
    // With 20 levels, 5 of them bought and a pitch of 130, 14 rows lie above row 7, so the offset
    // is 20 + 1820 - 40 = 1800 and row 7 shows 40 below the edge. When all are bought the value
    // turns negative and is held at 0.
    float offset = std::clamp(kAboveRows + rowsFurtherUp * pitch - kBelowTheEdge, 0.f, list_.range());
    jump ? list_.jumpTo(offset) : list_.scrollTo(offset, 0.3);
}

// --- Refreshing ---

void BaseLongPassDialog::showCounters(double seconds)
{
    for (auto [label, field] : kLongPassCounters) {
        auto& roll = LabelNumRoll::of(root().need<Label>(label));
        seconds > 0 ? roll.nrStartRoll({}, data_[field].number(), seconds)
                    : roll.nrSetCurValue(data_[field].number());
    }
}

void BaseLongPassDialog::showState()
{
    showCounters();
    refreshPassItemState();
    bool canCollectAll = longPassCtl.canOpenCollectAllDialog(), isFinished = currentLevel() >= levelCount();
    // isFinished is tested first, so that no price is read past the last level.
    bool needsOffer = !isFinished && data_["level_up_limit"][currentLevel() + 1] == 0;
    // The button and the hint take turns: exactly one of them is shown.
    root().need("Node_CollectRoot").setVisible(canCollectAll);
    root().need("hint").setVisible(!canCollectAll);
    root().need<Label>("hint").setText(needsOffer ? "The offer opens the next stages!"
                                                  : "Spin any slot to win tokens!");
    root().need("final_node.Node_FinalReward").setVisible(!isFinished);
    root().need("final_node.Sp_Finish").setVisible(isFinished);
    // While a badge is in the air the bar keeps its old value, and the landing makes it grow.
    if (!bIsShowingCollectPoint) progress_.refreshProgress(data_);
}

void BaseLongPassDialog::refreshMainView()
{
    parseActData();
    showState();
    setAllTouchEnabled(true);
    // Comes last, when the dialog is free again: the last level may just have been bought, and
    // spare tokens can then be converted.
    longPassCtl.checkConversePoint();
}

/// The server has told the state anew, as after a lost reply. A flow under way refreshes at its own end.
void BaseLongPassDialog::onStateChanged()
{
    // Without data from the controller the screen stays as it was last drawn.
    if (isBusy_ || longPassCtl.isEmptyData()) return;
    Value before = std::exchange(data_, longPassCtl.getData());
    auto differs = [&](const char* field) { return !before[field].sameAs(data_[field]); };
    // Only these fields call for a repaint. Since showState() also scrolls the list, an unchanged
    // state leaves it where the player has moved it.
    if (std::ranges::any_of(std::array{"level", "token", "point", "collect_flag"}, differs)) showState();
}

void BaseLongPassDialog::setAllTouchEnabled(bool enable)
{
    // Set even while the dialog is closing, so that the flag stays right; only the controls are
    // then left alone.
    isBusy_ = !enable;
    if (isHiding()) return;
    enableButtons(enable);
    list_.setEnabled(enable);
}

// --- Collecting ---

void BaseLongPassDialog::showCollectPointView(Node* start, double count, const Once<>& callback)
{
    // With nothing to fly, or a badge already in the air, the callback runs at once, so that the
    // flow waiting for it goes on.
    if (bIsShowingCollectPoint || count <= 0) return callback();
    bIsShowingCollectPoint = true;
    // The dialog's own badge flies for a row's, which the list would cut off.
    Node& badge = root().need("Node_FlyPass");
    if (start) start->setVisible(false);
    // Without a start node the flight begins at the middle of the list. The place is converted
    // because the badge moves in root's coordinates.
    badge.setPosition(root().fromWorld((start ? *start : list_).worldCenter()));
    badge.need<Label>("Label_Cnt").setText(format("%.0f", count));
    badge.setVisible(true);
    auto land = [this, &badge, callback] {
        badge.setVisible(false);
        progress_.playLanding();
        Jukebox::playMusic("unlock");
        parseActData();
        progress_.refreshProgress(data_, 0.4);
        callback();
        bIsShowingCollectPoint = false; // only now, so that the callback's refresh lets the bar grow
    };
    Vec2 target = root().fromWorld(progress_.landingPlace());
    badge.run(sequence(FlightPath::getBezierAction(badge.position(), target, 1, 3, true), call(land)));
}

void BaseLongPassDialog::onClickCollectAll()
{
    auto closed = [self = Handle(*this)](const Value& points) {
        if (!self || !self->isRunning()) return;
        // The flight has to start before the refresh, as its flag keeps showState() from moving
        // the bar too early. When nothing was bought there are no points, and only the refresh
        // takes place.
        self->showCollectPointView(nullptr, points.number());
        self->refreshMainView();
    };
    // In the events center the counter lies too low for a panel below it.
    Value counter = isFromActivityCenter() ? Value() : Value(root().need("token_node").shared_from_this());
    longPassCtl.openLongPassCollectAllDialog({{"token_align_node", counter}}, closed);
}

void BaseLongPassDialog::onClickCollectProgressReward(int index)
{
    // The controls stay locked from the tap until refreshMainView(), so no second collect can be
    // started here in between.
    setAllTouchEnabled(false);
    auto answered = [self = Handle(*this), index](const Prize& prize) {
        if (!self) return;
        prize.flyFrom(self->progress_.rewardNode(index), [self] { self->refreshMainView(); });
    };
    // A dropped answer takes the same path with an empty prize, so the flow does not end without a
    // word to this dialog.
    longPassCtl.requestCollectHolidaySale(BaseLongPassControl::CollectKind::Milestone,
                                          BaseLongPassControl::CollectScope::One, index,
                                          {answered, [answered] { answered({}); }});
}

void BaseLongPassDialog::onConversePoint()
{
    // The counters roll for one second and the rest waits as long, because a repaint sets them at
    // once and would cut the roll short.
    showCounters(1);
    run(sequence(delay(1), call([this] {
                     // If another flow has begun within that second, it refreshes at its own end.
                     // Otherwise the refresh also checks for a further conversion.
                     if (!isBusy_) refreshMainView();
                     tip_.changeTipNodeShowHide();
                 })));
}
