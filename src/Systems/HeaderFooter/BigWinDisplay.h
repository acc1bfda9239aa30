#pragma once

#include "engine/scene/Node.h"

#include <optional>

/// Celebrates a big win over the whole screen: a large number counts up in a shower of coins, and the title
/// grows with it from tier to tier. It is hidden until begin(), and ends by itself, or early at a tap. Its
/// parent's origin is the middle of the screen's lower edge.
class BigWinDisplay : public Node {
public:
    struct Win {
        double coins, bet;
        bool isGrandJackpot = false;               // has a title of its own
        std::function<void(double coins)> counted; // each number that is shown
        std::function<void()> countEnded;
        std::function<void()> closed; // after the display has left the screen
    };

    static bool isBigWin(double coins, double bet);

    explicit BigWinDisplay(Win win);
    void begin();

    /// Jumps to the full amount, and closes soon after.
    void skip();

private:
    void onExit() override;
    void count();
    void showTier(size_t tier);
    void showTitle(const std::string& name);
    void showCoins(double coins);
    void endCount();
    void closeAfter(double seconds);

    Win win_;
    size_t lastTier_ = 0;
    std::optional<size_t> shownTier_;
    bool isCounting_ = true, isClosing_ = false, isSkipped_ = false;
};
