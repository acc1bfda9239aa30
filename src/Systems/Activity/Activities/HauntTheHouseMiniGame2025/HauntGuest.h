#pragma once

#include "engine/scene/Node.h"
#include "rules/HauntTheHouseMiniGame2025/HauntedHouse.h"

class HauntTheHouseController;
class Sprite;

/// A guest of the haunted house. He strolls about his room and through doors and stairs into others, as far
/// as these are open; once he is scared, he runs. A child of the house, in its units.
class HauntGuest : public Node {
public:
    /// `openFloors` is read whenever he leaves a room, and must outlive him.
    HauntGuest(const HauntTheHouseController& game, int number, int room, float x, const int& openFloors);

    int room() const { return room_; }
    /// False while he runs, and on stairs.
    bool canBeScared() const { return state_ == State::Idle; }
    /// He runs from this point, inside his room or out of it.
    void scare(float from);

private:
    enum class State {
        Idle,
        Afraid1, // runs about his room
        Afraid2, // runs out of his room
        OnStairs
    };

    const HauntedHouse::Room& place() const { return HauntedHouse::roomConfig[room_ - 1]; }
    void look(State state);
    void stroll();
    const HauntedHouse::Way* wayOut(bool isRight) const;
    void leave(const HauntedHouse::Way& way);
    void climb(const HauntedHouse::Way& way);
    void enterRoom(int room);
    void walkTo(Vec2 target, std::function<void()> arrived);

    const HauntTheHouseController& game_;
    const int& openFloors_;
    const int number_;
    int room_;
    State state_ = State::Idle;
    Sprite& figure_;
};
