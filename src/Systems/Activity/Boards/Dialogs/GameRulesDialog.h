#pragma once

#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/Systems/CommonUI/RulesDialog.h"

/// A game's rules, and a page each on its multiplier and its tokens. It opens at the page `startIndex` or
/// `init_page` of its data.
class GameRulesDialog : public ActivityBaseDialogCreator {
public:
    GameRulesDialog(const MiniGameController& game, const Value& data,
                    const std::vector<BoardKit::Rule>& rules);

private:
    RulesPages pages_;
};
