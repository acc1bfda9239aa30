/*
 * Puts the catalogue's prizes ahead of what the merge board does when idle. Each idle moment asks
 * for at most one prize, and the base class has its turn only when no request was begun.
 */
#include "src/Systems/Activity/Activities/MagicMerge/MagicMergeMainDialog.h"

#include "src/Systems/Activity/Activities/MagicMerge/MagicMergeController.h"

MagicMergeMainDialog::MagicMergeMainDialog(MagicMergeController& game, const Value& data)
    : MergeMainDialog(game, data), game_(game)
{
}

void MagicMergeMainDialog::onIdle()
{
    if (!checkCompleteCard()) MergeMainDialog::onIdle();
}

void MagicMergeMainDialog::showCards(const Prize& prize)
{
    openOver("OPEN_CARD_DIALOG", prize.reply(), [this](const Value&) { settle(); });
}

bool MagicMergeMainDialog::checkCompleteCard()
{
    if (game_.state()["catalog_collected"] == 1) game_.sendGenerateCatalog();
    int sets = static_cast<int>(game_.getCatalogSets().length()), due = 0;
    // Counting down leaves the lowest due set: of 2 and 5 it is 2.
    for (int set = sets; set > 0; --set)
        if (game_.isSetDue(set)) due = set;
    // One past the last set stands for the whole catalogue.
    if (due == 0 && game_.isCatalogDue()) due = sets + 1;
    // The round keeps equal sets apart: set 4 of round 3 is 304, of round 4 it is 404.
    int64_t prize = game_.state()["catalog_round"].integer() * 100 + due;
    if (due == 0 || std::exchange(asked_, prize) == prize || !beginMove(0)) return false;
    auto answered = awaitMove([this](const Prize& won) { finishMove(won, stage()); });
    due > sets ? game_.sendCollectCatalogAllReward(answered)
               : game_.sendCollectCatalogSetReward(due, answered);
    return true;
}
