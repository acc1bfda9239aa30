/*
 * Queues each report under its command until a reply to that command comes, and sends what is left
 * again after a login or reconnect, provided the player is still the same.
 */
#include "src/Network/Reports.h"

#include "src/Common/Feature.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

const Feature<Reports> reportsFeature;

Reports::Reports()
{
    for (const char* greeting : {"login", "reconnect"}) on(greeting, [this](const Value&) { sendAgain(); });
}

void Reports::send(const std::string& command, const Value& fields)
{
    forgetOtherPlayers();
    if (!unanswered_.contains(command))
        on(command, [this, command](const Value&) {
            // Nothing in a reply is matched to a report, so each one counts for the earliest.
            auto& reports = unanswered_[command];
            if (!reports.empty()) reports.pop_front();
        });
    unanswered_[command].push_back(fields.deepCopy());
    Socket::getInstance().send(command, fields);
}

void Reports::sendAgain()
{
    forgetOtherPlayers();
    for (const auto& [command, reports] : unanswered_)
        for (const Value& fields : reports) Socket::getInstance().send(command, fields);
}

void Reports::forgetOtherPlayers()
{
    int64_t player = User::getInstance().getUserID();
    if (std::exchange(player_, player) == player) return;
    // Empties the queues but leaves their keys, by which send() knows that the command has its
    // handler already.
    for (auto& [command, reports] : unanswered_) reports.clear();
}
