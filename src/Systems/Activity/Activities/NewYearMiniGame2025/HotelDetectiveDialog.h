#pragma once

#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelRoomDialog.h"

/// A door game: clues tell which numbered suitcase holds the jewel. Each miss adds a clue and lowers the
/// prize.
class HotelDetectiveDialog : public HotelRoomDialog {
public:
    HotelDetectiveDialog(NewYearController& played, const Value& data);

private:
    void showState() override;
    bool isUnderWay() const override;
    void showAfterFunc() override;
    void pick(int pos);
    void openCase(Node& suitcase, const Prize& prize);
};
