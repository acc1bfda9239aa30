#pragma once

#include "engine/core/Value.h"

#include <string>
#include <vector>

/// A server that tells of the player's blocks only what has changed since it last told them, as far as a
/// client has to merge what it is told. Lists go whole, and so does a table that has lost a field.
class SparseReplies {
public:
    /// What the client gets in place of the reply.
    Value tell(const std::string& command, const Value& reply);

    struct LeftOut {
        std::string command, path; // as "card_system.season_num"
        double time;               // of the clock
    };
    /// The fields that the client was not told again. The caller empties it.
    std::vector<LeftOut> leftOut;

private:
    Value tellBlocks(const std::string& command, const Value& reply);
    Value tellStates(const std::string& command, const std::string& name, const Value& states);
    Value tellWhole(const std::string& path, const Value& block);
    Value tellWholeState(const std::string& command, const std::string& path, const Value& state,
                         const Value& told);
    Value changes(const std::string& command, const std::string& path, const Value& block, const Value& told,
                  bool isDeep);

    Value told_ = Value::table();
};
