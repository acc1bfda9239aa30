#pragma once

#include "src/Systems/Activity/Activities/MergeGame/MergeController.h"

/// The bar below a merge board that tells of the selected thing, and what can be done with it.
class MergeInfoBar {
public:
    using Place = MergeMap::Place;
    struct Actions {
        std::function<void(MergeController::Way, Place)> sell;
        /// "bubble" or "split", for chips.
        std::function<void(const char* way, Place)> spendChips;
        std::function<void()> undoSale, autoMerge;
    };

    MergeInfoBar(Node& bar, MergeController& game, Actions actions);

    void show(std::optional<Place> selected);
    /// A tall bar has its buttons one below the other, and larger; from the next `show` on.
    void setTall(bool isTall);

private:
    /// What the bar is about.
    enum class Kind {
        Unselect,
        NothingToMerge,
        Stuck,
        UndoSell,
        SelectWild,
        Lock,
        Normal,
        Bubble,
        Coins,
        Pot
    };
    struct Choice {
        std::string caption;
        std::function<void()> chosen;
    };

    Kind kindOf(std::optional<Place> selected) const;
    std::string lineOf(Kind kind, int value) const;
    void showChoices(Kind kind, Place place, int value);
    void placeLine();
    void addButton(const char* holder, const char* colour, float x, const Choice& choice) const;

    Node& bar_;
    MergeController& game_;
    Actions actions_;
    int value_ = 0;
    bool isTall_ = false;
};
