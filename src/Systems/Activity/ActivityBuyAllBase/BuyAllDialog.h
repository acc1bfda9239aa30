#pragma once

#include "src/Systems/Activity/ActivityDialogsCreator.h"

/// Sells the `product_info` of an offer's state: up to three products, each once, and as the fourth the set
/// of all. Without that set, the player picks one of them. It is the dialog of every offer without one of its
/// own, in the offer's colours.
class BuyAllDialog : public ActivityBaseDialogCreator {
public:
    /// `layout` is for an offer with art of its own; it needs the nodes of the shared one.
    BuyAllDialog(const std::string& activityName, const Value& data, std::string_view layout = kSharedLayout);

private:
    static constexpr std::string_view kSharedLayout = "activity_common/ui/buy_all";

    static constexpr int kMostProducts = 3; // and the set of all

    void addRows(const Value& products);
    void addChoices(const Value& products);
    /// `perLine` of what it holds besides coins stand side by side.
    Node& addProduct(std::string_view layout, const Value& products, int number, size_t perLine);
    void initRewardNode(Node& panel, const Value& product, size_t perLine);
    void initBuyAll(const Value& product);
    std::function<void()> purchaseOf(const Value& product, Node* panel = nullptr);
    void purchaseBtnCallback(Node* bought);
    static void markSold(Node& panel);
    /// Nothing is for sale any more. Of products to pick from, the others fade.
    void showAsOver(const Node* picked);

    bool sellsEach_ = false;
    std::vector<Button*> buyButtons_;
};
