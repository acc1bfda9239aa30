#pragma once

#include "src/SlotGameTheme/OlderBase/ThemeBaseJackpotControl.h"

namespace grimvale {

/// The meter of the grand jackpot on the older base.
class Grimvale_JpControl : public ThemeBaseJackpotControl {
public:
    static constexpr const char* kKey = "jackpotManager";
    using ThemeBaseJackpotControl::ThemeBaseJackpotControl;

protected:
    std::string getJackpotNodePath() const override { return "down_node.down_node.bonus_node.node0"; }
};

} // namespace grimvale
