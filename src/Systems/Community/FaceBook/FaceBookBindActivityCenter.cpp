/*
 * Puts the invitation to connect on a page of the events center, with the coins if a connection
 * would bring some. The amount is read once, when the page is built. A tap hands over to
 * FaceBookControl and hides the page.
 */
#include "engine/text/Label.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Community/FaceBook/FaceBookControl.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/Popup/CreatorNode.h"

namespace {

class FaceBookInvitationPage : public CreatorNode {
public:
    FaceBookInvitationPage() : CreatorNode("activities/facebook_new/ui/second_page")
    {
        double coins = FaceBookControl::getInstance().promisedReward();
        // One of the two contents shows: content_1 for an amount above 0, content_2 otherwise.
        root().need("content_1").setVisible(coins > 0);
        root().need("content_2").setVisible(coins <= 0);
        auto& amount = root().need<Label>("content_1.coins_label");
        amount.setText(FONTS::format(coins, true));
        // Comes after setText(), so that icon and number are fitted with the final amount.
        LabelTools::adaptForTwoElement(root().need("content_1.secound_page_4"), amount, 520);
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
