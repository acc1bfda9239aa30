#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/CommonRewards/Claim.h"

/// The chest that a huge win brings. It waits on the server until it is opened, and is offered after each
/// spin.
class FortuneChestController : public Controller, public Single<FortuneChestController> {
public:
    FortuneChestController();

    /// The waiting chest, with its `quality` from 1 to 6; empty when there is none.
    Value checkDisConnectionData() const;
    /// Opens the chest. The prize is empty when the server had paid it already.
    void collect(Once<Prize> opened) { collect_.send({}, std::move(opened)); }

private:
    bool showWaitingChest(const Once<>& next);
    static void clearChestPrize(const Value& reply);

    Claim collect_{*this, "collect_fortune_chest", clearChestPrize};
};
