#pragma once

#include "src/Systems/Activity/Activities/ShoppingMiniGame/ShoppingMapView.h"
#include "src/Systems/Activity/Boards/GameBoard.h"

#include <deque>

/// The board of the box cutting game. A move of the GameBoard lasts from the first tap until all cuts made
/// meanwhile have been played, in the order of their taps.
class ShoppingMainDialog : public GameBoard {
public:
    using Place = BoardGrid::Place;
    struct Goods {
        int goods_index;
        std::vector<Place> cover_box_list; // without the boxes whose last cut is under way
    };

    ShoppingMainDialog(ShoppingController& game, const Value& data);

    std::vector<Goods> goods_list;
    int level = 0;

private:
    void showState() override;
    void onIdle() override;
    void onScreenResize() override;
    void listCoverBoxes();
    void showWishList() const;
    CatalogButton& book() const;
    void showGiftBox() const;
    void showGiftCount(double count);

    void cut(Place place);
    void playNextCut();
    void openBox(Place place);
    void playScissors(Place from, int way);
    void showFindsAt(Place place);
    void flyCandy(Node& find) const;
    void flyGiftCard(Node& find);
    Vec2 spotOf(Place place) const;
    void continueCut();
    void endCut();

    ShoppingController& game_;
    ShoppingMapView* view_ = nullptr;
    bool isListUpright_ = false;
    Value layers_;         // by row and column, what is left of each box once the cuts under way are made
    double giftCount_ = 0; // as it is shown
    int unanswered_ = 0;
    std::deque<Prize> answers_;
    std::optional<Prize> playing_;
    Prize levelPrize_;
    bool isCutting_ = false, areBoxesOff_ = false, isLevelOver_ = false, hasCut_ = false;
};
