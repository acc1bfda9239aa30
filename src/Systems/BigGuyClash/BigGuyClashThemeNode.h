#pragma once

#include "src/Systems/BigGuyClash/ClashBetLock.h"
#include "src/Systems/BigGuyClash/ClashExpandView.h"
#include "src/Systems/BigGuyClash/ClashFoldJars.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderBaseNode.h"

class BigGuyClashControl;

/// The clash above the reels. It is a bar, with a board that drops down to show how the pot would be shared,
/// or an expanded view in the bar's place.
class BigGuyClashThemeNode : public SuspensionHeaderBaseNode {
public:
    BigGuyClashThemeNode();

    /// Leaves only the bar, which no longer opens. For the dialogs of the round's end.
    void showAsResult();

private:
    void bindButtons();
    void listen();
    void initTimeNodeWithCountDown(Node& time_node);
    void updateBetLock(bool withoutAnimation);

    void updatePlayer();
    void updateRobot();
    void updateUI();
    void updateBgSpine();
    void playRoleAni(const std::string& skin, float side, int jar);

    void initFoldBoardNodeHead();
    void setBoardExpanded(bool open);
    void refreshBoardContent();

    void openExpandArea();
    void closeExpandArea();
    void forceExpandAreaCollapsed();

    BigGuyClashControl& clash_;
    Node &layout_, &fold_, &board_, &expand_;
    BigGuyClashPlayerInfoNode& info_;
    ClashFoldJars jars_{fold_};
    ClashBetLock betLock_{fold_};
    ClashExpandView expandView_{expand_};
    int bgState_ = 0; // 1 undecided, 2 the player leads, 3 the opponent; 0 before the first drawing
    bool isBoardOpen_ = false;
};
