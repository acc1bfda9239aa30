#pragma once

#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// What the two sorting games share. The player guesses the hidden order of three to seven items, which are
/// numbered from 1 to 7. The state has:
///
///     item_list     the level's items
///     found_list    for each place the item that was found there, or 0
///     try_list      the latest guesses: {guess_list, mark_list}
///
/// A mark is 2 for right, 1 for one place off, 0 for further.
class SortingGameController : public MiniGameController {
public:
    /// The family's values, with the dialogs that both games have.
    static MiniGameDescriptor describe(const GameFacts& facts, std::string name, std::string events);
    SortingGameController(MiniGameDescriptor descriptor, std::string command);

    void consume(const std::vector<int>& guess, Once<Prize> answered);
    /// The latest guess that was sent.
    const std::vector<int>& getGuessList() const { return guess_list; }

    /// For each place its item: where it was found, or where the player has left it.
    std::vector<int> getArrangement() const;
    /// Remembers the places of the items that are not found yet.
    void savePosListCache(const std::vector<int>& arrangement) const;
    /// The arrangement is one of the guesses that the board shows.
    bool wasTried(const std::vector<int>& arrangement) const;

    /// Where the sign has its ticks; empty outside 3 to 7 items.
    static std::vector<Vec2> checkPosConfig(size_t items);
    virtual std::string getItemPicture(int item) const = 0;
    /// "eggs"
    virtual std::string getItemsName() const = 0;

protected:
    /// For the constructor of a game.
    void installScreens();

private:
    std::string cacheKey() const { return "act_" + std::to_string(getActId()) + "_egg_cache_pos_list"; }

    Claim guess_;
    std::vector<int> guess_list;
};
