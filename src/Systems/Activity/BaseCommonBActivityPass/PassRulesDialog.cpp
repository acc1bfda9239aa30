/*
 * Fills a two-page rules dialog for a holiday pass and registers it as each pass's "_rules" popup.
 * The popup constructs the dialog with the pass's controller, whose activity name selects the
 * motif on the first page.
 */
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassPopup.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"
#include "src/Systems/CommonUI/RulesDialog.h"

namespace {

/// Explains a holiday pass.
class PassRulesDialog : public ActivityBaseDialogCreator {
public:
    // The unnamed second parameter is needed because PassPopup::construct passes the popup's data
    // to each dialog. `pages_` uses root() and `activityName`, which works because the base class
    // is constructed first. The level numbers are fixed text and don't follow the controller.
    PassRulesDialog(BasePassControl& ctl, const Value&)
        : ActivityBaseDialogCreator(ctl.getActivityName(), "game_boards/ui/rules",
                                    {{"ignore_left_time", true}}),
          pages_(
              root(), activityName,
              {{"HOW TO PLAY",
                {{ActivityLook::of(activityName).motif,
                  "Spin any slot to earn Pass Tokens. Higher bets earn more."},
                 {"gift", "Tokens unlock 15 levels. Tap a glowing reward to collect it."},
                 {"holiday_pass/nopack/deluxe_pass.png", "Pro Pass and Deluxe Pass add a reward to every "
                                                         "level, also to those that you have reached."}}},
               {"MORE TO WIN",
                {{"chest", "After Lv. 15, tokens fill the Bonus Bank. With a Pro or Deluxe Pass, it opens in "
                           "your Inbox at the end."},
                 {"trophy",
                  "From Lv. 7 you are on the leaderboard. The best players win a prize at the end."}}}})
    {
    }

private:
    RulesPages pages_;
};

// "game_boards" is named as a further package because the layout's path lies in it.
const PassPopup passRulesPopup("_rules", PassPopup::construct<PassRulesDialog>, "game_boards");

} // namespace
