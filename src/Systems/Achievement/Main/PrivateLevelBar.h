#pragma once

#include "src/Systems/Achievement/Base/AchievementScreen.h"
#include "src/Systems/Achievement/Main/LongProgressNode.h"

class Button;
class ProgressBar;

/// The main screen's bar towards the next private level, and the track that drops from it.
class PrivateLevelBar {
public:
    using TitleCheck = AchievementScreen::TitleCheck;

    /// `bg_btn` covers the pages while the track is open, and closes it.
    PrivateLevelBar(Node& progress_node, Button& bg_btn);

    /// Shows the player's level and experience at once.
    void initShortProgress();
    /// Fills up to the player's experience. At a new level the track opens and pays `prize`, and stays open;
    /// otherwise the screen's mask is lowered.
    void updateShortProgress(const Prize& prize, const TitleCheck& check);
    /// Opens or closes the track at once, without dim and mask.
    void changeLongprogress(bool open);
    /// The track's button is off during a collect.
    void setCollecting(bool isCollecting);
    bool isCollecting() const;
    bool isTrackClosed() const { return longNodeState == LongNodeState::CLOSED; }
    Node& getProgressFlyNode() const { return node_; }

private:
    enum class LongNodeState { CLOSED = 1, OPEN, TRANSITIONING };

    void fillBar(double seconds);
    void playLevelUp(const Prize& prize, const TitleCheck& check);
    void onClickLongBtn();
    void openTrack(bool isCollect);
    void closeTrack();
    void waitForClosingTap();
    void turnArrow(bool open, double seconds);

    Node& node_;
    Button& bg_btn;
    Button& long_btn;
    ProgressBar& bar_;
    LongProgressNode& long_node;
    LongNodeState longNodeState = LongNodeState::CLOSED;
    int private_index = 1;
};
