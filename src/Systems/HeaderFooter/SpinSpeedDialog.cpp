#include "engine/io/Store.h"
#include "src/Common/ServerClock.h"
#include "src/UI/CreatorUI/CreatorToggleBtn.h"
#include "src/UI/Popup/CreatorNode.h"
#include "src/UI/Popup/Popup.h"

#include <cmath>

namespace {

/// The setting of how fast the reels of all themes turn. A choice's number is its factor.
class SpinSpeedDialog : public CreatorNode {
public:
    SpinSpeedDialog() : CreatorNode("header_footer_v2/style1/ui/setting_speed")
    {
        auto choose = [](int factor) {
            Store::shared().set("theme_reel_speed", factor);
            Store::shared().set("set_speed_of_spin_time", std::floor(ServerClock::getServerTime() / 1000));
        };
        root()
            .need("choices")
            .attach(std::make_shared<CreatorToggleBtn>())
            .reload({.first = Store::shared().integer("theme_reel_speed", 1) > 1 ? 2 : 1, .chosen = choose});
    }
};

const Popup<SpinSpeedDialog> spinSpeedPopup("setting", {"header_footer_v2"});

} // namespace
