/*
 * Builds the clash's rule page from the present round, reading the challenge type for the jar and
 * token pictures and the lower boost line for the bet when makeClashRules runs.
 */
#include "src/Common/FONTS.h"
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"
#include "src/Systems/CommonUI/RulesDialog.h"
#include "src/UI/Popup/Popup.h"

namespace {

std::shared_ptr<CreatorNode> makeClashRules(const Value&)
{
    auto& clash = BigGuyClashControl::getInstance();
    const std::string common = "#big_guy_clash/textures/common/",
                      type = std::to_string(clash.getChallengeType()) + ".png";
    // Below this line the bet board shows its lock. shownBet makes the text agree with the footer:
    // during an event with an extra coin rate, a line of 1,000 is given as 1,100.
    double bet = BigGuyClashControl::shownBet(clash.getBoostBet().lower);
    return std::make_shared<RulesDialog>(std::vector<RulesPages::Page>{
        {"HOW TO PLAY",
         {{common + "banana.png", "A win brings 1 banana, a big win 10 and a huge win 25, from a bet of " +
                                      FONTS::formatByExactLength(bet, 4, {}, false) + "."},
          {common + "jar_" + type,
           "Each jar holds more crowns. The highest jar that either of you reaches is the pot."},
          {common + "token_" + type,
           "After 30 minutes the leader takes half, and the rest is shared by bananas. "
           "You need at least 10 for a share."}}}});
}

const Popup<RulesDialog> clashRulePopup(BigGuyClashControl::RULE_DIALOG,
                                        {BigGuyClashControl::kPackage, "game_boards", "activity_common"},
                                        makeClashRules);

} // namespace
