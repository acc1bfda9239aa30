/*
 * Lays out the badge tasks of the current theme, with a summary on the left and details of the
 * chosen task in the middle. The constructor builds the summary and the items once, while refresh
 * redraws locks, selection and details, both when activity data changes and after a choice. Two
 * panels take turns showing the details: slot_ tells which one is current, and choose flips it,
 * has refresh fill the new one, then slides both.
 */
#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/Gauge.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/Badge/BadgeArt.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Badge/BadgeEvents.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/NodeTools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/SpineTools.h"

#include <algorithm>
#include <ctime>

namespace {

constexpr double kPanelTick = 1 / 60.0;
constexpr float kPanelCentre = 324, kPanelLeft = -310, kPanelRight = 960;

/// The six badge tasks of the theme that is played. Of one, the player sees what it asks for.
class Badge_Theme_Main_Dialog : public CreatorNode {
public:
    Badge_Theme_Main_Dialog() : CreatorNode("badge/ui/theme_main_v")
    {
        showSummary();
        for (int task = 1; task <= BadgeConfig::kTasks; ++task) buildItem(task);
        // The first panel takes the centre because slot_ starts at 0; the other is parked until
        // slide gives it a starting side.
        for (int slot : {0, 1})
            panel(slot).setPosition(slot == 0 ? kPanelCentre : kPanelLeft, panel(slot).y());
        // Must follow buildItem, which hides the locks: refresh compares against that state to
        // decide which lock animations to start.
        refresh();
        onClick("root.btn_close", [this] { hide(); }).mark("sound", "click_close");
        EventCenter::registerObjectEvent(
            EVENTNAMES::THEME::CLICK_SAME_THEME, [this](const Value&) { hide(); }, *this);
        // Some events open tasks of higher tiers.
        EventCenter::registerObjectEvent(
            EVENTNAMES::ACTIVITY_C::UPDATE_DATA, [this](const Value&) { refresh(); }, *this);
    }

private:
    Node& item(int task) const { return root().need(format("item_node.item%d", task)); }
    // Slots count from 0 and the nodes from 1, so slot 0 is panel1.
    Node& panel(int slot) const { return root().need(format("msg_node.panel%d", slot + 1)); }
    /// How much of the task is done, in percent.
    std::optional<double> percentOf(int task) const
    {
        Value current = badges_.getTaskCurrentVal(theme_, task),
              target = badges_.getTaskTotalVal(theme_, task);
        // Empty when the progress is not a number or the target is not positive, which also rules
        // out dividing by zero. Both callers then take 0. With 30 of 120 done the result is 25.
        if (!current.isNumber() || target.number() <= 0) return {};
        return current.number() * 100 / target.number();
    }
    bool isLocked(int task) const
    {
        // A completed task does not count as locked, even at a low bet. Note that isTaskLock takes
        // the task before the theme, the reverse of the calls around it.
        return !badges_.isTaskComplete(theme_, task) &&
               (badges_.isTaskLock(task, theme_) || badges_.isThemeLockBet(theme_, task).value_or(false));
    }

    void showSummary()
    {
        Node& left = root().need("left_node");
        int type = badges_.getThemeLogoFrameType(), done = badges_.getCurThemeTotalCount();
        for (int frame = 1; const auto& child : left.need("frame_node").children())
            child->setVisible(frame++ == type);
        BadgeArt::playSpine(left.need("spine_frame"), format("badge_big_%d", type));
        left.need<Sprite>("icon").setPicture(LobbyThemeControl::iconOf(theme_));
        left.need<Gauge>("progress").setPercentage(100.0 * done / BadgeConfig::kTasks);
        left.need<Label>("label_progress").setText(format("%d/%d", done, BadgeConfig::kTasks));
        onClick("root.left_node.btn_badge", [this] { badges_.showBadgeDialog(); }).mark("sound", "click_btn");
    }

