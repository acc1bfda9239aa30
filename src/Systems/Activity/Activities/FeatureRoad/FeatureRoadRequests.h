#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The command by which all roads collect their prizes. Each event takes its own block of the reply.
class FeatureRoadRequests : public Controller, public Single<FeatureRoadRequests> {
public:
    Claim collect{*this, "collect_spring_festival_prize", keepStates};

private:
    static void keepStates(const Value& reply);
};
