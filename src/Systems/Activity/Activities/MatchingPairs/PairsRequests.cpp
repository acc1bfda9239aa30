/*
 * Hands a reply to each matching game whose block it has: the ids in `activity_data` are looked
 * up, and the cast passes over other activities and unknown ids.
 */
#include "src/Systems/Activity/Activities/MatchingPairs/PairsRequests.h"

#include "src/Common/Feature.h"
#include "src/Systems/Activity/Activities/MatchingPairs/PairsGameController.h"
#include "src/Systems/Activity/ActivityQueries.h"

const Feature<PairsRequests> pairsRequestsFeature;

void PairsRequests::deliver(const char* event, const Value& reply)
{
    for (const auto& [id, block] : reply["activity_data"].fields())
        if (auto* game =
                dynamic_cast<PairsGameController*>(MiniGameController::find(ActivityQueries::idOf(id))))
            game->onGameReply(event, reply);
}