    void buildItem(int task)
    {
        int tier = BadgeConfig::getTaskType(task);
        Node& node = item(task);
        Value entry = BadgeThemes::getCurThemeConfig()[task];
        // Both looks get the same two name lines, so refresh can switch between them by visibility
        // alone. An empty line hides its label.
        for (const char* look : {"normal_node", "choose_node"})
            for (const char* line : {"1", "2"}) {
                auto& label = node.need(look).need<Label>(std::string("label_name") + line);
                std::string name = entry[std::string("name") + line].text();
                label.setVisible(!name.empty());
                label.setText(name);
            }
        BadgeArt::playSpine(node.need("choose_node.spine_bg"), "theme_main_particle");
        BadgeArt::playSpine(node.need("choose_node.spine_arrow"), "theme_main_choose");
        BadgeArt::showTier(node.need("lock_node"), tier);
        auto& greyIcon = node.need("lock_node").add(std::make_shared<Sprite>());
        // refresh finds this sprite by its name, as lock_node.icon.
        greyIcon.setName("icon");
        BadgeArt::showTaskIcon(greyIcon, theme_, task, true);
        NodeTools::tintNode(node.need("lock_node"), {155, 155, 155});

        // The coloured badge rises over the grey one as the task advances.
        Node& coloured = node.need("unlock_node");
        double done = percentOf(task).value_or(0);
        // The height follows the progress: 0 percent gives 30, 50 gives 79.5 and 99 about 128.
        // From 100 on it jumps to the full 154.
        coloured.setSize({140, done >= 100 ? 154 : 30 + 0.99f * static_cast<float>(done)});
        BadgeArt::showTier(coloured.need("frame_node"), tier);
        BadgeArt::showTaskIcon(coloured.need("frame_node.icon"), theme_, task, true);
        if (badges_.isTaskComplete(theme_, task)) {
            std::string spine = format("badge_%d", tier);
            // The third tier's spine is played twice, with one animation for the icon and another
            // for the background.
            BadgeArt::playSpine(coloured.need("spine_icon"), spine, tier == 3 ? "animation1" : "animation");
            if (tier == 3) BadgeArt::playSpine(coloured.need("spine_bg"), spine, "animation2");
        }
        // Hidden at first, so that the first refresh sees a locked task as newly locked and plays
        // its animation.
        node.need("spine_lock").setVisible(false);
        auto& button = node.need<Button>("btn_choose");
        button.mark("sound", "click_btn");
        button.onClick([this, task] { choose(task); });
    }

    /// Draws what changes with the bet, the selection and the events that open tasks.
    void refresh()
    {
        for (int task = 1; task <= BadgeConfig::kTasks; ++task) {
            Node &node = item(task), &lock = node.need("spine_lock");
            // Read before the visibility changes: the animation then plays on the step from open
            // to locked, and repeated refreshes do not restart it.
            bool wasLocked = lock.isVisible();
            lock.setVisible(isLocked(task));
            if (lock.isVisible() && !wasLocked) playLock(task, "animation2");
            node.need("lock_node.icon").setVisible(!lock.isVisible());
            // The chosen item takes no touches, so a tap cannot choose it again and slide a task
            // in over itself.
            node.need<Button>("btn_choose").setTouchable(task != chosen_);
            node.need("choose_node").setVisible(task == chosen_);
            node.need("normal_node").setVisible(task != chosen_);
        }
        // With no task chosen, chosen_ is not positive and the panel is left alone.
        if (chosen_ > 0) fillPanel(panel(slot_), chosen_);
    }

    void playLock(int task, const char* animation)
    {
        Node& holder = item(task).need("spine_lock");
        // The first call creates the skeleton and later ones replay it. It has to stay the
        // holder's first child, since the cast throws on any other type of node.
        if (holder.children().empty())
            SpineTools::addSpineAnimation(
                holder, {.file = "badge/spines/lock/spine", .animateName = animation, .isRetain = true});
        else
            dynamic_cast<Skeleton&>(*holder.children().front()).play(animation, false);
    }

    void choose(int task)
    {
        // exchange stores the new task and returns the old one. Going from task 4 to task 2
        // compares 2 with 4, so isLower is true.
        bool isLower = task < std::exchange(chosen_, task);
        Node& node = item(task);
        node.stopAll();
        node.run(sequence(scaleTo(8 * kPanelTick, 0.9f), scaleTo(10 * kPanelTick, 1)));
        // The old panel is taken before slot_ flips, and refresh runs after it. That way the new
        // text goes to the incoming panel, while the outgoing one keeps its own as it leaves.
        Node& before = panel(slot_);
        slot_ = 1 - slot_;
        refresh();
        // Played after refresh has settled the lock's visibility; on an open task it runs unseen.
        playLock(task, "animation1");
        slide(before, panel(slot_), isLower);
    }

