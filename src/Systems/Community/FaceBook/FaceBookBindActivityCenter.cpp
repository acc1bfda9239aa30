#include "src/Common/ClassRegistry.h"
#include "src/Systems/Community/FaceBook/FaceBookControl.h"
#include "src/UI/Popup/CreatorNode.h"

namespace {

class FaceBookInvitationPage : public CreatorNode {
public:
    FaceBookInvitationPage() : CreatorNode("activities/facebook_new/ui/second_page")
    {
        root()
            .need("content_1")
            .setVisible(false); // it names the coins, which the server tells with the reward
        root().need("content_2").setVisible(true);
        onClick("root.connect_btn", [this] {
            FaceBookControl::getInstance().connect();
            hide();
        });
    }
};

/// The page of the events center that invites players to connect.
class FaceBookBindActivityCenter : public Node {
public:
    FaceBookBindActivityCenter() { std::make_shared<FaceBookInvitationPage>()->showInActivityCenter(*this); }
};

const auto faceBookBindActivityCenterEntry = ClassRegistry::entryOf<FaceBookBindActivityCenter>(
    "Systems/Community/FaceBook/FaceBookBindActivityCenter");

} // namespace
