#pragma once

#include "engine/scene/Node.h"

/// The lobby advert of a booster, centred on its origin. It is empty while the package is missing.
class BoosterAd : public Node {
public:
    /// `title` names the layout's skeleton; `slotSize` is {width, height}.
    BoosterAd(const std::string& layout, std::string_view title, double endTs, const Value& slotSize);
};
