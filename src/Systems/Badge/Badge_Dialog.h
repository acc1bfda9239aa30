#pragma once

#include "src/Systems/Badge/BadgeController.h"

class CreatorNode;
class ListView;

/// All badge themes: what the player has earned in each, his picks, and the way into themes and the pick
/// game. It is the content of a dialog, and closes with that.
class Badge_Dialog : public Node {
public:
    explicit Badge_Dialog(CreatorNode& parentDialog);

private:
    void refreshPickNode();
    void buildThemes();
    std::shared_ptr<Node> makeRow(int row, std::shared_ptr<Node> reuse);
    void fillItem(Node& item, const BadgeStatus::Brief& theme);
    void onThemeTapped(int theme, Node& tip);

    BadgeController& badges_ = BadgeController::getInstance();
    CreatorNode& parentDialog_; // owns it
    Node& root_;
    ListView* table_ = nullptr;
    Handle<Node> shownTip_;
};
