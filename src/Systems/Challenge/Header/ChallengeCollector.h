#pragma once

#include "engine/skeleton/Skeleton.h"
#include "src/Systems/Challenge/ChallengeHeader.h"
#include "src/Systems/Challenge/TokenRecord.h"

#include <deque>

class ChallengeBoard;
class ChallengePrizeBar;
class ChallengeProgress;

/// Turns the controller's token records into progress, one at a time: a crown flies into the header and is
/// collected, the bar fills, and completed levels are paid.
///
/// Every callback that it is handed runs exactly once: when nothing is left to play, or in the frame after
/// the header has gone.
class ChallengeCollector : public Node {
public:
    ChallengeCollector(ChallengeHeader& header, ChallengeProgress& progress, ChallengeBoard& board);

    /// A record was queued.
    void onGetToken();
    /// Flies a crown; `flight` is the data of START_COLLECT. That of a big win then waits for addProgress().
    void startCollectToken(const Value& flight);
    void addProgress(const Value& callback);
    /// Plays the stars of level-ups, which have no flight.
    void guideProgress(const Value& callback);
    /// The spin is over. Records whose crown does not come soon are played without one.
    void expectNoMoreTokens();

    /// Called each time the last queued record has been played.
    std::function<void()> onIdle;

private:
    Node& flightParent();
    void flyTrail(Node& parent, Vec2 start, Vec2 end);
    void collectHeldTokens();
    void collectRecordsWithoutToken();

    void tryCollectToken();
    void collectToken(Skeleton* token);
    void playToken(Skeleton& token, const TokenRecord& record);
    void playStar(const TokenRecord& record);
    void playProgress(const TokenRecord& record);
    void endGuide();
    void finish();

    void hold(const Value& callback);
    void release();

    ChallengeHeader& header_;
    ChallengeProgress& progress_;
    ChallengeBoard& board_;
    ChallengePrizeBar& prizeBar_;
    Handle<Node> spine_parent;
    std::vector<Handle<Skeleton>> held_; // in flight, or waiting for the end of the big win
    std::deque<Handle<Skeleton>> due_; // to be collected in turn; empty handles stand for records without one
    bool isPlaying_ = false;
    bool isSpinOver_ = false; // since the latest record came
    std::vector<Once<>> collectCallbacks_;
};
