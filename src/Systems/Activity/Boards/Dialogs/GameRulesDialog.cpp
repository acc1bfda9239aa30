#include "src/Systems/Activity/Boards/Dialogs/GameRulesDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/Common/FONTS.h"

GameRulesDialog::GameRulesDialog(MiniGameController& played, const Value& data,
                                 std::vector<BoardKit::Rule> rules)
    : GameDialog(played, "game_boards/ui/rules", data)
{
    for (BoardKit::Rule& rule : rules) rule.picture = game.getPicturePath(rule.picture);
    pages_ = {{"HOW TO PLAY", std::move(rules)}};
    if (game.descriptor().spendsTokens) pages_.push_back(tokensPage());
    if (game.descriptor().hasMultiplier)
        pages_.insert(pages_.begin() + std::clamp(game.descriptor().RULE_DIALOG_START_INDEX - 1, 0, 2),
                      multiplierPage());
    onClick("root.btn_previous", [this] { turnTo(page_ - 1); });
    onClick("root.btn_next", [this] { turnTo(page_ + 1); });
    if (pages_.size() == 1) placeWithoutArrows();
    turnTo(data["startIndex"].integer(data["init_page"].integer(1)));
}

/// A single page stands in the frame's middle.
void GameRulesDialog::placeWithoutArrows()
{
    for (const char* line : {"line_1", "line_2", "line_3"})
        root().need(line).setPosition(root().need(line).position() - Vec2{0, 66});
}

GameRulesDialog::Page GameRulesDialog::tokensPage() const
{
    Page page{"TOKENS", {{game.getIconPath(), BoardKit::tokenSource(game)}}};
    if (!game.descriptor().progressKey.empty() && game.getTargetBet() > 0)
        page.lines[0].text = "Spin any slot at a bet of " + FONTS::format(game.getTargetBet()) +
                             " or more to earn tokens. Higher bets earn more.";
    if (game.hasDialog("CHIPS_BUY_TOKEN_DIALOG"))
        page.lines.push_back({"game_boards/nopack/chips.png",
                              "Chips buy tokens, and boosters that double the next tokens from spins."});
    page.lines.push_back(
        {"game_boards/nopack/mail.png", "Tokens that are left at the end become coins in your inbox."});
    return page;
}

GameRulesDialog::Page GameRulesDialog::multiplierPage() const
{
    return {"MULTIPLIER",
            {{"game_boards/nopack/star.png",
              "You choose a multiplier for each round. It holds until the last level."},
             {"game_boards/nopack/chest.png",
              "It multiplies the tokens that a move costs, and all coins that you win."},
             {"game_boards/nopack/golden_card.png",
              format("From X%d on, the grand prize has a golden card pack.", game.getGoldenCardMul())}}};
}

void GameRulesDialog::turnTo(int64_t page)
{
    page_ = std::clamp<int64_t>(page, 1, std::ssize(pages_));
    const auto& [title, lines] = pages_[static_cast<size_t>(page_ - 1)];
    setText("title", title);
    setText("page", pages_.size() > 1 ? std::to_string(page_) + " / " + std::to_string(pages_.size())
                                      : std::string());
    root().need("btn_previous").setVisible(page_ > 1);
    root().need("btn_next").setVisible(page_ < std::ssize(pages_));
    for (size_t i = 0; i < 3; ++i) {
        std::string name = "line_" + std::to_string(i + 1);
        root().need(name).setVisible(i < lines.size());
        if (i >= lines.size()) continue;
        root().need<Sprite>(name + ".picture").setPicture(lines[i].picture);
        BoardKit::fitInto(root().need(name + ".picture"), 130);
        setText(name + ".text", lines[i].text);
    }
}
