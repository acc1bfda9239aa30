#pragma once

#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/CoinMachine.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/SpacePainter.h"

/// The coins' picture: each over those that it lies on, with its shadow on them, and with light that wanders
/// over it as it moves.
class CoinPile {
public:
    enum Level {
        Sunk,    // in the gaps at both sides, below the board
        Falling, // over the front edge
        Lying
    };

    CoinPile();

    /// Takes the coins as they lie now.
    void arrange(const CoinMachine& machine);
    void draw(SpacePainter& painter, Vec3 eye, Level level) const;

private:
    struct Coin {
        int type;
        Pose pose;
        Level level;
        float floor;               // on which its shadow falls
        float cover = 0;           // how much of its light is taken by those above it
        std::vector<size_t> below; // the coins that it lies on
        bool isPlaced = false;
    };

    void add(int type, const Pose& pose, float floor);
    void addTower(const CoinMachine::Coin& tower);
    void compare(size_t one, size_t other);
    void place(size_t coin);
    void drawCoin(SpacePainter& painter, Vec3 eye, const Coin& coin) const;

    std::vector<SpacePainter::Decal> faces_;
    SpacePainter::Decal edge_, edge6_, gloss_, glow_, shade_;
    std::vector<Coin> coins_;
    std::vector<size_t> order_;
};
