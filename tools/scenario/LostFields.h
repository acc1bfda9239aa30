#pragma once

#include "server/SparseReplies.h"

#include <map>
#include <string>

class LocalNetwork;

/// Outlives the scenario. Has the server tell only what has changed (SparseReplies), and prints what the
/// client loses by that: fields that are gone from its blocks although no message took them away, and the
/// function that stored a part as the whole.
class LostFields {
public:
    /// What the network already does to replies comes first.
    explicit LostFields(LocalNetwork& network);

    /// Runs by itself before each message.
    void report();

private:
    void watch();

    SparseReplies replies_;
    std::map<std::string, std::string> writers_; // by path: who last took fields away
};
