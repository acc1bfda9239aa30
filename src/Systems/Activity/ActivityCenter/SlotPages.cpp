// Two small pages of the events center's slots page.

#include "engine/draw/Sprite.h"
#include "engine/io/Store.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "src/Common/ClassRegistry.h"
#include "src/Config/ThemeList.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/ActivityCenter/PageHost.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/PopupController.h"

namespace {

/// The slots to come, one below the other.
class LobbyComingSoonNode : public Node {
public:
    // Stacks the cards around the middle, 40 lower, with the title above them. Three slots make a
    // height of 750: the title stands at 415 and the cards at 210, -40 and -290.
    LobbyComingSoonNode()
    {
        constexpr float kPitch = 250;
        Value slots = ActivityCenterControl::getInstance().getComingSoonAdData();
        float height = kPitch * static_cast<float>(slots.length());
        add(std::make_shared<Sprite>("lobby/nopack/coming_title.png")).setPosition(0, height / 2 + 40);
        float y = (height - kPitch) / 2 - 40;
        for (int number = 1; const Value& slot : slots.list()) {
            Node& card = add(CreatorUITools::getInstance().createUi("lobby/ui/coming_theme"));
            card.setName("coming_" + std::to_string(number++));
            card.setPosition(0, std::exchange(y, y - kPitch));
            show(card.need("root"), static_cast<int>(slot["theme_id"].integer()), slot["text"].text());
        }
    }

private:
    /// A slot that this build does not know yet keeps the layout's picture and name.
    static void show(Node& card, int theme_id, const std::string& text)
    {
        auto& label = card.need<Label>("text_label");
        if (!text.empty()) label.setText(text);
        // Measured after the text is set. Text twice as high as its label gives 0.5, so letters of
        // 15 and lines of 17. Text that fits keeps the layout's sizes.
        if (float fit = label.height() / label.textSize().height; fit < 1) {
            constexpr float kLetters = 30, kLineHeight = 34;
            label.setFontSize(kLetters * fit);
            label.setLineHeight(kLineHeight * fit);
        }
        // The text above is set even for an unknown theme; only the picture and the name need the
        // entry.
        const ThemeEntry* theme = findTheme(theme_id);
        if (!theme) return;
        card.need<Sprite>("poster").setPicture(LobbyThemeControl::iconOf(theme_id));
        card.need<Label>("name_label").setText(theme->name);
    }
};

/// Shows reels at both speeds, and leads to the setting.
class FasterSpeedOfSpin : public Node, public ActivityCenterPage {
public:
    FasterSpeedOfSpin()
    {
        CreatorUITools::getInstance().createUi("speed_of_spin/ui/speed_of_spin", *this);
        setScale(0.9f);
        // Building the page already counts as having seen it, before it is ever on show.
        Store::shared().set("has_see_speed_of_spin", 1);
        need<Button>("root.btn_set").onClick([] {
            // The center is told to close before the setting dialog is put at the front of the
            // popups.
            EventCenter::pushEvent(EVENTNAMES::ACTIVITY_CENTER::CLOSE);
            PopupController::getInstance().addDialogToPopupFront("setting", {{"from", "btn_speed"}});
        });
    }

    void onActivityCenterShow() override
    {
        // Starts the demonstration from its beginning each time the page comes on show. The hands
        // loop at once, the reels run at normal speed after 0.5 seconds, the hands change their
        // animation after 1.5, and the fast reels loop from 2.4 on.
        Node& root = need("root");
        auto &small = root.need<Skeleton>("small_hand"), &big = root.need<Skeleton>("big_hand"),
             &reels = root.need<Skeleton>("spin_spine");
        small.play("small2", true);
        big.play("big2", true);
        // Drops the steps still waiting from an earlier show, which would otherwise switch
        // animations in the middle of the new run.
        root.stopAll();
        root.run(sequence(delay(0.5), call([&reels] {
                              // The stop is queued behind the normal spin, so the spin plays to
                              // its end first.
                              reels.play("normal", false);
                              reels.queue("stop", false);
                          }),
                          delay(1), call([&small, &big] {
                              small.play("small", false);
                              big.play("big", false);
                          }),
                          delay(0.9), call([&reels] { reels.play("fast", true); })));
    }
};

// Both classes are local to this file, so other code gets at them only through these entries. The
// strings are the keys they are entered under and must stay equal to what is asked for.
const ClassRegistry::Entry slotPages[] = {
    ClassRegistry::entryOf<LobbyComingSoonNode>("Systems/Activity/ActivityCenter/ActivityCenterComingNode"),
    ClassRegistry::entryOf<FasterSpeedOfSpin>(
        "Systems/Activity/ActivityCenter/ActivityCenterFasterSpeedOfSpin"),
};

} // namespace
