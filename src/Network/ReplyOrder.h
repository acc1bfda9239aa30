#pragma once

#include "engine/core/Singles.h"
#include "engine/core/Value.h"

#include <string>

/// Replies may arrive in another order than the server gave them, or twice. It numbers the replies to each
/// account, and the states of events in them, with a `reply_no`.
class ReplyOrder : public Single<ReplyOrder> {
public:
    /// Pushed after a reply that was overtaken, and when one is missing: what the player has may be out of
    /// date.
    static constexpr const char* kOvertaken = "NETWORK_STATE.REPLY_OVERTAKEN";

    /// Called before the reply's handlers run.
    void take(const std::string& command, const Value& reply);
    /// A later reply has come before the latest one, or the same.
    bool isOvertaken() const { return isOvertaken_; }

    /// The event's stored state is newer than the told one, which must then not take its place.
    static bool isOlder(const Value& told, const Value& stored);

private:
    double latest_ = 0;
    bool isOvertaken_ = false;
};
