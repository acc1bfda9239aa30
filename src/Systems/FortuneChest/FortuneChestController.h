#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"

/// The chest that a huge win brings. It waits on the server until it is opened, and after each spin the theme
/// asks for one that waits.
class FortuneChestController : public Controller {
public:
    static FortuneChestController& getInstance() { return Singles::get<FortuneChestController>(); }

    /// `quality` from 1 to 6; empty when there is none.
    Value checkDisConnectionData() const;
    /// Opens it: `coins` and `chips`, which the caller pays. Nothing when it was paid already; without an
    /// answer the chest waits on.
    void collect(Once<Value> opened);

private:
    friend class Singles;
    FortuneChestController();
    void onCollect(const Value& reply);

    Pending<Value> collect_;
};
