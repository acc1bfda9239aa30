#pragma once

#include "engine/widgets/ScrollView.h"

#include <map>

class HauntGuest;
class HauntTheHouseController;

/// The house in section, with its furniture, pumpkins and guests, and the player's ghost. A finger moves it
/// sideways. It only shows: the board tells it what happens.
class HauntHouseView : public ScrollView {
public:
    /// Both count from 1.
    struct Piece {
        int room, number;
    };
    struct Taps {
        std::function<void(Piece)> furniture;
        std::function<void(int)> pumpkin;
    };
    static constexpr float kHeight = 1100;

    HauntHouseView(const HauntTheHouseController& game, Taps taps);

    /// Takes this width of the stage.
    void fit(float width);
    /// The stored state: open floors, and pumpkins.
    void showState();

    Node& pumpkin(int number) const { return *pumpkins_.at(number); }
    Node& furniture(Piece piece) const;
    /// The numbers of the guests whom a ghost in this piece would scare.
    std::vector<int> guestsNear(Piece piece) const;
    std::vector<int> allGuests() const;
    /// Null for a number that nobody has.
    HauntGuest* guest(int number) const;

    /// The ghost flies into the piece, haunts it and comes out again.
    void haunt(Piece piece);

private:
    void addFurniture(Piece piece);
    void addPumpkin(int number);
    void addFloorCover(int floor);
    void openFloors(int count);
    void inviteGuests(int floor);
    void showLights();
    Rect reachOf(Piece piece) const;

    const HauntTheHouseController& game_;
    const Taps taps_;
    Node& house_;
    Node& ghost_;
    std::map<int, HauntGuest*> guests_;
    std::map<int, Node*> pumpkins_;
    int openFloors_ = 0;
};
