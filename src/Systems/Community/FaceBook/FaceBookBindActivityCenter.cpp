#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"
#include "src/Systems/Community/FaceBook/FaceBookControl.h"
#include "src/UI/CreatorUITools.h"

namespace {

/// The page of the events center that invites players to connect.
class FaceBookBindActivityCenter : public Node {
public:
    FaceBookBindActivityCenter()
    {
        CreatorUITools::getInstance().createUi("activities/facebook_new/ui/second_page", *this);
        need("root.content_1")
            .setVisible(false); // it names the coins, which the server tells with the reward
        need("root.content_2").setVisible(true);
        need("root.default_close").setVisible(false); // the events center has its own
        need<Button>("root.connect_btn").onClick([] { FaceBookControl::getInstance().connect(); });
    }
};

const auto entry = ClassRegistry::entryOf<FaceBookBindActivityCenter>(
    "Systems/Community/FaceBook/FaceBookBindActivityCenter");

} // namespace
