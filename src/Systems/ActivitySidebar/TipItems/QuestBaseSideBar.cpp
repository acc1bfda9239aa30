/*
 * Runs a quest's sidebar icon, which shows the progress of the current task, darkens when the bet
 * is too low for it and queues bubbles about tasks and bets. Entering the screen and several
 * events lead to updateWithData, which reads the task into the members and then redraws the icon
 * from them, so initTaskState has to come first. readCurBet supplies the bet's level, which is
 * compared with the task's target_slv. Bubbles take their texts from tipConfig: queueTip passes a
 * plain text on, while addSideBarTipPopup can also build a node with progress or a badge.
 */
#include "src/Systems/ActivitySidebar/TipItems/QuestBaseSideBar.h"

#include "engine/core/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Gauge.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/DataCenter.h"
#include "src/Model/libMM.h"
#include "src/Ports/Services.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/Systems/ActivitySidebar/TipItems/TipProgressComponent.h"
#include "src/Systems/CommonUI/ClockNode.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/NodeTools.h"
#include "src/UI/Popup/PopupController.h"
#include "src/UI/SpineTools.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kQuestTipPriority = 4;

/// The blanks in two of the texts leave room for the badge.
std::map<std::string, QuestBaseSideBar::TipConfig> defaultQuestTips()
{
    using Badge = QuestBaseSideBar::BadgeInfo;
    // playDefaultTip looks up "Task" followed by the number in task_type. A type without an entry
    // has an empty text and shows no bubble, unless checkAddCustomTipPopup provides one.
    return {
        {"FirstLogin", {"New QUEST\n is here!"}},
        {"Task1", {"Spin %s times\n in any slot!", true}},
        {"Task2", {"Spin to take %s\nFORTUNE PIGGIES!", true}},
        {"Task3", {"Spin %s times at      \nor higher in any slot!", true, 0.9f, Badge{{-80, 24}, 0.35f}}},
        {"Task4", {"Get %s ball matches\nof LUCKY SCRATCH!", true, 0.9f}},
        {"Task5", {"Play %s LUCKY BALLS\nin LUCKY SCRATCH!", true, 0.9f}},
        {"Task6", {"Collect %s\nLUCKY BALLS", true, 0.9f}},
        {"Task7", {"Bet %s COINS\nin any slot!", true, 1}},
        {"Task8", {"Spin to win\n%s COINS!", true, 1}},
        {"Task9", {"Win %s time\nin a row!", true, 1}},
        {"Task10", {"Complete %s\nLUCKY SCRATCHES.", true, 1}},
        {"SubBet", {.desc = "Bet      or higher \nto play", .badge_info = Badge{{-192, 12}, 0.4f}}},
        {"AddBet", {"Your bet\n is now eligible!"}},
        {"Collect", {.desc = "Collect reward\nnow!", .collectable = true}},
    };
}

std::optional<double> optionalNumber(const Value& value)
{
    return value.isNumber() ? std::optional(value.number()) : std::nullopt;
}

// Empty when the service does not answer with a number, which keeps an unknown level apart from
// level 0.
std::optional<double> betLevelOf(double bet)
{
    return optionalNumber(Services::value("StarPowerControl.getLevelByBet", bet));
}

void writeTask(Label* label, const QuestBaseSideBar::TipConfig& tip, double target)
{
    // An empty text leaves the label as the layout has it.
    if (!label || tip.desc.empty()) return;
    label->setText(replaceAll(tip.desc, "%s", numberText(target)));
    if (tip.font_scale) label->setScale(*tip.font_scale);
}

void showTaskProgress(Node& progress, double percent, const std::string& text)
{
    auto* label = progress.find<Label>("progress_lbl");
    auto* bar = progress.find<Gauge>("progress_bar");
    if (!label || !bar) return;
    label->setText(text);
    bar->setPercentage(percent);
}

} // namespace

// The base class is initialised first, so it reads resourcePath before config takes over
// questConfig. The mask's full size is kept now, because updateIconProgress changes it and needs
// the original for its fractions.
QuestBaseSideBar::QuestBaseSideBar(Config questConfig)
    : BaseTipItem(questConfig.resourcePath + "ui/sidebar_item"), config(std::move(questConfig)),
      tipConfig(defaultQuestTips()), item_node(root().need("item_node")),
      maskContentSize(item_node.need("percentage_node.mask").size())
{
    NodeTools::setEnableRecursiveCascading(*this, true);
    auto& button = item_node.need<Button>("enter_btn");
    button.setFeedback(Button::Feedback::ZoomAndGrey);
    button.setPressedNode(item_node.need("icon_node"));
    button.onClick([this] { on_enter_btn_clicked(); });
    registerRedPoint({.func = [this] { return completeTask(); }, .relate_node = &root()});
    if (config.isNewClock) ClockNode::addTo(item_node.need("time_node"), {-43.5f, -1}, 0.7f);
    // Without this marker raiseBetNode stays empty, and whetherToDarkenIcon then leaves the icon's
    // colour alone too.
    if (config.isRaiseBetNode) {
        SpineTools::Spine marker{"commonEffect/raise_bet/spine", "idle", {28, -8}, 1, true};
        if (Skeleton* skeleton = SpineTools::addSpineAnimation(*this, marker)) raiseBetNode = *skeleton;
        if (raiseBetNode) raiseBetNode->setVisible(false);
    }
    listen();
}

