#pragma once

#include "engine/scene/Node.h"
#include "tools/wander/MemoryWatch.h"

#include <map>
#include <set>
#include <string>
#include <vector>

class Scenario;

/// Monitors the game during play, and throws when it hangs or disagrees with the server.
class Watch {
public:
    /// After each step. `isTouch`: the player tried to do something on the screen.
    void look(Scenario& scenario, bool isTouch);
    /// Call when the player was away or the client restarted.
    void forgive();
    /// Call when the connection, the server or the player's balance on it was just disturbed.
    void disturb();
    /// The next reply to this command will be disturbed. A spoilt one may tell a wrong balance that the
    /// client cannot recognize, so holdings are not compared from then until its next start.
    void disturbNext(const std::string& command, bool isSpoilt);
    void misinform();
    /// A spoilt reply has come since the client started.
    bool isMisinformed() const { return isMisinformed_; }
    void onStart();
    /// Another day with other events has begun, so memory has no old level to keep to.
    void onNewDay() { memory_ = {}; }

    /// The keys of the popups that have opened.
    const std::set<std::string>& popups() const { return popups_; }
    /// The keys of all popups of the game.
    const std::vector<std::string>& popupKeys() const { return popupKeys_; }

    /// What the client has sent so far, and how often.
    const std::map<std::string, int>& commands() const { return commands_; }
    /// How often the player made it send something.
    size_t requests() const { return requests_; }
    /// How many of those belong to purchases.
    size_t purchaseRequests() const { return purchaseRequests_; }
    /// How often the player entered or left a theme.
    size_t moves() const { return moves_; }
    /// Several touches in a row have changed nothing.
    bool isGettingStuck() const { return touches_ >= 5; }

private:
    void readSent(Scenario& scenario);
    void checkAnswers();
    void checkSpin();
    void checkSpinButton();
    void checkBoard();
    void checkWins();
    void checkHoldings(Scenario& scenario);
    void checkHeader();
    void checkCorrections();

    MemoryWatch memory_;
    double settled_ = 0; // memory is watched from then on
    std::map<std::string, int> commands_;
    size_t requests_ = 0, purchaseRequests_ = 0, moves_ = 0;

    size_t screen_ = 0;  // the screen's signature
    double changed_ = 0; // when that changed last
    int touches_ = 0;    // since then
    double spun_ = 0;    // when no spin was under way last, or it went on
    size_t spinRequests_ = 0, boardRequests_ = 0;
    std::map<const Node*, double> wins_; // on the screen, and since when
    double ready_ = 0;                   // when the player could spin last, or had something else to do
    double free_ = 0;                    // when no game's board was busy last
    double equal_ = 0;                   // when client and server had the same holdings last
    double unheld_ = 0;                  // when no prize was held without a dialog last
    double shown_ = 0;                   // when the header showed the player's balances last
    std::string difference_, headerDifference_;

    std::set<std::string> popups_;
    std::vector<std::string> popupKeys_;
    std::map<std::string, bool> faults_; // commands whose next reply is disturbed, and whether it is spoilt
    bool isMisinformed_ = false;
    double disturbed_ = 0;        // the time of the latest disturbance
    bool mayBeCorrected_ = false; // since then, client and server have not agreed for long enough
    int corrections_ = 0;
    bool wasWinning_ = false; // a spin or a count-up was under way at the last look, or began since
    bool wasSpinning_ = false;
    int prizes_ = 0;    // how many there have been
    double moved_ = 0;  // when a theme was last entered or left
    double prized_ = 0; // when one was under way last
    size_t movesSeen_ = 0;
    Handle<Node> scene_;
};
