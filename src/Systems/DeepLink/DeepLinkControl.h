#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"

/// Links that open the game: some bring a gift, others an invitation. The login controller asks by name for
/// what waits (DeepLinkControl.tryCheckOut and others).
///
/// The server answers `check_gift_link` with {result, rewards, vvip, next}: the result is "gift", "bonus" (a
/// gift for everybody), "collected", "expired" or "invalid"; `next` are the seconds until the next gift.
class DeepLinkControl : public Controller {
public:
    static DeepLinkControl& getInstance() { return Singles::get<DeepLinkControl>(); }

    /// What the link said; "" without one.
    const std::string& getDeeplinkParam() const { return link_; }
    bool isFromInvite() const;
    /// A new login: requests under way ended, the link stays.
    void reset() { isChecking_ = false; }
    void tryCheckOut();

    /// Calls with {coins, chips}, which the caller credits.
    void collect(Once<Value> collected);

private:
    friend class Singles;
    DeepLinkControl();
    void provideServices();
    void onChecked(const Value& reply);
    void onCollected(const Value& reply);

    std::string link_;
    bool isChecking_ = false;
    Pending<Value> collect_;
};