void QuestBaseSideBar::listen()
{
    namespace Event = EVENTNAMES;
    auto on = [this](std::string_view event, EventCenter::Listener heard) {
        EventCenter::registerObjectEvent(event, std::move(heard), *this);
    };
    on(Event::LOBBY::REFRESH_DAY, [this](const Value&) { updateWithData(); });
    on(Event::SIDEBAR::ON_SHOW_SIDERBAR, [this](const Value&) { playDefaultTip(); });
    on(Event::SIDEBAR::ON_HIDE_SIDERBAR, [this](const Value&) { getTipsCtl().hideTips(); });
    on(Event::SIDEBAR::UPDATE_ACTIVITY_SIDEBAR, [this](const Value&) {
        updateWithData();
        tryPopProgress();
    });
    on(config.eventHeader + ".ON_COLLECT_REWARDS", [this](const Value&) {
        oneShownCollectBubble = timeIconInChange = false;
        // Zero makes initTaskState take the next task's progress as the new base. With the old
        // task's 50 kept, steps of the next task up to 50 would pass without a bubble.
        currentBf = 0;
        updateWithData();
    });
    on(Event::THEME::SPIN_OR_FEATURE,
       [this](const Value& data) { setBoxBtnEnable(data["spin_or_feature"].boolean()); });
    on(Event::THEME::CHANGE_BET, [this](const Value&) {
        // Only refreshes a level that is already known; the first reading comes from elsewhere,
        // such as onEnter or ON_ENTER_THEME.
        if (target_slv && CurBet) readCurBet();
    });
    on(Event::THEME::ON_ENTER_THEME, [this](const Value&) { readCurBet(); });
}

// --- The icon ---

void QuestBaseSideBar::onEnter()
{
    updateWithData();
    readCurBet(); // a theme's sidebar is built after the theme has announced itself
}

void QuestBaseSideBar::updateWithData()
{
    // The name is copied into the function, so the countdown does not reach back into this icon.
    CountDownLabel::start(item_node.need<Label>("time_node.time_lbl"), [name = config.activityName] {
        return ActivityCenterControl::getInstance().getActivityLeftTime(name);
    });
    initTaskState();
    updateIconProgress();
    updateBaseRedPoint();
    handleDataUpdate();
    whetherToDarkenIcon();
}

void QuestBaseSideBar::initTaskState()
{
    Value task_data = DataCenter::get("user.activity_data")[std::to_string(config.activityId)];
    Value task_info = task_data["task_info"];
    // Missing fields read as a spin task with 0 of 1 done, which gives an empty bar and no target
    // of 0. A missing index reads as totalTaskCount.
    task_type = static_cast<int>(task_info["type"].integer(SPIN));
    showTask = static_cast<int>(task_data["index"].integer(config.totalTaskCount));
    current = task_info["current"].number(0);
    target = task_info["target"].number(1);
    target_slv = optionalNumber(task_info["target_slv"]);
    // Zero stands for no base yet. The first progress read becomes the base, so steps passed
    // before the icon existed bring no bubble.
    if (!currentBf) currentBf = current;
    initTaskDataBeforeUpdate(task_data);
    refreshTimerAnimation();
    handleActivitySpecialData(task_data);
}

void QuestBaseSideBar::updateIconProgress()
{
    double percent = TipProgressComponent::percentOf(current, target);
    // Rounded down, so that 99.9 reads 99% and the full 100% does not show early. The mask below
    // uses the exact share of its original height.
    item_node.need<Label>("percentage_node.percent_lbl").setText(numberText(std::floor(percent)) + "%");
    item_node.need("percentage_node.mask")
        .setSize({maskContentSize.width, maskContentSize.height * static_cast<float>(percent / 100)});
    // The progress bubble filled last follows the new numbers too.
    if (current_tip)
        showTaskProgress(*current_tip, percent,
                         FONTS::formatByCount4(current, 4, true, true) + "/" +
                             FONTS::formatByCount4(target, 4, true, false));
}

