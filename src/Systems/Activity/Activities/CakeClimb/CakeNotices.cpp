// The two dialogs of the cake climb that explain it.

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityConfig.h"
#include "src/Systems/Activity/Activities/CakeClimb/Act_5007804_ActivityController.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

// The picture is a fixed path, but the text is an owned string because the rule dialog puts
// numbers into it at run time.
struct CakeRule {
    const char* picture;
    std::string text;
};

// The common frame of both dialogs, built on the shared rules layout rather than one of its own. A
// derived class gives the title and then calls showRules once from its constructor, when the
// layout is already loaded.
class CakeNotice : public ActivityBaseDialogCreator {
public:
    explicit CakeNotice(const char* title)
        : ActivityBaseDialogCreator("act_5007804", "game_boards/ui/rules", Value::table())
    {
        // The backdrop is measured from the layout's frame and stays 24 smaller in width and
        // height, so it follows if the frame changes.
        Size frame = root().need("frame").size();
        ActivityDress::addBackdrop(root().need("dress"), ActivityLook::of(activityName),
                                   {frame.width - 24, frame.height - 24}, {0, 150}, 330);
        root().need<Label>("title").setText(title);
        // The layout can turn pages, but these dialogs have just one.
        for (const char* part : {"btn_previous", "btn_next"}) root().need(part).setVisible(false);
        Node& button = root().add(std::make_shared<Node>());
        button.setName("ok_node");
        button.setPosition(0, -352);
        UICommonButton::create(button, {"GOT IT", [this] { close(); }, 2});
    }

protected:
    // The array's size ties the rules to the layout's lines: rules[0] fills line_1 and rules[2]
    // fills line_3. A fourth rule would need a longer array and a line_4 in the layout.
    void showRules(const std::array<CakeRule, 3>& rules)
    {
        for (size_t i = 0; i < rules.size(); ++i) {
            Node& line = root().need("line_" + std::to_string(i + 1));
            line.need<Sprite>("picture").setPicture(rules[i].picture);
            line.need<Label>("text").setText(rules[i].text);
        }
    }
};

// Its texts are fixed and name no amounts, so it needs nothing from the activity controller.
class Act_5007804_ExampleDialog : public CakeNotice {
public:
    Act_5007804_ExampleDialog() : CakeNotice("HOW TO PLAY")
    {
        showRules({{{"activities/act_5007804/nopack/soap.png",
                     "Spin any slot. Bubbles rise over the reels: tap them, or wait until they burst."},
                    {"commonpics/commonRewards/token1_token.png",
                     "Their cream lifts you from floor to floor. Each floor adds to your reward of the day."},
                    {"activities/act_5007804/nopack/place_1.png",
                     "Every night a new cake begins. The three best on the top win the most."}}});
    }
};

class Act_5007804_RuleDialog : public CakeNotice {
public:
    Act_5007804_RuleDialog() : CakeNotice("HOW TO PLAY")
    {
        auto& cake = Act_5007804_ActivityController::getInstance();
        // Asks the controller while the dialog is being built, so the amounts are those in force
        // at that moment and do not change while it is open.
        auto candles = [&cake](int level) {
            return FONTS::format(cake.getRankTokenCumulativeAtLevel(level), true);
        };
        // The levels in the words and the arguments of candles are written separately and have to
        // be changed together. The 7 in the last rule appears only as an argument: the player
        // reads the amount, not the level.
        showRules({{{"commonpics/commonRewards/token1_token.png",
                     "Cream from your spins' bubbles carries you up the day's cake. Higher bets whip more."},
                    {"commonpics/commonRewards/token2_token.png",
                     "Your daily reward has candles. They raise your cake: " + candles(1) + " for level 1, " +
                         candles(3) + " for level 3, " + candles(6) + " for level 6."},
                    {"activities/act_5007804/nopack/ranking.png",
                     "With " + candles(7) +
                         " candles you join the ranking, which pays at the end of the event."}}});
    }
};

// Ties the dialog to the name under which it is opened. game_boards is listed because CakeNotice
// takes its layout from there.
const Popup<Act_5007804_ExampleDialog> cakeExample(Act_5007804_ActivityConfig::popupNameEnum::EXAMPLE_DIALOG,
                                                   {"act_5007804", "game_boards", "activity_common"});
const Popup<Act_5007804_RuleDialog> cakeRules(Act_5007804_ActivityConfig::popupNameEnum::RULE_DIALOG,
                                              {"act_5007804", "game_boards", "activity_common"});

} // namespace
