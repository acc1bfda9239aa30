#pragma once

#include "src/Systems/Activity/Boards/GameBoard.h"

class HotelWishCounter;
class NewYearController;

/// The wish hotel's board: the doors of a floor, the wishes, and the way to the lottery.
class HotelBoard : public GameBoard {
public:
    HotelBoard(NewYearController& hotel, const Value& data);

private:
    void showState() override;
    void onIdle() override;
    void onScreenResize() override;
    void addDoor(int pos, Vec2 place, const Value& door);
    void showRoom(Node& door, const Value& kind) const;
    void showLotteryBadge();
    Node& doorAt(int pos) const { return stage().need("house.doors.door_" + std::to_string(pos)); }

    void enterRoom(const char* dialogKey);
    void chooseDoor(int pos);
    void openDoor(int pos, const Prize& prize);

    NewYearController& hotel_;
    HotelWishCounter& wishes_;
    bool entersDoorGame_ = false; // as soon as the move has ended
};
