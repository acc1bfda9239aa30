/*
 * Adds two things to the pairs table: a short look at the hidden cards when a round begins, and
 * the album shown before the prize when a move fills it. A stored flag allows one look for each
 * round.
 */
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
    // Past level 1 the flag is armed again, ready for the next return to level 1.
    if (game_.getCurLevel() > 1 && game_.getIsFirstSeeNewRound() == 0) game_.setIsFirstSeeNewRound(1);
    // The flag is cleared only once beginMove agrees, so a refused look stays owed.
    if (!game_.isNewRoundStart() || !beginMove(0)) return;
    game_.setIsFirstSeeNewRound(0);
    for (Value cards = game_.getTable().cardsThatAre(PairsTable::Hidden); const Value& pos : cards.list())
        if (PairCard* card = cardAt(pos)) card->setState(PairsTable::Open);
    run(sequence(delay(kGlimpse), call([this] { settle(); })));
}

void KeepsakeBoard::finishPairs(const Prize& prize, Node& source)
{
    if (!game_.hasFilledAlbum()) return finishMove(prize, source);
    openOver("ALBUM_DIALOG", {{"is_will_done", true}},
             [this, prize](const Value&) { finishMove(prize, stage().need("album")); });
}
