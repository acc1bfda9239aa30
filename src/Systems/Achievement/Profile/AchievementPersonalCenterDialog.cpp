/*
 * Fills the highlights card from the achievement controller and the user when the dialog is built.
 * Figures, marks and latest achievements are read once and stay as they are while it is open. The
 * strip of favourites alone follows later changes, through the event that answers an edit. When
 * few achievements are recorded, the unreached career achievement closest to completion takes the
 * free room.
 */
#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Base/NextAchievement.h"
#include "src/Systems/Achievement/Profile/EditNode.h"
#include "src/Systems/Achievement/Profile/Highlights.h"
#include "src/Systems/CommonUI/Avatar.h"
#include "src/UI/Popup/CreatorNode.h"

#include <algorithm>

namespace {

/// The highlights card: the player's figures, favourites, marks and latest achievements.
class AchievementPersonalCenterDialog : public CreatorNode {
public:
    AchievementPersonalCenterDialog() : CreatorNode("achievement_packs/profile_card/ui/highights_dialog")
    {
        isPlayCommonMusicShow = false;
        onClick("root.close_btn", [this] { hide(); });
        showPlayer(root().need("personal_node.user_node"));
        showFavourites(root().need("personal_node.favorite_node"));
        showMarks(root().need("personal_node.marks_node"));
        showRecent(root().need("personal_node.marks_node.desc_node"));
    }

private:
    static AchievementController& achievements() { return AchievementController::getInstance(); }

    static void showPlayer(Node& area)
    {
        User& user = User::getInstance();
        // The current time is the fallback for the unlock time, so data without one shows a
        // duration of zero rather than one counted from the epoch.
        double now = Clock::wall(), unlocked = achievements().getAchievementData()["unlock_ts"].number(now);
        area.need("icon_node").add(std::make_shared<Avatar>(124));
        area.need<Label>("level").setText(std::to_string(user.getLevel()));
        area.need<Label>("lbl_12").setText("Name: " + Highlights::shortPlayerName(user.getUserName()));
        area.need<Label>("lbl_13").setText("Unlock Duration: " + Highlights::durationText(now - unlocked));
        area.need<Label>("lbl_14").setText(
            format("Current Completed: %d", Highlights::getCompletedAchievements(achievements())));
    }

    void showFavourites(Node& area)
    {
        // The edit button and a tap on the read-only strip lead to the same editor; which slot was
        // tapped makes no difference.
        area.need<Button>("node_22.edit_btn").onClick(AchievementController::openFavouritesEditor);
        // The strip is kept by reference because the handler below updates it, and it is also the
        // object that this handler is registered for.
        auto& strip =
            area.need("show_node")
                .add(std::make_shared<EditNode>(EditNode::Mode::ReadOnly, achievements().getFavourites(),
                                                achievements().getPrivateLevelData(),
                                                [](int) { AchievementController::openFavouritesEditor(); }));
        // The server's list is shown, also when the editor was closed before the reply.
        EventCenter::registerObjectEvent(
            EVENTNAMES::ACHIEVEMENT::ON_EDIT_FAVOURITE_ACHIEVEMENT,
            [&strip](const Value&) { strip.updateDisplay(achievements().getFavourites()); }, strip);
    }

    static void showMarks(Node& area)
    {
        Value marks = achievements().getAchievementData()["marks"];
        // Marks are indexed from 1, and each number is also the suffix of its label, so marks[6]
        // goes to level_6.
        for (int mark = 1; mark <= 6; ++mark)
            area.need<Label>(format("level_%d", mark)).setText(std::to_string(marks[mark].integer()));
    }

    static void showRecent(Node& area)
    {
        Value record = achievements().getAchievementData()["record"];
        // One of the two is visible at a time: the list, or the picture for a player without
        // records.
        area.need("normal").setVisible(record.length() > 0);
        area.need("kong").setVisible(record.length() == 0);
        // All five rows are visited even for a shorter record, so that the unused ones get hidden.
        for (int number = 1; number <= 5; ++number) {
            Value entry = record[number]; // key, level, date
            Node& row = area.need(format("normal.desc_%d", number));
            // Key and date are both required, but a missing level doesn't hide the row.
            row.setVisible(entry[1].exists() && entry[3].exists());
            row.need<Label>("time").setText(entry[3].text());
            row.need<Label>("achieve").setText(Highlights::shortAchievementName(
                Highlights::getAchievementName(entry[1].text(), static_cast<int>(entry[2].integer()))));
        }
        // With at most two entries the rows from the third on are hidden, so the panel covers none
        // of them.
        if (record.length() <= 2) showNearest(area);
    }

    /// Fills the room of the rows from the third on.
    static void showNearest(Node& area)
    {
        // This is the dialog's own copy, so erasing from it leaves the controller's data alone.
        auto states = achievements().getSinglepageData(AchievementCategory::Career);
        // Reached achievements have to go first, or a completed one could win the comparison by
        // percentage below.
        std::erase_if(states, &AchievementState::isReached);
        // Of several with the same percentage the first is taken. If all are reached the list is
        // empty, the search returns its end, and no panel is added.
        auto nearest = std::ranges::max_element(states, {}, &AchievementState::percent);
        if (nearest == states.end()) return;
        // Added to the whole area and not to the list, so it shows even when the list is hidden
        // for lack of records.
        area.add(makeNextAchievement({nearest->ach_key.id, nearest->cur_level})).setPosition(0, -66);
    }
};

// Ties the dialog to the name by which it is opened.
const AchievementPopup<AchievementPersonalCenterDialog> highlightsPopup("achievement_personal_center");

} // namespace
