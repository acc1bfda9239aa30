#pragma once

#include "src/Systems/Challenge/ChallengePayout.h"
#include "src/Systems/Challenge/TokenRecord.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"

/// The strip that slides out of the ladder's header with the prizes of completed levels, and pays them. It
/// lies behind the header's own pictures, at its origin.
///
///     prizeBar.createPrize(payout_list);
///     prizeBar.showPrize(record, done);
class ChallengePrizeBar : public Node {
public:
    explicit ChallengePrizeBar(Node& fly_node);

    /// Takes a list of reward descriptors, each with one kind. Call it only while no payout runs.
    void createPrize(const Value& payout_list);
    /// Shows the prizes as soon as no dialog or big win covers the theme, credits the record's, and opens its
    /// cards. When the bar is destroyed first, the prize is credited all the same, and the callback is
    /// dropped.
    void showPrize(TokenRecord record, Once<> callback);

private:
    static Size sizeFor(const CommonRewardLayout& row, size_t lines);
    void resize(Size size);
    CommonRewardLayout& createRow(const Rewards& rewards, size_t perLine);
    void slideOut();
    void merge();
    void collectPrize();
    void flyTokens();
    void flyBooster();
    void sidebarCheckFunc(int checks);
    void startHandleProcess();
    Vec2 hiddenPosition() const;

    Handle<Node> fly_node_;
    Handle<CommonRewardLayout> row_;
    bool awaitsTokens_ = false; // which fly from their cell
    ChallengePayout payout_;
    TokenRecord record_;
    Once<> callback_;
};
