/*
 * Builds an inbox row from a layout and registers it by name. The row reads the connection state
 * and the matching amount of coins once, at construction, and does not follow later changes
 * itself.
 */
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Community/FaceBook/FaceBookControl.h"
#include "src/UI/CreatorUITools.h"

namespace {

/// The inbox's row that invites to connect, or leads to the coins that wait since.
class FaceBookMailItem : public Node {
public:
    FaceBookMailItem()
    {
        auto& faceBook = FaceBookControl::getInstance();
        bool isConnected = faceBook.isConnected();
        double coins = isConnected ? faceBook.reward() : faceBook.promisedReward();
        Node& root =
            add(CreatorUITools::getInstance().createUi("activities/facebook_new/ui/inbox_facebook_item"))
                .need("root");
        root.need("content_1").setVisible(coins > 0);
        root.need("content_2").setVisible(coins <= 0);
        root.need<Label>("content_1.coins_label").setText(FONTS::format(coins, true));

        // The layout holds two alternative buttons. Connected, the row keeps `btn_collect`;
        // otherwise it keeps `btn_collect_2`. The other one is hidden.
        root.need(isConnected ? "btn_collect_2" : "btn_collect").setVisible(false);
        auto& button = root.need<Button>(isConnected ? "btn_collect" : "btn_collect_2");
        button.setPosition(button.position().x, 0);
        for (Button* part : {&button, &root.need<Button>("bg")})
            part->onClick([isConnected] {
                // The state captured at construction chooses the action, so a tap does what the
                // row's button shows.
                auto& control = FaceBookControl::getInstance();
                isConnected ? control.showReward() : control.connect();
            });
    }
};

const auto faceBookMailItemEntry =
    ClassRegistry::entryOf<FaceBookMailItem>("Systems/Community/FaceBook/FaceBookMailItem");

} // namespace
