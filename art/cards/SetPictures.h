#pragma once

#include "art/cards/Landscape.h"

#include <array>

/// The pictures of one card set: its cards, its thumbnail and the layers of its decoration scene.
struct SetPictures {
    static constexpr int kCards = 8;

    int number = 0;
    Landscape landscape;
    std::string landmark; // a motif
    std::array<std::string, kCards> motifs;

    /// 224 x 240, without frame or title. Cards count from 1.
    Paper card(int card) const;
    /// 260 x 260, with round corners.
    Paper thumbnail() const;

    /// Where a card's decoration stands, from the middle of the scene of 630 x 630; y points up.
    static Vec2 placeOf(int card);
    /// A layer is shown with its middle at `shownAt`, and has the margin that puts its content in its place.
    /// The scene has a pale shape wherever a decoration belongs.
    Paper scene(Vec2 shownAt) const;
    Paper decoration(int card, Vec2 shownAt) const;
    /// For the further layers of an entry.
    Paper sparkles() const;
};
