#pragma once

#include "engine/scene/Node.h"

#include <array>

class Skeleton;

/// The three boxes of the pick game. The one that the player opens shows the first prize of the server's
/// reply, and the others show the rest, greyed.
class BadgePickBoxes {
public:
    /// `root` is the game's layout.
    BadgePickBoxes(Node& root, const std::function<void()>& picked);

    void setTouchable(bool touchable);
    /// The middle of the box that was picked last, in the coordinates of its layout.
    Vec2 pickedPlace() const;

    // --- A pick, step by step ---

    void open();
    void showPrize(bool multiplied);
    /// The multiplier moves into the prize, which then shows what it has become.
    void playMultiAddSpine();
    /// The prize leaves its box.
    void takePrize();
    void openOthers() { playOthers("animation6"); }
    void showOtherPrizes(bool multiplied);
    void restOthers() { playOthers("animation3"); }
    void close();
    void empty();
    void wait();

    // --- The multiplier of the next pick, a badge at each box ---

    /// Flies from a place of the layout to all boxes.
    void flyMultiplier(Vec2 from, int factor);
    void hideMultiplier();

private:
    struct Box {
        Node* node = nullptr;
        Skeleton* spine = nullptr;
        int entry = 0; // of the prizes

        Node& factor() const { return node->need("mulit_node"); }
    };
    void playOthers(const char* animation);
    static void refreshOtherPrizeNode(Box& box, bool multiplied);

    Node& root_;
    std::array<Box, 3> boxes_;
    size_t pickIndex = 0;
};
