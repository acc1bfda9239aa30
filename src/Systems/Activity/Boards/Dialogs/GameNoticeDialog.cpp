/*
 * Makes small notices whose result tells the caller which button was tapped. Each static function
 * turns the game's state into a Notice, and the constructor lays it out with one button, or two if
 * the Notice has a second answer. catalogPage() goes further: it builds the dialog first, then
 * lays a grid of pieces over the place of its picture.
 */
#include "src/Systems/Activity/Boards/Dialogs/GameNoticeDialog.h"

#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"
#include "src/Systems/Activity/Boards/Dialogs/TokenShopDialog.h"
#include "src/Systems/CommonRewards/Rewards.h"
#include "src/UI/ActionTools.h"
#include "src/UI/UICommonButton.h"

std::shared_ptr<CreatorNode> GameNoticeDialog::replay(MiniGameController& played, const Value&)
{
    return std::make_shared<GameNoticeDialog>(
        played, Notice{"WELL DONE!",
                       played.getPicturePath("hero.png"),
                       "You have finished all levels. A new round has new prizes!",
                       {"PLAY AGAIN", "again"}});
}

std::shared_ptr<CreatorNode> GameNoticeDialog::outOfTokens(MiniGameController& played, const Value&)
{
    Notice notice{"OUT OF TOKENS", played.getIconPath(), BoardKit::tokenSource(played), {"GO SPIN", "spin"}};
    std::vector<int> multipliers = played.getMulList();
    // An empty list counts as multiplier 1, since the minimum of an empty range is undefined. With
    // multipliers 1, 2 and 5 and 10 tokens a move, a player with 15 tokens could still move at X1,
    // so the title says "NOT ENOUGH" and not "OUT OF".
    int least = multipliers.empty() ? 1 : std::ranges::min(multipliers);
    if (played.getToken() >= least * played.descriptor().tokensPerMove) { // enough for a cheaper round
        notice.title = "NOT ENOUGH TOKENS";
        // The new sentence goes in front; the one on where tokens come from stays as the end of
        // the text.
        notice.text = format("You have %s, and play at X%d. ", FONTS::format(played.getToken(), true).c_str(),
                             played.getChoseMulti()) +
                      notice.text;
    }
    if (TokenShopDialog::hasOffers(played)) notice.other = {"USE CHIPS", "chips"};
    return std::make_shared<GameNoticeDialog>(played, notice);
}

std::shared_ptr<CreatorNode> GameNoticeDialog::tokensBought(MiniGameController& played, const Value& data)
{
    Value benefits = data["benefits"];
    // Tokens are summed from the described rewards, while boosters are read straight from the
    // benefits and are mentioned only if there are some.
    double tokens = Rewards::described(benefits).amountOf(RewardKind::Token),
           boosters = benefits["token_booster"].number();
    std::string text = counted("You have got {} token(s)", tokens);
    if (boosters > 0) text += counted(" and {} booster(s)", boosters);
    return std::make_shared<GameNoticeDialog>(
        played, Notice{"THANK YOU!", played.getIconPath(), text + ".", {"PLAY", "play"}});
}

std::shared_ptr<CreatorNode> GameNoticeDialog::catalogPage(MiniGameController& played, const Value& data)
{
    constexpr float kWidth = 500, kRowHeight = 160;
    const auto& names = played.descriptor().catalogSetNames;
    // An index outside the catalogue falls back to the nearest named set. The game must name at
    // least one set, because the clamp and names[set - 1] both rely on it.
    int set = static_cast<int>(std::clamp<int64_t>(data["set"].integer(), 1, std::ssize(names)));
    Rewards prize = Rewards::described(played.state()[played.descriptor().catalogSetField][set]);
    double coins = prize.amountOf(RewardKind::Coins);
    std::string won = coins > 0 ? FONTS::format(coins, true) + " coins" : "a prize";
    auto page = std::make_shared<GameNoticeDialog>(played, Notice{names[set - 1],
                                                                  played.getIconPath(),
                                                                  played.isSetCandyComplete(set)
                                                                      ? "You have found them all!"
                                                                      : "Find them all to win " + won + ".",
                                                                  {"OK", "later"}});
    Node& picture = page->root().need("picture");
    picture.setVisible(false);
    // Two rows, the first taking the odd piece: 5 pieces make 3 columns, and piece 4 starts row 2.
    // The pitch is then 500 / 3, about 167, and the pieces are 150 wide. With no pieces the loop
    // does not run, so its division by columns is never reached.
    int count = static_cast<int>(played.getCatalogSets()[set].length()), columns = (count + 1) / 2;
    float pitch = kWidth / static_cast<float>(std::max(2, columns));
    auto& grid = page->root().add(std::make_shared<BoardGrid>(2, columns, Size{pitch, kRowHeight}));
    grid.setPosition(picture.position());
    for (int piece = 1; piece <= count; ++piece) {
        Node& cell = grid.cell({(piece - 1) / columns + 1, (piece - 1) % columns + 1});
        float side = std::min(150.f, pitch);
        BoardKit::fitInto(cell.add(std::make_shared<Sprite>(played.getCatalogPicture(set, piece))), side);
        if (played.isUnSeePiece(set, piece)) BoardKit::tagAsNew(played, cell, side);
        // Pieces already found keep their colours; the rest are greyed and faded.
        if (played.getCatalogSets()[set][piece].number() > 0) continue;
        cell.setGrey(true);
        cell.setOpacity(90);
    }
    // Comes after the loop, since marking the set earlier would take away the tags on its new
    // pieces.
    played.markSeeCandy(set);
    return page;
}

GameNoticeDialog::GameNoticeDialog(MiniGameController& played, const Notice& notice)
    : GameDialog(played, "game_boards/ui/notice", {})
{
    // Set before any button exists, so a dialog closed in some other way still answers "later".
    setResult("later");
    setText("title", notice.title);
    setText("text", notice.text);
    root().need<Sprite>("picture").setPicture(notice.picture);
    ActionTools::respirationNode(BoardKit::fitInto(root().need("picture"), 260));
    // The answer is captured by value, because the tap comes long after the constructor and its
    // Notice are gone.
    auto addButton = [this](const char* holder, Answer answer, const char* colour, float x, double size) {
        auto tapped = [this, answer] {
            setResult(answer.result);
            hide();
        };
        UICommonButton::create(root().need(holder),
                               {answer.caption, tapped, size, colour, {x, 0}, false, x >= 0});
    };
    // A null caption means that there is no second answer; the main button then stands alone in
    // the middle at full size.
    if (!notice.other.caption) {
        addButton("main_node", notice.main, "green", 0, 1);
        return;
    }
    addButton("other_node", notice.other, "violet", -145, 2);
    addButton("main_node", notice.main, "green", 145, 2);
}
