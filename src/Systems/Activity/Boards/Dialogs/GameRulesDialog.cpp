/*
 * Puts together the rule pages of a game from its own rules and its descriptor, so that features
 * the game lacks get no page. rulePagesOf() starts with how to play, appends the token pages and
 * inserts the one on multipliers; the constructor hands the result to pages_, which opens at the
 * data's startIndex, else its init_page, else 1.
 */
#include "src/Systems/Activity/Boards/Dialogs/GameRulesDialog.h"

#include "engine/core/Text.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Boards/Dialogs/TokenShopDialog.h"

namespace {

/// Those of a game with a switch take two pages.
std::vector<RulesPages::Page> tokenPages(const MiniGameController& game)
{
    std::vector<RulesPages::Page> pages = {{"TOKENS", {{game.getIconPath(), BoardKit::tokenSource(game)}}}};
    // Replaces the general text on where tokens come from by one that names the bet, if the game
    // has spins and a target bet.
    if (!game.descriptor().spins.empty() && game.getTargetBet() > 0)
        pages[0].lines[0].text = "Spin any slot at a bet of " + FONTS::format(game.getTargetBet()) +
                                 " or more to earn tokens. Higher bets earn more.";
    if (const std::string& boost = game.descriptor().boostText; !boost.empty())
        pages.push_back({"MORE TOKENS", {{game.getIconPath(), "The switch beside the reels: " + boost}}});
    // Goes on the last page so far: "MORE TOKENS" if the switch has added it, else "TOKENS". The
    // line on leftover tokens below stays on the first page either way.
    if (TokenShopDialog::hasOffers(game))
        pages.back().lines.push_back(
            {"game_boards/nopack/chips.png",
             "Chips buy tokens, and boosters that double the next tokens that you win."});
    pages[0].lines.push_back(
        {"game_boards/nopack/mail.png", "Tokens that are left at the end become coins in your inbox."});
    return pages;
}

RulesPages::Page multiplierPage(const MiniGameController& game)
{
    return {"MULTIPLIER",
            {{"game_boards/nopack/star.png",
              "You choose a multiplier for each round. It holds until the last level."},
             {"game_boards/nopack/chest.png",
              "It multiplies the tokens that a move costs, and all coins that you win."},
             {"game_boards/nopack/golden_card.png",
              format("From X%d on, the grand prize has a golden card pack.", game.getGoldenCardMul())}}};
}

std::vector<RulesPages::Page> rulePagesOf(const MiniGameController& game,
                                          const std::vector<BoardKit::Rule>& rules)
{
    std::vector<RulesPages::Page> pages = {{"HOW TO PLAY", {}}};
    for (const auto& [picture, text] : rules) pages[0].lines.push_back({game.getPicturePath(picture), text});
    if (game.descriptor().spendsTokens)
        for (RulesPages::Page& page : tokenPages(game)) pages.push_back(std::move(page));
    // The index counts from 1, so 2 puts the page right after "HOW TO PLAY". The clamp keeps the
    // place within the list: 0 means the front, and 9 with three pages means the end.
    if (game.descriptor().hasMultiplier)
        pages.insert(pages.begin() + std::clamp<int64_t>(game.descriptor().RULE_DIALOG_START_INDEX - 1, 0,
                                                         std::ssize(pages)),
                     multiplierPage(game));
    return pages;
}

} // namespace

GameRulesDialog::GameRulesDialog(const MiniGameController& game, const Value& data,
                                 const std::vector<BoardKit::Rule>& rules)
    : ActivityBaseDialogCreator(game.getActivityName(), "game_boards/ui/rules", data),
      pages_(root(), activityName, rulePagesOf(game, rules),
             data["startIndex"].integer(data["init_page"].integer(1)))
{
}