void QuestBaseSideBar::setBoxBtnEnable(bool spin_or_feature)
{
    // The bubbles' touch function reads this as well, so during a spin or feature neither the
    // button nor a bubble opens the dialog.
    disable = spin_or_feature;
    item_node.need<Button>("enter_btn").setTouchable(!disable);
    root().setColor(disable ? Color{224, 224, 224} : Color{});
}

void QuestBaseSideBar::on_enter_btn_clicked()
{
    if (disable) return;
    Jukebox::playMusic("common_btn_open_music");
    PopupController::getInstance().popupDialogDirectly(config.popupName, {{"form", "sidebar"}});
}

void QuestBaseSideBar::onSidebarHide()
{
    isSideBarHidden = true;
    timeIconInChange = false;
    if (auto* clips = item_node.component<Animation>()) clips->stopAll();
}

void QuestBaseSideBar::onSidebarShow()
{
    isSideBarHidden = false;
    refreshTimerAnimation();
}

// --- The bet ---

void QuestBaseSideBar::readCurBet()
{
    // Without a theme CurBet keeps its last reading, and the icon is coloured from that.
    if (auto theme = CurrentScene::getThemeCtl<BaseSlotControl>()) CurBet = betLevelOf(theme->getCurBet());
    whetherToDarkenIcon();
}

void QuestBaseSideBar::whetherToDarkenIcon()
{
    if (!CurBet || !raiseBetNode) return;
    // A bet of level 2 darkens the icon of a level 3 task until that task is complete. A task
    // without a level counts as level 0.
    bool isDark = *CurBet < target_slv.value_or(0) && !completeTask();
    for (const char* part : {"icon_node", "percentage_node"})
        item_node.need(part).setColor(isDark ? Color{153, 153, 153} : Color{});
    raiseBetNode->setVisible(isDark);
}

void QuestBaseSideBar::declareBet(bool isEligible)
{
    // Remembers what the player was told last, so that addBetPopTip and subBetPopTip can tell a
    // crossing of the limit from a further step on the same side. "SubBet" needs the longer way
    // because its bubble carries a badge.
    isUnlocked = isEligible;
    isEligible ? queueTip("AddBet") : addSideBarTipPopup(tipConfig["SubBet"], {});
}

void QuestBaseSideBar::addBetPopTip()
{
    if (!target_slv) return;
    readCurBet();
    // For a level 3 task, the step from 2 to 3 brings the bubble, and 4 is then silent because
    // isUnlocked is set. An empty CurBet passes neither test.
    if (CurBet == 1)
        declareBet(false);
    else if (CurBet >= target_slv && !isUnlocked)
        declareBet(true);
}

void QuestBaseSideBar::maxBetPopTip()
{
    if (!target_slv || !CurBet) return;
    isUnlocked = true;
    // CurBet must still hold the level from before the jump here, so readCurBet comes last. With a
    // level 3 task, a jump from 1 brings the bubble and one from 4 does not.
    if (target_slv > CurBet) queueTip("AddBet");
    readCurBet();
}

void QuestBaseSideBar::subBetPopTip()
{
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    // The list must not be empty, as its last bet is read below.
    if (!target_slv || !CurBet || !theme || theme->getBetList().empty()) return;
    readCurBet();
    // Falling below the task's level is announced once, until isUnlocked is set again. Arriving at
    // the level of the list's last bet is announced whether or not isUnlocked is set.
    if (CurBet < target_slv && isUnlocked)
        declareBet(false);
    else if (CurBet == betLevelOf(theme->getBetList().back()))
        declareBet(true);
}

// --- Bubbles ---

void QuestBaseSideBar::queueTip(const std::string& name)
{
    // The text goes out as it stands, so one with %s in it has to take the way through
    // addSideBarTipPopup.
    const TipConfig& tip = tipConfig[name];
    getTipsCtl().addTip({.desc = tip.desc, .collectable = tip.collectable}, kQuestTipPriority);
}

void QuestBaseSideBar::updateTip(bool is_level_up)
{
    if (is_level_up) isFirstSeeThisActivityTipPopup();
    // A handle is kept instead of this, so a touch does nothing once the icon is gone.
    getTipsCtl().setPopTouchFunc([self = Handle(*this)] {
        if (self && !self->disable)
            PopupController::getInstance().popupDialogDirectly(self->config.popupName);
    });
}

/// Once for each account and run of the event.
bool QuestBaseSideBar::isFirstSeeThisActivityTipPopup()
{
    double end = ActivityCenterControl::getInstance().getActivityEndTimeByType(config.activityId);
    // The end time tells the runs apart: activity 12 ending at 5000 gives "current_quest_12_5000",
    // and a later end gives a new key and a new greeting. Without an end time nothing is stored,
    // so the greeting can still come later.
    std::string key = format("current_quest_%d_%.0f", config.activityId, end);
    if (end <= 0 || libMM::getIntegerForKey(key) != 0) return false;
    libMM::setIntegerForKey(key, 1);
    queueTip("FirstLogin");
    return true;
}

