/*
 * Opens a popup for an item just won, in which one button puts the item on. Three popup names
 * share one dialog, and each has its own function to read the kind and id from the data it is
 * opened with. The button hands the change to ProfileControl and closes the dialog without waiting
 * for the reply, so the profile itself changes later, when the server has accepted.
 */
#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "src/Systems/Profile/ProfileControl.h"
#include "src/Systems/Profile/ProfileItemView.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Shows an item that the player has just won, and offers to wear it.
class ProfileCollectDialog : public CreatorNode {
public:
    ProfileCollectDialog(const ProfileItems::Kind& kind, int64_t id) : CreatorNode("profile/ui/collect")
    {
        root().need<Label>("heading").setText("NEW " + toUpper(kind.name) + "!");
        Node& item = root().need("item_node");
        item.add(std::make_shared<ProfileItemView>(kind, id, Size{440, 270}));
        ActionTools::floatingBreathNode(item);
        UICommonButton::create(root().need("use_node"),
                               {"USE NOW", [this, &kind, id] {
                                    // A second tap while the dialog is closing would send the same
                                    // change again.
                                    if (isHiding()) return;
                                    ProfileControl::getInstance().sendUserInfo({{kind.request, id}});
                                    hide();
                                }});
    }
};

std::shared_ptr<CreatorNode> createCollectAvatar(const Value& data)
{
    return std::make_shared<ProfileCollectDialog>(ProfileItems::kAvatar, data["head_id"].integer());
}

std::shared_ptr<CreatorNode> createCollectFrame(const Value& data)
{
    return std::make_shared<ProfileCollectDialog>(ProfileItems::kFrame, data["frame_id"].integer());
}

std::shared_ptr<CreatorNode> createCollectItem(const Value& data)
{
    const ProfileItems::Kind* kind = ProfileControl::kindNamed(data["item_type"].text());
    // An item_type that no kind bears is shown as a background, so the dialog has a kind in every
    // case.
    return std::make_shared<ProfileCollectDialog>(kind ? *kind : ProfileItems::kBackground,
                                                  data["item_id"].integer());
}

const Popup<ProfileCollectDialog> collectAvatarPopup("collect_avatar", {"profile"}, createCollectAvatar);
const Popup<ProfileCollectDialog> collectFramePopup("collect_frame", {"profile"}, createCollectFrame);
const Popup<ProfileCollectDialog> collectItemPopup("profile_collect", {"profile", "titles"},
                                                   createCollectItem);

} // namespace
