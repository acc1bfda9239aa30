#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"

#include <deque>
#include <map>
#include <string>

/// Tells the server what it must not miss, such as how far the player has come in a guide. A report that it
/// has not answered goes out again over the next connection.
class Reports : public Controller, public Single<Reports> {
public:
    Reports();

    void send(const std::string& command, const Value& fields = Value::table());

private:
    void sendAgain();
    void forgetOtherPlayers();

    std::map<std::string, std::deque<Value>> unanswered_; // by command, the earliest first
    int64_t player_ = 0;                                  // who has sent them
};