void QuestBaseSideBar::playDefaultTip()
{
    // One bubble at most comes from each call: the greeting goes before a custom tip, and that
    // before the task's own.
    if (isFirstSeeThisActivityTipPopup() || checkPlayCustomTip()) return;
    // Written anew on each call, since the target can change: 1 gives CHEST and 3 gives CHESTS.
    if (task_type == FORTUNE_CHEST)
        tipConfig["Task2"].desc =
            target <= 1 ? "Spin to take %s\nFORTUNE CHEST!" : "Spin to take %s\nFORTUNE CHESTS!";
    if (!completeTask())
        return addSideBarTipPopup(tipConfig["Task" + std::to_string(task_type)], {current, target});
    // Tells tryPopProgress that the reward has been announced; ON_COLLECT_REWARDS resets it.
    oneShownCollectBubble = true;
    queueTip("Collect");
}

void QuestBaseSideBar::tryPopProgress()
{
    // The base is excluded and the current value included: from 10 to 25, the steps 10, 20 and 30
    // yield only 20.
    auto isPassed = [this](double step) { return currentBf < step && step <= current; };
    if (completeTask()) {
        if (!std::exchange(oneShownCollectBubble, true)) playDefaultTip();
    } else if (std::ranges::any_of(getTaskBubblesConfig(target, task_type), isPassed)) {
        playDefaultTip();
        // The base moves only after a step was passed, so small gains add up until they reach one.
        currentBf = current;
    }
}

void QuestBaseSideBar::addSideBarTipPopup(const TipConfig& tip, const TipParams& params)
{
    if (checkAddCustomTipPopup(tip, params) || (tip.path.empty() && tip.desc.empty())) return;
    // A text without progress or badge needs no node of its own. It is passed on without filling
    // in %s.
    if (tip.path.empty() && !tip.need_progress && !tip.badge_info)
        return getTipsCtl().addTip({.desc = tip.desc}, kQuestTipPriority);

    // A layout of the tip's own wins over the two common ones. If the result has no "root", the
    // bubble is dropped before it is queued.
    auto bubble = CreatorUITools::getInstance().createUi(!tip.path.empty()   ? tip.path
                                                         : tip.need_progress ? "sidebar/ui/pop_progress"
                                                                             : "sidebar/ui/lobby_pop_label");
    Node* content = bubble->find("root");
    if (!content) return;
    tip.path.empty() ? fillCommonBubble(*content, tip, params) : fillOwnBubble(*content, tip, params);
    getTipsCtl().addTip({.custom_node = bubble}, kQuestTipPriority);
}

void QuestBaseSideBar::fillOwnBubble(Node& bubble, const TipConfig& tip, const TipParams& params)
{
    if (Node* holder = bubble.find("badge")) addBadge(*holder, params.badgeB);
    if (Node* progress = bubble.find("pop_progress")) {
        // updateIconProgress later looks for the label and bar under this node, so it is the inner
        // root where the layout has one.
        current_tip = progress->find("root") ? progress->need("root") : *progress;
        showTaskProgress(*current_tip,
                         TipProgressComponent::percentOf(params.current_progress, params.target_progress),
                         numberText(params.current_progress) + "/" + numberText(params.target_progress));
    }
    writeTask(bubble.find<Label>("lbl"), tip, params.target_progress);
}

void QuestBaseSideBar::fillCommonBubble(Node& bubble, const TipConfig& tip, const TipParams& params)
{
    if (tip.need_progress) {
        current_tip = bubble.need("progress_node");
        auto* progress = current_tip->component<TipProgressComponent>();
        progress->setProgress(params.current_progress, params.target_progress);
        progress->reload();
    }
    writeTask(bubble.find<Label>("label"), tip, params.target_progress);
    if (!tip.badge_info || !target_slv) return;
    // The badge gets a node of its own, because addBadge scales its holder and would otherwise
    // scale the whole bubble.
    Node& holder = bubble.add(std::make_shared<Node>());
    holder.setPosition(tip.badge_info->position);
    addBadge(holder, tip.badge_info->scale);
}

void QuestBaseSideBar::addBadge(Node& holder, float scale) const
{
    if (!target_slv) return;
    holder.setScale(scale);
    // The holder is sent as a shared pointer, so the receiver can keep it alive even if the bubble
    // closes.
    Services::tell("StarPowerControl.badgeComesUp",
                   {{"holder", holder.shared_from_this()}, {"level", *target_slv}});
}
