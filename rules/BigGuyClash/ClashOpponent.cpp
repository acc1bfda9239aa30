/*
 * Builds the opponent's curve, from the lists in a clash block or else from its seed, and answers
 * what he has at a given second. A generated curve gets its banana steps first and its times
 * second; drawCoins() comes last, as it needs the finished points and the starting balance. It
 * restarts the dice from the seed, so a received curve gets the same coins as a generated one with
 * equal bananas, balance and bet. The lookups rely on points in ascending order of time.
 */
#include "rules/BigGuyClash/ClashOpponent.h"

#include "engine/core/Random.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <span>

namespace {

constexpr int kBigWinBananas = 10, kHugeWinBananas = 25;

// Each entry of a table is equally likely.
constexpr int kFirstSpins[] = {1, 2, 2, 3, 3, 3, 4, 4, 4, 5};
constexpr int kLaterSpins[] = {1, 2, 2, 2, 3, 3, 3, 3, 4, 4, 4, 5, 5, 5, 6, 6, 7};
constexpr int kHugeWins[] = {30, 30, 35, 35, 35, 40, 40, 40, 40, 45, 50, 60}; // in bets
constexpr int kHugeExtras[] = {0, 0, 0, 0, 1, 2, 3, 4};
constexpr int kBigWins[] = {11, 12, 13, 14, 15, 16, 17, 18, 19, 11, 12, 13, 14, 15};
constexpr int kSmallWins[] = {1, 2, 2, 3, 3, 4, 4, 1, 1, 1, 1, 5, 5, 6, 7, 8};
constexpr int kLowGaps[] = {2, 2, 3, 3, 3, 3, 3, 4, 4, 4, 4, 4, 5, 5, 5}; // in seconds
constexpr int kMidGaps[] = {6, 6, 7, 7, 8, 8, 9, 9, 10, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20};
constexpr int kHighGaps[] = {25, 30, 50, 50, 60, 70, 80, 90, 100, 120, 150};

/// The draws of an opponent. Their order is part of what a seed means.
class OpponentDice {
public:
    explicit OpponentDice(int64_t seed) : random_(static_cast<uint64_t>(seed) % (1 << 20)) {}

    bool chance(double probability) { return random_.chance(probability); }

    double target()
    {
        if (chance(0.3)) return whole(60, 80);
        if (chance(0.6)) return whole(80, 100);
        return chance(0.95) ? whole(80, 110) : whole(110, 130);
    }

    int step()
    {
        // The weights add up to 153: 120 for no bananas, 30 for one, 2 for a big win and the
        // remaining 1 for a huge win. A rest of 151 falls to 31, then 1, then -1, which gives 10.
        double rest = random_.real() * 153;
        for (auto [bananas, weight] : {std::pair(0, 120), {1, 30}, {kBigWinBananas, 2}})
            if ((rest -= weight) <= 0) return bananas;
        return kHugeWinBananas;
    }

    double gap(double step)
    {
        // chance() stands before the test of the step so that it draws even for a step of 0.
        // Swapping the two would shift all later draws of the seed.
        std::span<const int> gaps = chance(0.5) || step == 0 ? kLowGaps : longerGaps();
        if (step == kBigWinBananas) gaps = kHighGaps;
        if (step == kHugeWinBananas) gaps = longerGaps();
        return pick(gaps);
    }

    /// What the spins up to a point have cost and won.
    double coinChange(bool isFirst, double step, double balance, double bet)
    {
        double change = -bet * (isFirst ? pick(kFirstSpins) : pick(kLaterSpins));
        // A balance that the cost would push below zero also gets a huge win, whatever the bananas
        // say. It outweighs the cost: about 25 bets at the least, against 7 at the most.
        if (step == kHugeWinBananas || balance + change < 0) {
            change += bet * pick(kHugeWins);
            double extra = pick(kHugeExtras);
            extra += fraction();
            change += bet * hundredths(extra * sign());
        } else if (step != 0) {
            double bets = step == kBigWinBananas ? pick(kBigWins) : pick(kSmallWins);
            // Drawn in a statement of its own, because C++ does not fix which operand of a product
            // is evaluated first, and sign() draws too. 3 bets with a part of 0.25 and a minus
            // make 2.75.
            double part = fraction();
            change += bet * hundredths(bets + part * sign());
        }
        return chance(0.1) ? std::floor(change * random_.real() * 0.1) : change;
    }

private:
    static double hundredths(double number) { return std::floor(number * 100) / 100; }
    double whole(int first, int last) { return static_cast<double>(random_.whole(first, last)); }
    double pick(std::span<const int> table) { return table[random_.whole(1, std::ssize(table)) - 1]; }
    double fraction() { return chance(0.2) ? 0 : hundredths(random_.real()); }
    double sign() { return random_.whole(1, 2) == 1 ? -1 : 1; }
    std::span<const int> longerGaps() { return chance(0.3) ? std::span<const int>(kMidGaps) : kHighGaps; }

