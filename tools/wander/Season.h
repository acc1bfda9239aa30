#pragma once

#include "engine/core/Random.h"
#include "tools/wander/Growth.h"

#include <map>
#include <set>
#include <string>

class Scenario;

/// One player through many days of the calendar: gives each event its turn, moves on to the next day, and
/// checks that nothing the player has won gets lost on the way and that no store grows without end.
class Season {
public:
    /// `seconds` of play, spread over the days.
    Season(Random& random, Scenario& scenario, int days, double seconds);

    /// The event to play now; 0 when the player is free to do anything.
    int event(double played);
    void noteVisit(int event) { ++visits_[event]; }
    /// How long the present turn lasts, in play time.
    double turnEnds() const { return dayBegan_ + (turn_ + 1) * turnLength(); }

    bool isDayOver(double played) const { return played >= dayBegan_ + dayLength_; }
    /// The day's last part, in which the player mostly spins.
    bool isEvening(double played) const { return played >= dayBegan_ + kTurns * turnLength(); }
    /// Returns the time at which the next day's play begins, in seconds since 1970.
    double endDay(double played);
    /// While the client is off.
    void measureRest() { growth_.measureRest(); }
    /// The same: where the player has one game of several, he takes the one that was opened least.
    void chooseGames();
    /// When that time has come.
    void checkMorning();
    /// After the client's last end: every prize in the inbox can be collected, and no store has kept growing.
    void end();
    /// Prints what each feature has paid in these days, in usual bets.
    void printIncome();
    /// Events of these days that were never opened, each after a blank.
    std::string missed() const;

private:
    static constexpr int kTurns = 4; // events a day
    double turnLength() const;
    void collectInbox();
    int drawEvent();
    int visitsTo(int event) const;

    Random& random_;
    Scenario& scenario_;
    const double dayLength_;
    double dayBegan_ = 0;
    int turn_ = -1, event_ = 0;
    std::map<int, int> visits_; // by event
    std::set<int> expected_;    // games that end before the morning and leave something to the player
    Growth growth_;
};
