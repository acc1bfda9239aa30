#pragma once

#include "src/Systems/Activity/Activities/MergeGame/MergeBoard.h"

#include <set>

/// The orders of a level, from the state's `mission_info`: a list of {mission, prize, collected}, where
/// `mission` has the values of the things that the order takes.
class MergeOrders {
public:
    using Place = MergeMap::Place;
    struct Slot {
        int value;
        std::optional<Place> selected_food;
    };
    struct Order {
        int number; // in the list, from 1
        std::vector<Slot> food_list;
        Value prize;

        bool isReady() const;
        /// [row, column] of each thing that it takes.
        Value places() const;
    };

    explicit MergeOrders(MergeBoard& board) : board_(board) {}

    void setMissions(const Value& mission_info);
    /// Finds the things on the board for the orders anew, and marks them. Those with few slots come first.
    void refreshAllOrderNode();
    /// The open ones.
    const std::vector<Order>& all() const { return orders_; }
    /// One of these things is bound to an order. Without binding: an order asks for one of them.
    bool checkIsTargetMenu(const std::vector<Place>& leaving) const;
    /// The board has enough others like these for all orders.
    bool areSpare(const std::vector<Place>& leaving) const;
    static int getCompleteMissionCount(const Value& mission_info);

    // --- Merges that help, each as {thing to move, thing to merge it into} ---

    /// What open orders still lack: by type, then by level.
    std::vector<int> getUnfinishedOrderTargets() const;
    bool isOrderAllCompleted() const { return getUnfinishedOrderTargets().empty(); }
    std::optional<MergeBoard::Pair> getAutoMergeList() const;
    /// Coins and pots; else what no order lacks.
    std::optional<MergeBoard::Pair> getAutoMergeFallbackList() const;

private:
    enum class Dimmed { Never, Allowed, Preferred };
    std::optional<MergeBoard::Pair> findPair(int value, Dimmed dimmed) const;
    int countWanted(int value) const;

    MergeBoard& board_;
    std::vector<Order> orders_;
};
