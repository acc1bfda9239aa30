/*
 * Runs the love notes table on top of PairsBoard and decides what happens between moves.
 * finishPairs compares the album's milestones with those known before the move and arms two flags.
 * onIdle later spends them, one dialog or request at a time: the notice of a new album, the album,
 * the level's prize, and last the button for collecting by hand. A flag is cleared as it is used,
 * so a failed request is not repeated by itself.
 */
#include "src/Systems/Activity/Activities/ValentineDayMiniGame2025/LoveNotesBoard.h"

#include "engine/core/Text.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Label.h"
#include "rules/MatchingPairs/LoveNotes.h"
#include "src/Systems/Activity/Activities/ValentineDayMiniGame2025/ValentineDayMiniGameControl.h"
#include "src/UI/UICommonButton.h"

LoveNotesBoard::LoveNotesBoard(ValentineDayMiniGameControl& game, const Value& data)
    : PairsBoard(game, data), game_(game)
{
    reached_ = LoveNotes::reached(game.state()["catalog"]);
    offersAlbum_ = game.state().has("catalog_collected");
    game.clearCardIndex();
    UICommonButton::create(stage().need("cleared_node"), {"COLLECT", [this] { collectLevelPrize(); }});
    stage().need("cleared_node").setVisible(false);
}

void LoveNotesBoard::showState()
{
    // Let go of the held round before the base draws, so that backs and badge both follow the new
    // state.
    game_.clearCardCatalogRound();
    PairsBoard::showState();
    Node& badge = stage().need("album.factor");
    badge.setVisible(game_.getCardMul() > 1);
    badge.need<Label>("Label_Mul").setText(format("x%.1f", game_.getCardMul()));
    game_.loadCardMulNode(badge, MiniGameController::Badge::Multiplier);
}

std::string LoveNotesBoard::cardBack() const
{
    return game_.getPicturePath(format("back_%d.png", game_.getGameCardIndex()));
}

void LoveNotesBoard::onCardTurned(Node& cell, bool isSecond, bool isPair)
{
    if (!game_.isShowLoveHeart(isSecond, isPair)) return;
    Node& layer = stage().need("flying");
    if (Skeleton* heart = game_.createSpine("love_heart", layer, layer.fromWorld(cell.toWorld({-50, 70}))))
        heart->run(
            sequence(together(moveBy(0.7, {0, 70}), sequence(delay(0.3), fadeOut(0.4))), removeSelf()));
}

void LoveNotesBoard::finishPairs(const Prize& prize, Node& source)
{
    collectsLevel_ = true;
    auto reached = LoveNotes::reached(game_.state()["catalog"]);
    // Going from one reached milestone to two arms the offer; an unchanged count leaves it as it
    // was.
    offersAlbum_ |= std::exchange(reached_, reached) < reached;
    finishMove(prize, source);
}

void LoveNotesBoard::onIdle()
{
    stage().need("cleared_node").setVisible(false);
    PairsBoard::onIdle();
    if (isBusy()) return;
    // The flag is spent only while pop_up is 1, and it stops a second notice if the state still
    // says 1 afterwards.
    if (game_.state()["pop_up"] == 1 && std::exchange(tellsOfNewAlbum_, false)) {
        game_.sendLoveSee();
        return openOver("NEW_ALBUM_DIALOG", {}, [this](const Value&) { settle(); });
    }
    // The offer is spent here even if no prize is due.
    if (std::exchange(offersAlbum_, false) && LoveNotes::isPrizeDue(game_.state())) return openAlbum();
    if (!PairsTable(game_.state()["map"]).isCleared()) return;
    if (std::exchange(collectsLevel_, false)) return collectLevelPrize();
    stage().need("cleared_node").setVisible(true);
}

void LoveNotesBoard::collectLevelPrize()
{
    if (!beginMove(0)) return;
    stage().need("cleared_node").setVisible(false);
    game_.sendLoveCollectPassReward(awaitMove([this](const Prize& prize) {
        game_.clearCardIndex(); // new backs in mid-level would look like a shuffle
        finishMove(prize, stage());
    }));
}

void LoveNotesBoard::openAlbum()
{
    openOver("ALBUM_DIALOG", {}, [this](const Value& choice) {
        if (choice != "collect") return settle();
        game_.sendLoveCollectCatalog(awaitMove([this](const Prize& prize) {
            // With catalog_collected in the state, a further prize that is due can be offered at
            // once. Without it, the next milestone has to arm the offer.
            offersAlbum_ = game_.state().has("catalog_collected");
            tellsOfNewAlbum_ = true;
            showPrize(prize, "LOVE NOTES PRIZE!");
        }));
    });
}
