#include "engine/widgets/Button.h"
#include "src/UI/Popup/Popup.h"

namespace {

/// Two pages of rules, of the badges or of the pick game.
class Badge_Info_Dialog : public CreatorNode {
public:
    explicit Badge_Info_Dialog(const char* layout) : CreatorNode(layout)
    {
        onClick("root.btn_close", [this] { hide(); });
    }
};

template <const char* layout>
std::shared_ptr<CreatorNode> rules(const Value&)
{
    return std::make_shared<Badge_Info_Dialog>(layout);
}
constexpr char kBadgeRules[] = "badge/ui/badge_info", kPickRules[] = "badge/ui/pick_info";

const Popup<Badge_Info_Dialog> badgeInfoPopup("badge_info", {"badge"}, rules<kBadgeRules>);
const Popup<Badge_Info_Dialog> badgePickInfoPopup("badge_pick_info", {"badge"}, rules<kPickRules>);

} // namespace
