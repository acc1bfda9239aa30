#pragma once

#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelRoomDialog.h"

/// The hotel's lottery: the player's wish, the prizes by their stars, the pull, and the way to the candy
/// catalogue.
class HotelLotteryDialog : public HotelRoomDialog {
public:
    HotelLotteryDialog(NewYearController& played, const Value& data);

private:
    void showState() override;
    bool isUnderWay() const override;
    void showAfterFunc() override;
    void showPool(const Value& pool);
    void showCandy();
    void makeWish();
    void openCatalog();
    void pull();
    void showResult(const Prize& prize);
    void endPull(const Value& reply);
};
