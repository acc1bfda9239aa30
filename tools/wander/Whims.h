#pragma once

#include "engine/core/Random.h"

#include <functional>
#include <string>
#include <vector>

/// Something that may be done, and how often. It yields a scenario's line, empty when it does not apply now.
struct Whim {
    double often;
    std::function<std::string()> line;
};

inline std::string drawWhim(Random& random, const std::vector<Whim>& whims)
{
    double sum = 0;
    for (const Whim& whim : whims) sum += whim.often;
    double place = random.real() * sum;
    for (const Whim& whim : whims)
        if ((place -= whim.often) < 0) return whim.line();
    return "";
}
