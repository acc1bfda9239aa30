#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/CoinMachine.h"

#include <set>

class MachineView;
class Skeleton;
class XmasActController;

/// The coin pusher on the screen, in step with the server's list of coins: what the list has and the machine
/// lacks falls from above, and what leaves the machine is told to the server. Its coins stay where they are
/// from visit to visit.
class PusherTable : public Node {
public:
    struct Events {
        std::function<void(float x)> tapped; // a place across the machine
        /// Coins have left the machine, which the server does not know yet.
        std::function<void(const std::vector<CoinMachine::Fall>& falls)> fell;
        /// The machine stands still while the player can't see it.
        std::function<bool()> isCovered;
    };

    PusherTable(XmasActController& game, Events events);
    ~PusherTable() override;

    MachineView& view() const { return view_; }
    /// Follows the stored state.
    void show();
    /// The machine runs for a while after each move of the player, and then stands still: its coins pay
    /// nobody who only looks on.
    void start();
    /// A coin that the player drops, before the server has answered.
    void drop(int64_t id, int type, float x);
    /// The server has refused the drop.
    void takeBack(int64_t id);
    /// Coins that have fallen are still in the server's machine. They fall into this one again.
    void bringBack(const Value& ids);
    void shake(int level);
    bool hasTower() const { return machine_.hasTower(); }
    Vec2 placeOf(const CoinMachine::Fall& fall) const;
    void save();

private:
    void update(double seconds) override;
    std::string currentRound() const;
    void fill();
    void startAnew();
    void layOut();
    void dropNext();
    void dropExtra(int64_t id, int type);
    void followMegaCoins(double seconds);
    /// Writes the pile to the device, for a program that is killed.
    Value keep();
    Skeleton* show(std::string_view effect, Vec3 place);
    MachineTables::Pusher beginStroke();

    XmasActController& game_;
    Events events_;
    CoinMachine machine_;
    MachineView& view_;
    std::string round_;                            // whose coins lie in the machine
    std::set<int64_t> ahead_, gone_;               // dropped, and fallen, before the server has told so
    std::vector<std::pair<int64_t, int>> waiting_; // coins that are to fall, one by one
    struct Burning {
        int64_t id;
        Skeleton* fire; // loops until it is taken away
        double age = 0;
    };
    std::vector<Burning> megaCoins_; // on their way down
    double untilNext_ = 0, sinceKept_ = 0, sinceSaved_ = 0;
    int strokes_ = 0; // until the machine stands still
};
