#pragma once

#include "src/Systems/CommonRewards/Prize.h"

#include <vector>

class MiniGameController;

/// What a move has won, taken apart so that each dialog names what then arrives: a set, the whole catalogue,
/// a level and a round have dialogs of their own, and all else are finds, which fly from the board. The prize
/// that it is made from pays nothing any more.
struct MovePrize {
    MovePrize(const MiniGameController& game, const Prize& prize);

    struct Milestone {
        const char* dialogKey;
        Value data; // for the dialog
    };
    Prize finds;
    std::vector<Milestone> milestones;

    /// The coins of the prizes that the reply names in these fields.
    static double coinsNamed(const MiniGameController& game, const Value& reply,
                             std::initializer_list<const char*> fields);
    /// The same prize for a screen that the player may leave before he has read of it. He is then told where
    /// he is.
    static Prize toldAnyway(const MiniGameController& game, const Prize& prize);
    /// For a board that pays its many finds as they come: he is told of a completed set alone.
    static Prize setToldAnyway(const MiniGameController& game, const Prize& prize);
};