    /// A lower task comes in from the left, a higher one from the right.
    static void slide(Node& before, Node& now, bool isLower)
    {
        float in = isLower ? kPanelLeft : kPanelRight, out = isLower ? kPanelRight : kPanelLeft;
        // A small swing before leaving and after arriving. For a lower task the old panel goes
        // from 324 to 307 and then out to 960, while the new one goes from -310 to 342 and settles
        // at 324.
        float back = isLower ? -17 : 17, past = isLower ? 18 : -18;
        auto to = [&now](double ticks, float x) { return moveTo(ticks * kPanelTick, {x, now.y()}); };
        // A quick second choice can catch a panel halfway, so its running move is stopped and it
        // starts from the centre.
        before.stopAll();
        before.setPosition(kPanelCentre, before.y());
        before.run(sequence(to(10, kPanelCentre + back), to(20, out)));
        now.stopAll();
        now.setPosition(in, now.y());
        // The delay matches the old panel's 10 ticks of swing, so that both panels cross during
        // the same 20 ticks.
        now.run(sequence(delay(10 * kPanelTick), to(20, kPanelCentre + past), to(10, kPanelCentre)));
    }

    void fillPanel(Node& panel, int task) const
    {
        bool isDone = badges_.isTaskComplete(theme_, task), isTierLock = badges_.isTaskLock(task, theme_);
        Node &open = panel.need("unlock_node"), &locked = panel.need("lock_node");
        open.setVisible(!isLocked(task));
        locked.setVisible(isLocked(task));
        // A tier lock takes precedence: when the bet is too low as well, the player reads just
        // about the level.
        locked.need("img_level").setVisible(isTierLock);
        locked.need("img_bet").setVisible(!isTierLock);
        locked.need<Label>("img_bet.text")
            .setText(format("Bet %s or more\nto go on with this task.",
                            FONTS::format(badges_.getMinBet(theme_, task), true).c_str()));

        Node &complete = open.need("complete_node"), &play = open.need("play_node");
        complete.setVisible(isDone);
        play.setVisible(!isDone);
        for (Node* part : {&complete, &play}) describe(*part, badges_.getTaskDes(theme_, task));
        constexpr double kLatest = 1e11; // no calendar reaches much further
        // The clamp keeps the cast to time_t in range and the year at four digits, so the date
        // fits the buffer.
        double ended = std::clamp(badges_.getTaskCompleteTime(theme_, task), 0.0, kLatest);
        // The zone's offset is added first and gmtime then splits the sum, which gives the local
        // date. At two hours ahead, 23:00 UTC shows the next day.
        time_t local = static_cast<time_t>(ended) + Clock::zone();
        char date[32];
        std::strftime(date, sizeof date, "%b %d %Y", std::gmtime(&local));
        complete.need<Label>("label_time").setText(date);
        double picks = badges_.getTaskPickCount(theme_, task).number();
        // One pick reads "x1 PICK", three read "x3 PICKS".
        play.need<Label>("label_pick").setText(format("x%.0f PICK%s", picks, picks > 1 ? "S" : ""));
        auto number = [](const Value& value) { return FONTS::formatByCount4(value.number(), 5, true, true); };
        play.need<Label>("label_progress")
            .setText(number(badges_.getTaskCurrentVal(theme_, task)) + "/" +
                     number(badges_.getTaskTotalVal(theme_, task)));
        open.need<Gauge>("progress").setPercentage(percentOf(task).value_or(0));
    }

    /// One line is larger than two.
    static void describe(Node& part, const std::vector<std::string>& lines)
    {
        for (int i = 1; i <= 3; ++i) {
            size_t line = i == 3 ? 0 : static_cast<size_t>(i) - 1;
            auto& label = part.need<Label>(format("label%d", i));
            label.setVisible(line < lines.size() && (i == 3) == (lines.size() == 1));
            if (label.isVisible()) label.setText(lines[line]);
        }
    }

    BadgeController& badges_ = BadgeController::getInstance();
    const int theme_ = BadgeThemes::getCurrentThemeId();
    // chosen_ is initialised through badges_, so badges_ has to stay declared above it.
    int chosen_ = badges_.getCurThemeTaskId(), slot_ = 0;
};

const Popup<Badge_Theme_Main_Dialog> badgeThemeMainPopup("badge_theme_main", {"badge"});

} // namespace
