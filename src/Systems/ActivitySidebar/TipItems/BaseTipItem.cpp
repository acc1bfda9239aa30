/*
 * Gives sidebar icons their shared behaviour: the tap and its record, the red point, the NEW mark,
 * and the places that rewards fly to. The constructor builds the layout; enterSidebar() then ties
 * the icon to its entry, and the sidebar passes on its opening, closing and scrolling. Breathing
 * depends on the red point's rule and on whether the sidebar is open, so changes to either end in
 * updateBreathing().
 */
#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"

#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/widgets/Button.h"
#include "src/Config/ClientRecord.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/CommonRewards/RewardCell.h"
#include "src/UI/ActionTools.h"
#include "src/UI/CreatorUITools.h"

#include <cmath>

namespace {

constexpr int kRedPointZ = 10, kNewMarkZ = 100;

// Returns the root so that the constructor can bind its reference in the initializer list, before
// its body runs.
Node& buildIconLayout(Node& icon, std::string_view layout)
{
    CreatorUITools::getInstance().createUi(layout, icon);
    return icon.need("root");
}

} // namespace

BaseTipItem::BaseTipItem(std::string_view layout)
    : root_(buildIconLayout(*this, layout)), redHost_(add(std::make_shared<Node>(), kRedPointZ)),
      flights_(attach(std::make_shared<IconFlights>()))
{
    redHost_.setName("red_point");
    redHost_.setPosition(-50, 45);
    EventCenter::registerObjectEvent(
        EVENTNAMES::CARD_STAMP_CHALLENGE::CONSUME_TOKEN, [this](const Value&) { updateBaseRedPoint(); },
        *this);
    if (auto* button = root_.find<Button>("enter_btn")) {
        button->setFeedback(Button::Feedback::ZoomAndGrey);
        button->setPressedNode(root_);
        button->setClickRange(10);
        button->onClick([this] { onEnterBtnClick(); });
    }
}

int BaseTipItem::activity_id() const
{
    return ActivityQueries::getActivityID(getKey());
}

void BaseTipItem::enterSidebar(const SidebarEntry& entry, SidebarState state)
{
    // Only the address is kept, so the entry must outlive the icon.
    entry_ = &entry;
    setName("icon_" + entry.key);
    // An icon that joins in any state but Visible does not breathe until setSidebarShown() tells
    // it that the sidebar is open.
    isSidebarShown_ = state == SidebarState::Visible;
    if (state == SidebarState::Hidden) onSidebarHide();
    updateBreathing();
}

void BaseTipItem::setSidebarShown(bool isShown)
{
    isShown ? onSidebarShowed() : onSidebarHide();
    // Must be set before updateBreathing(), which reads it.
    isSidebarShown_ = isShown;
    updateBreathing();
}

void BaseTipItem::onEnterBtnClick(const std::string& from)
{
    // The tap may take the icon off the sidebar.
    Value record = {{"pid", PID::sidebar_click}, {"aid", 101},        {"key", getKey()}, {"tid", tid},
                    {"sidebar_pos", index_},     {"click_from", from}};
    on_enter_btn_clicked();
    // Reads the local record instead of the icon, which the tap may have removed. An empty key
    // means an icon outside the sidebar, whose taps are not reported.
    if (record["key"] != "") send_codeInfo_VL(Splunk_Type::RECORD, record);
}

std::shared_ptr<Node> BaseTipItem::createRewardItem(const FlyItem& prize)
{
    static const std::map<std::string, std::string> ownPictures = {
        {"big_win_wheel_token", "activities/big_win_wheel/nopack/token.png"},
        {"lucky_lumo_token", "activities/lucky_lumo/nopack/challenge_token.png"}};
    Rewards rewards = Rewards::described({{prize.key, prize.num}});
    if (rewards.empty()) return nullptr;
    auto addPlate = [](Node& behind) { // so that it can be read over any theme
        behind.add(std::make_shared<Sprite>("#sidebar/textures/sidebar/jump_plate.png"));
    };
    auto cell = std::make_shared<RewardCell>(rewards.front(), RewardCell::Style{.num_scale = 1.2f,
                                                                                .outline_color = {51, 0, 255},
                                                                                .isPlus = true,
                                                                                .common_item_btn = true,
                                                                                .decorate = addPlate});
    cell->setScale(0.8f);
    // Without the file, the cell keeps the picture that the reward gave it.
    if (auto own = ownPictures.find(prize.key); own != ownPictures.end() && Files::exists(own->second)) {
        cell->icon.setSize(cell->icon.size()); // so that it keeps its size
        cell->icon.setPicture(own->second);
    }
    return cell;
}

// --- Red point ---

void BaseTipItem::registerRedPoint(RedPoint config)
{
    // Clearing the result first makes updateBreathing() stop the old node while red_ still points
    // to it; after the assignment below, that node would be out of reach.
    redResult_ = 0;
    updateBreathing(); // an earlier rule's node comes to rest
    red_ = std::move(config);
    if (red_.relate_node) redHost_.changeParent(*red_.relate_node, true, kRedPointZ);
    updateBaseRedPoint(true);
}

void BaseTipItem::updateBaseRedPoint(bool is_init)
{
    if (!red_.func) return;
    redResult_ = red_.func();
    if (red_.isDot)
        RedPointTools::updateCommonRedSpine(redHost_, redResult_ != 0, red_.red_scale.value_or(0.8f));
    else
        RedPointTools::updateCommonRedCount(redHost_, redResult_, red_.red_scale.value_or(0.9f), red_.look);
    updateBreathing();
    // Registration stays silent; later updates tell the sidebar, even when the result is the same.
    if (!is_init) EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_RED);
}

