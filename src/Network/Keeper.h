#pragma once

#include "engine/core/Value.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// How the store takes what a message tells of one of the player's blocks.
struct Keeping {
    enum class Storing {
        Whole,    // replaces the stored block; `keptFields` stay when the message lacks them
        TopLevel, // replaces the fields that it has
        Deep      // is merged at all depths; lists, `wholeFields` and what comes empty are replaced
    } storing = Storing::Deep;
    std::vector<std::string> keptFields = {}, wholeFields = {};
    /// The commands whose replies tell the whole block, whatever `storing` says. An event's state is also
    /// whole in `activity_data_updated`, and when a keepalive or `collect_activity` tells it. The
    /// `activity_data` of a spin is always merged.
    std::vector<std::string> wholeIn = {};
    /// Picks what is stored of a told block, where the store must not take all of it.
    Value (*select)(const Value& told, const Value& stored) = nullptr;
    /// Of an event's state: completes what was told, before it is stored.
    std::function<void(const Value& told)> complete = nullptr;
    /// Of an event's state: writes into the message what has changed without a word.
    std::function<void(const Value& message, const Value& before, const Value& now)> spellOut = nullptr;
};

/// A line beside a feature has its block kept, at "user.<name>":
///
///     const KeptBlock album{"card_system", {.wholeIn = {"keepalive", "collect_store_card"}}};
class KeptBlock {
public:
    explicit KeptBlock(const std::string& name, Keeping keeping = {});
};

/// The one owner of what the server tells of the player. It stores the kept blocks and the events' states
/// as a message arrives, before anybody handles it. So a handler reads the store, which is up to date; in
/// the message he finds only what was told anew. No one else may store a block: DataCenter reports it.
namespace Keeper {

/// The SystemController calls it for each message. Messages that were overtaken change nothing, but for
/// events' states that are newer than the stored ones.
void take(const std::string& command, const Value& message);

/// Has replies to this command wait for who handles them, and calls take() when their turn has come.
void holdBack(const std::string& command);
bool holdsBack(std::string_view command);

/// Replaces all that is known of the player.
void takeAll(const Value& user);
/// Replaces single blocks.
void replace(const Value& blocks);

/// Called by the DataCenter: reports a block of the server that anybody else stores.
void check(std::string_view path, const Value& value);

} // namespace Keeper
