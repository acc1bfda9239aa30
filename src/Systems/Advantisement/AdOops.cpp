#include "src/UI/Popup/Popup.h"

namespace {

/// Says that no advert can be shown now.
class AdOops : public CreatorNode {
public:
    AdOops() : CreatorNode("advantisement/ad_common/ui/oops")
    {
        onClick("root.btn", [this] { hide(); }).mark("sound", "common_press_button_open");
    }
};

const Popup<AdOops> adOopsPopup("ad_oops_popup", {"ad_common"});

} // namespace
