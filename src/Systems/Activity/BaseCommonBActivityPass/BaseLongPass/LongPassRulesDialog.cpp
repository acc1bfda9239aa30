/*
 * Fills the rules popup with two pages, one on playing and one on the leaderboard, and closes it
 * when the day changes. Each page is a title with rows of a picture and a sentence. The first
 * picture depends on the activity's name, so each pass shows its own token.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/LongPassRulesDialog.h"

#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/ActivitySidebar/TipItems/IconFlights.h"

LongPassRulesDialog::LongPassRulesDialog(BaseLongPassControl& pass, const Value& data)
    : ActivityBaseDialogCreator(pass.getActivityName(), "game_boards/ui/rules", data),
      pages_(root(), activityName,
             {{"HOW TO PLAY",
               {{IconFlights::tokenPictureOf(activityName),
                 "Spin any slot to win tokens. Higher bets win more of them."},
                {"long_pass/nopack/lock.png", "Buy the stages one after the other. Some are sold for money."},
                {"commonpics/commonRewards/any_point.png",
                 "Stages give points. Fill the bar to collect its extra rewards."}}},
              {"LEADERBOARD",
               {{"trophy", "After the last stage, tokens turn into points for the leaderboard."}}}})
{
    EventCenter::registerObjectEvent(
        EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { hide(); }, *this);
}