void BaseTipItem::updateBreathing()
{
    bool breathes = red_.relate_node && !red_.ignore_anim && isSidebarShown_ && getRedPointResult() > 0;
    // Acts on a change only, so repeated updates do not restart the animation. A stop can rely on
    // relate_node, since breathing never starts without one.
    if (std::exchange(isBreathing_, breathes) == breathes) return;
    (breathes ? ActionTools::sidebarIconBreath : ActionTools::stopsidebarIconBreath)(*red_.relate_node,
                                                                                     redHost_);
}

// --- NEW mark ---

void BaseTipItem::updateNewlyOpened(const NewlyOpened& mark)
{
    // A locked icon is left as it is: no mark is added, and one already there is not taken away.
    if (!_isUnlock()) return;
    if (!ActivitySidebarController::isShowNewlyOpened(mark.keyFlag, mark.clearType) ||
        (mark.hideOnLastDay && isActivityWithinLastDays(mark.lastDays)))
        return hideNewlyOpened();
    // Made once and kept over later calls, which only renew its position and hide the time again.
    if (!newMark_) {
        Node* holder = root_.findDeep("newly_node");
        newMark_ =
            (holder ? *holder : root_)
                .add(std::make_shared<Sprite>("#sidebar/textures/sidebar/newly_opened.png"), kNewMarkZ);
        newMark_->setName("newly_opened");
    }
    newMark_->setPosition(mark.newlyPos);
    if (Node* time = root_.find("time_node")) time->setVisible(false);
}

void BaseTipItem::hideNewlyOpened()
{
    // Without a mark the time is not touched, so this does not reveal a time_node that something
    // else has hidden.
    if (!newMark_) return;
    std::exchange(newMark_, nullptr)->removeFromParent();
    if (Node* time = root_.find("time_node")) time->setVisible(true);
}

bool BaseTipItem::isActivityWithinLastDays(double days) const
{
    constexpr double kDay = 86'400;
    auto& hub = ActivityCenterControl::getInstance();
    // Either source is enough. Zero or less counts as no time known, not as the last day: with
    // days = 1, 80,000 seconds left give true, 90,000 or 0 give false.
    for (double left : {hub.getActivityLeftTimeByType(activity_id()), hub.getActivityLeftTime(getKey())})
        if (left > 0 && left <= days * kDay) return true;
    return false;
}

// --- Places ---

void BaseTipItem::onSidebarSlideDone(int top_index, int bottom_index)
{
    // Both bounds are inclusive and compared with the index from setSidebarIndex(), which must be
    // current by now.
    iconState_ = index_ < top_index      ? IconState::HIDE_ON_TOP
                 : index_ > bottom_index ? IconState::HIDE_ON_BOTTOM
                                         : IconState::SHOW;
}

std::optional<Vec2> BaseTipItem::getSideBarPos() const
{
    // Outside the sidebar the result holds the zero vector; it is not empty.
    return index_ > 0 ? ActivitySidebarController::getInstance().getFlyPos(index_, true) : Vec2{};
}

Vec2 BaseTipItem::getOpenStateWorldPos() const
{
    return toWorld({ActivitySidebarController::getInstance().getSidebarTolerance(), 0});
}

Vec2 BaseTipItem::getButtonWorldPos() const
{
    auto* sidebar = ActivitySidebarController::getInstance().getSideBarNode();
    // Without a sidebar node there is no button, so the icon's own open place stands in.
    return sidebar ? sidebar->change_btn().worldCenter() : getOpenStateWorldPos();
}

std::vector<double> BaseTipItem::getTaskBubblesConfig(double target, int type)
{
    auto steps = [](double step, double last) {
        constexpr size_t kMost = 10'000; // the target is the server's
        std::vector<double> values;
        // A step of zero or less gives an empty list instead of an endless loop.
        for (double value = step; step > 0 && value <= last && values.size() < kMost; value += step)
            values.push_back(value);
        return values;
    };
    // Every step short of the target: 5 gives 1, 2, 3, 4.
    if (type == 2) return steps(1, target - 1);
    // Multiples of 3 that stay at least 3 short of the target, though 3 itself is always included:
    // 10 gives 3 and 6, 4 gives just 3.
    if (type == 4) return steps(3, std::max(3.0, target - 3));
    // Quarters, rounded down: 10 gives 2, 5, 7.
    if (type == 7 || type == 8)
        return {std::floor(target / 4), std::floor(target / 2), std::floor(3 * target / 4)};
    if (type != 1 && type != 3) return {};
    // The first number of parts that divides the target evenly wins, so the order matters: 20
    // falls into 4 parts and gives 5, 10, 15, while 300 falls into 6 and gives 50 to 250. Ending
    // at target - 1 leaves out the target itself.
    for (int parts : target >= 300 ? std::vector{6, 5, 4, 3} : std::vector{3, 4, 5})
        if (std::fmod(target, parts) == 0) return steps(target / parts, target - 1);
    // No even split: about one and two thirds, rounded down to multiples of 3, so 22 gives 6 and
    // 12.
    return {std::floor(target / 9) * 3, std::floor(2 * target / 9) * 3};
}
