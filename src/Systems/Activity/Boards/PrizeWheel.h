#pragma once

#include "engine/scene/Node.h"

#include <optional>

class BaseWheelExtend;

/// A wheel of fortune with any number of sectors, 640 points wide and centred on its origin. Sectors count
/// clockwise from 1, which lies below the pointer at first.
class PrizeWheel : public Node {
public:
    struct Sector {
        std::string picture, text;
        /// The wheel's angle at which it rests on this sector; an even share of the circle unless given.
        std::optional<double> angle = {};
        std::optional<Color> colour = {};
    };
    /// The first reward of a descriptor, with its amount.
    static Sector sectorOf(const Value& descriptor);

    /// `motion` is data of BaseWheelExtend, laid over that of a spin of four seconds.
    explicit PrizeWheel(const std::vector<Sector>& sectors, const Value& motion = {});

    /// `stopped` follows when the sector has lit up; at once for a number beyond the wheel.
    void spinTo(int64_t sector, std::function<void()> stopped);

    bool isBrief = false; // the sector lights up only for a moment, for a game that spins often

private:
    void addSector(const Sector& sector, size_t index, size_t count);
    void tickAtSpokes();
    void celebrate();

    Node& disc_;
    BaseWheelExtend* spinner_;
    std::vector<double> angles_;
    std::function<void()> stopped_;
};