    Random random_;
};

/// Not finite for what is neither a number nor the text of one.
double curveNumber(const Value& entry)
{
    if (entry.isNumber()) return entry.number();
    std::string text = entry.text();
    char* end = nullptr;
    double number = std::strtod(text.c_str(), &end);
    // For an empty text strtod() gives 0 and leaves no rest, so that case needs its own test. A
    // rest, as in "12s", also gives NAN.
    return text.empty() || *end ? NAN : number;
}

} // namespace

ClashOpponent ClashOpponent::buildRobotDataFromClash(const Value& block)
{
    Value scores = block["robot_score_list"], times = block["robot_time_list"], seed = block["robot_seed"];
    double balance = block["robot_balance"].number(), bet = block["robot_bet"].number();
    auto count = static_cast<int>(std::min(scores.length(), times.length()));
    if (count == 0) return seed.exists() ? generateRobotData(seed.integer(), balance, bet) : ClashOpponent();

    ClashOpponent opponent;
    // The sum is finite only if both figures are, so a bad entry drops its pair and leaves the
    // others.
    for (int i = 1; i <= count; ++i)
        if (Point point{curveNumber(times[i]), curveNumber(scores[i])};
            std::isfinite(point.time + point.bananas))
            opponent.curve_.push_back(point);
    opponent.balance_ = balance;
    opponent.drawCoins(seed.exists() ? std::optional(seed.integer()) : std::nullopt, bet);
    return opponent;
}

ClashOpponent ClashOpponent::generateRobotData(int64_t seed, double balance, double bet)
{
    OpponentDice dice(seed);
    ClashOpponent opponent;
    for (double total = 0, target = dice.target(); total < target;) {
        int step = dice.step();
        total += step;
        // Some empty steps leave no point, but winning steps always do. Neighbouring points thus
        // differ by exactly one step, by which gap() and coinChange() recognise the wins.
        if (step != 0 || dice.chance(0.4)) opponent.curve_.push_back({0, total});
    }
    Point before{0, 0};
    for (Point& point : opponent.curve_) {
        point.time = before.time + dice.gap(point.bananas - before.bananas);
        before = point;
    }
    opponent.balance_ = balance;
    opponent.drawCoins(seed, bet);
    return opponent;
}

void ClashOpponent::drawCoins(std::optional<int64_t> seed, double bet)
{
    OpponentDice dice(seed ? *seed : Random::shared().whole(0, 1 << 20));
    double balance = balance_, bananas = 0;
    for (Point& point : curve_) {
        balance += dice.coinChange(&point == &curve_.front(), point.bananas - bananas, balance, bet);
        point.coins = std::floor(balance + 0.5);
        bananas = point.bananas;
    }
}

ClashOpponent::Point ClashOpponent::at(double offset) const
{
    auto latest =
        std::find_if(curve_.rbegin(), curve_.rend(), [&](const Point& p) { return p.time <= offset; });
    return latest != curve_.rend() ? *latest : Point{0, 0, curve_.empty() ? 0 : balance_};
}

double ClashOpponent::getRobotRefreshTs(double count) const
{
    auto last =
        std::find_if(curve_.rbegin(), curve_.rend(), [&](const Point& p) { return p.bananas <= count; });
    return last != curve_.rend() ? last->time : 0;
}

ClashOpponent::Point ClashOpponent::standing(double offset, double roundTime) const
{
    // Points may lie past the round's end, and the last of them still sets the final total: with
    // the last two at 1700 and 1900 in a round of 1800, he shows the total of 1900 from 1700 on.
    return curve_.empty() || getNextRobotUpdate(offset, roundTime) ? at(offset) : curve_.back();
}

std::optional<double> ClashOpponent::getNextRobotUpdate(double offset, double roundTime) const
{
    if (offset < 0 && !curve_.empty()) return 0;
    auto next = std::ranges::find_if(curve_, [&](const Point& point) { return point.time > offset; });
    if (next == curve_.end() || next->time >= roundTime) return {};
    return next->time;
}
