#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The two commands that both editions of the matching game send. A reply goes to the edition whose block it
/// has.
class PairsRequests : public Controller, public Single<PairsRequests> {
public:
    Claim matching{*this, "matching_loves_matching", std::bind_front(deliver, "MATCHING_LOVES_MATCHING")};
    Claim note{*this, "matching_loves_note", std::bind_front(deliver, "MATCHING_LOVES_NOTE")};

private:
    static void deliver(const char* event, const Value& reply);
};
