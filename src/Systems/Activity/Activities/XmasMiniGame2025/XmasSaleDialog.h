#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

/// What the coin pusher sells: the coins of the bank, which then fall into the machine again, or a set of
/// items. It closes after the purchase.
class XmasSaleDialog : public GameDialog {
public:
    static std::shared_ptr<CreatorNode> bank(MiniGameController& played, const Value& data);
    static std::shared_ptr<CreatorNode> items(MiniGameController& played, const Value& data);

private:
    struct Goods {
        std::string title, text, thanks;                           // thanks for the purchase
        std::vector<std::pair<std::string, std::string>> pictures; // each with its amount
        std::shared_ptr<Node> firstRow = nullptr;                  // above the pictures
    };

    XmasSaleDialog(MiniGameController& played, const Value& data, Goods goods, const Value& offer);
    void addPictures(const Goods& goods) const;
    void buy(const Value& offer, const std::string& thanks);
};
