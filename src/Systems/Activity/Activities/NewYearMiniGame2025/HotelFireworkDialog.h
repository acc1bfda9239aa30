#pragma once

#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelRoomDialog.h"

/// A door game: each rocket that goes up raises the pot, and a dud loses it. The player may take it at any
/// time.
class HotelFireworkDialog : public HotelRoomDialog {
public:
    HotelFireworkDialog(NewYearController& played, const Value& data);

private:
    void showState() override;
    bool isUnderWay() const override;
    void showAfterFunc() override;
    void light(int pos);
    void launch(Node& rocket, const Prize& prize);
    void burst(Vec2 place);
    void endShow(const Prize& prize);
};
