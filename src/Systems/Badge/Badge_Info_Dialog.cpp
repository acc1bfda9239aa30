/*
 * Holds the help texts for badges and for the pick game as plain data: each maker builds a
 * RulesDialog from pages of pictures and sentences, and the Popup objects at the end tie the
 * makers to their names.
 */
#include "src/Systems/CommonUI/RulesDialog.h"
#include "src/UI/Popup/Popup.h"

namespace {

// The sentences repeat rules that are applied elsewhere, such as six tasks and the order of the
// tiers, so a change to those has to be made here too.
std::shared_ptr<CreatorNode> makeBadgeRules(const Value&)
{
    const std::string badges = "#badge/textures/badges/";
    return std::make_shared<RulesDialog>(std::vector<RulesPages::Page>{
        {"HOW TO PLAY",
         {{badges + "badge_1.png",
           "Each of these slots has six tasks. Every task you complete earns a badge for good."},
          {badges + "badge_2.png",
           "Bronze comes first. Earn both bronze badges to open silver, and both silver ones for gold."},
          {"#badge/textures/icon/lock.png",
           "Some tasks need a higher bet. A lock on the icon beside the reels tells you so."}}},
        {"PICKS",
         {{"key", "Badges bring picks. The higher the tier, the more picks."},
          {"chest", "Each pick opens one of three boxes, and all that you find is added up."},
          {"coins", "Collect your treasure when the picks are gone, or any time before that."}}}});
}

// The eight picks are fixed words, while BadgeStatus::getPickProgressLen prefers a length sent by
// the server. The two have to agree for the text to hold.
std::shared_ptr<CreatorNode> makePickRules(const Value&)
{
    return std::make_shared<RulesDialog>(std::vector<RulesPages::Page>{
        {"HOW TO PLAY",
         {{"key", "Tap one of the three boxes. What is in it is yours, and the others show what they held."},
          {"#badge/textures/common/bag.png",
           "All prizes go into the bag. Tap it to see what you have won so far."},
          {"coins", "When your picks are gone or you close the game, you get all that is in the bag."}}},
        {"BOOSTER PICK",
         {{"x2", "Every eight picks fill the bar. The next pick then is a booster pick."},
          {"wheel", "The reel stops at a number from 2 to 8, which flies to all three boxes."},
          {"chest", "The box that you pick then pays so many times its prize."}}}});
}

// A maker is passed because RulesDialog needs its pages when it is built.
const Popup<RulesDialog> badgeInfoPopup("badge_info", {"badge", "game_boards", "activity_common"},
                                        makeBadgeRules);
const Popup<RulesDialog> badgePickInfoPopup("badge_pick_info", {"badge", "game_boards", "activity_common"},
                                            makePickRules);

} // namespace
