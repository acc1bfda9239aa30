#pragma once

#include "src/Systems/Activity/MiniGame/MiniGameIcon.h"

#include <deque>
#include <functional>

class Gauge;
class Label;
class Node;

/// The token count and the bar of a mini-game's icon. It plays what spins have earned, one after the other:
/// the bar fills, and each full bar rolls the count up.
class TokenBarPlay {
public:
    /// The reply to the next spin may be stored before an entry is played, so each has its own final value.
    struct Entry : MiniGameIcon::SpinGain {
        int finalPercent = 0;
    };

    /// `parts` is the root of the icon's layout.
    explicit TokenBarPlay(Node& parts);

    void addTokenProgressOrder(const Entry& entry) { queue.push_back(entry); }
    /// Plays the waiting entries, unless it is playing already.
    void addTokenProgress();
    /// Shows the end of the waiting entries at once.
    void skip();
    /// Stops, forgets the entries, and shows these values.
    void reset(double token, int percent);
    bool hasWaiting() const { return !queue.empty(); }
    bool isIdle() const { return queue.empty() && !progressing; }

    /// The count, or what it rolls to.
    double shownToken() const;
    void setToken(double token);
    void rollToken(double token, std::function<void()> arrived = {});

    /// The bar has earned tokens, which are not in the count yet.
    std::function<void(double tokens)> onEarned;
    /// The last entry has been played.
    std::function<void()> onDrained;

private:
    void play();
    void finishEntry();
    void showPercent(double percent);

    Node& parts_;
    Label &count_, &percent_;
    Gauge& bar_;
    std::deque<Entry> queue;
    Entry playing_;
    bool progressing = false;
    int finalProgress = 0;
};
