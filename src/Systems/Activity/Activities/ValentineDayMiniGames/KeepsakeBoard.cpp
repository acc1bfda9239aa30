#include "src/Systems/Activity/Activities/ValentineDayMiniGames/KeepsakeBoard.h"

#include "src/Systems/Activity/Activities/MatchingPairs/PairCard.h"
#include "src/Systems/Activity/Activities/ValentineDayMiniGames/ValentineDayMiniGamesControl.h"

KeepsakeBoard::KeepsakeBoard(ValentineDayMiniGamesControl& game, const Value& data)
    : PairsBoard(game, data), game_(game)
{
}

std::string KeepsakeBoard::cardBack() const
{
    return game_.getPicturePath("back.png");
}

void KeepsakeBoard::onIdle()
{
    constexpr double kGlimpse = 1.2;
    PairsBoard::onIdle();
    if (game_.getCurLevel() > 1 && game_.getIsFirstSeeNewRound() == 0) game_.setIsFirstSeeNewRound(1);
    if (!game_.isNewRoundStart() || !beginMove(0)) return;
    game_.setIsFirstSeeNewRound(0);
    for (Value cards = game_.getTable().cardsThatAre(PairsTable::Hidden); const Value& pos : cards.list())
        if (PairCard* card = cardAt(pos)) card->setState(PairsTable::Open);
    run(sequence(delay(kGlimpse), call([this] { settle(); })));
}

/// The album's dialog pays the album, and what else the pairs have won is paid as usual.
void KeepsakeBoard::finishPairs(const Prize& prize, Node& source)
{
    Value full = prize.reply()["illustrated_reward"];
    if (!full) return finishMove(prize, source);
    openOver("ALBUM_DIALOG", {{"is_will_done", true}}, [this, prize, full](const Value&) {
        double coins = std::min(prize.rewards().amountOf(RewardKind::Coins),
                                Rewards::described(full, game_.state()).amountOf(RewardKind::Coins));
        auto [album, rest] = prize.split(coins);
        album.flyFrom(stage().need("album"));
        finishMove(rest, stage());
    });
}
