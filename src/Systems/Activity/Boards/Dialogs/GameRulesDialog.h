#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

/// A game's rules, and a page each on its multiplier and its tokens. It opens at the page `startIndex` or
/// `init_page` of its data.
class GameRulesDialog : public GameDialog {
public:
    GameRulesDialog(MiniGameController& played, const Value& data, std::vector<BoardKit::Rule> rules);

private:
    struct Page {
        const char* title;
        std::vector<BoardKit::Rule> lines; // with whole paths
    };
    Page tokensPage() const;
    Page multiplierPage() const;
    void placeWithoutArrows();
    void turnTo(int64_t page);

    std::vector<Page> pages_;
    int64_t page_ = 1;
};
