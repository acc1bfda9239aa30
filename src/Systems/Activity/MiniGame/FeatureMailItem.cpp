/*
 * Draws one inbox row for free games and sends the player off to play them or collect what they
 * won. The look comes from the activity's name, the words from the controller's getMailFeature(),
 * read once while the row is built. A click goes back to that same controller, and the class
 * registry builds the row from the inbox entry's content.
 */
#include "engine/core/Text.h"
#include "engine/draw/NineSlice.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/Activity/MiniGame/FeatureBoardController.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/UICommonButton.h"

namespace {

/// The inbox's row for free games that an ended event has left.
class FeatureMailItem : public Node {
public:
    explicit FeatureMailItem(const Value& content)
    {
        constexpr Size kSize{620, 216};
        constexpr Vec2 kMotifAt{-216, 4};
        std::string name = content["activity_name"].text();
        ActivityLook look = ActivityLook::of(name);
        Node& root = add(CreatorUITools::getInstance().createUi("inbox/ui/mail_item")).need("root");
        root.need<Label>("title").setText(look.title);
        for (const char* part : {"well", "collect_node.check"}) root.need(part).setVisible(false);
        Node& dress = root.need("dress");
        ActivityDress::addBackdrop(dress, look, {kSize.width - 16, kSize.height - 16}, kMotifAt, 300);
        dress.add(std::make_shared<NineSlice>("activity_common/nopack/poster_frame.png")).setSize(kSize);
        ActivityDress::addMotifs(dress, look, kMotifAt, 140);

        // Null when no mini-game has this name, or when the one found is no feature board. The row
        // is still drawn then, but its button does nothing.
        auto* event = dynamic_cast<FeatureBoardController*>(MiniGameController::find(name));
        Value feature = event ? event->getMailFeature() : Value();
        std::string text = "FREE GAMES";
        bool isPlayed = feature["count"] == 0; // but not paid
        if (feature["count"].isNumber()) text = counted("{} FREE GAME(S)", feature["count"].number());
        // A count of 0 is a number too, so this has to come after the line above and replace its
        // text. The bet is then left out and the button reads COLLECT.
        if (isPlayed) text = "WON IN\nFREE GAMES";
        if (feature["bet"].isNumber() && !isPlayed)
            text += "\nBET " + FONTS::format(feature["bet"].number(), true);
        BoardKit::addText(root, text, 28, 220).setPosition(-22, -26);
        auto& play = UICommonButton::create(root.need("collect_node"),
                                            {.label_str = isPlayed ? "COLLECT" : "PLAY", .btn_size = 3});
        // Holds the controller's pointer and not the row, so the controller has to outlive the
        // button.
        play.onClick([event] {
            if (event) event->requestCollectMailFeature();
        });
    }
};

const ClassRegistry::Entry featureMailItem("Systems/Activity/MiniGame/FeatureMailItem",
                                           [](const Value& content, const Once<>&) {
                                               return std::make_shared<FeatureMailItem>(content);
                                           });

} // namespace
