#pragma once

#include "engine/text/Label.h"

class BaseSlotControl;
class Skeleton;

/// Each time a theme's bet board opens, it asks for rows of their own with these events, from the bottom up.
/// The data has the function named below, which takes a Node, and `actItemConstructParam`: {theme_ctl,
/// bVIPLounge}. A row is a ThemeBoardRow, at most 520 wide. One without a size gets a height of 140 around
/// its origin. Rows follow the bet by THEME::CHANGE_BET.
///
///     request["spawnSpecialTopFunc"](Value(row));
namespace EVENTNAMES::THEME_BOARD {
/// `spawnSpecialTopFunc`
inline constexpr const char* JUDGE_SPECIAL_TOP = "THEME_BOARD.JUDGE_SPECIAL_TOP";
/// `spawnSpecialTopMidFunc`
inline constexpr const char* JUDGE_SPECIAL_TOP_MID = "THEME_BOARD.JUDGE_SPECIAL_TOP_MID";
/// `spawnSpecialTopMostFunc`
inline constexpr const char* JUDGE_SPECIAL_TOP_MOST = "THEME_BOARD.JUDGE_SPECIAL_TOP_MOST";
} // namespace EVENTNAMES::THEME_BOARD

/// Base of these rows. The board asks each second whether the row still tells the truth, and is built anew
/// when it does not.
class ThemeBoardRow : public Node {
public:
    virtual bool isDue() const = 0;
};

/// An event's entry on the bet board: a ring that tells what a spin at the current bet earns. Its class is
/// named in ThemeBoard.cpp, and its factory in the ClassRegistry returns null while there is nothing to earn.
/// Every mini-game that is fed by spins has one.
class Theme_Board_BaseConfig : public Object {
public:
    /// The board's nodes for the entry.
    struct Item {
        Node &node, &progress_node;
        Label& labelNum;
        double bet;
    };

    virtual std::string getActName() const = 0;
    virtual std::string getActIcon() const = 0;
    /// In percent; below 0 the entry is locked at this bet.
    virtual double getProgress(double bet) const = 0;
    virtual double getNum(double bet) const = 0;
    virtual void onClickIcon(BaseSlotControl& theme_ctl, bool is_lock) const = 0;

    /// For an entry with a boost line: builds it, and updates it after the board has written the number.
    virtual void applyMPExtraTokenUI(const Item&) const {}
    virtual void refreshMPExtraTokenUI(const Item&, bool /*show_challenge_buff*/) const {}

    /// The lock of an entry, or of a row, whose bet is too low. It bursts when the bet is raised.
    static void showLock(Skeleton& lock, bool isLocked, bool wasLocked);

protected:
    /// To the lowest bet at which the entry is not locked, or else to the highest.
    void raiseBet(BaseSlotControl& theme_ctl) const;
};
