#pragma once

#include "server/SparseReplies.h"

class LocalNetwork;

/// Has the server tell only what has changed (SparseReplies), and finds what the client loses by that: fields
/// that are gone from its blocks although no message took them away. Such a block's KeptBlock line takes a
/// part for the whole.
class LostFields {
public:
    /// Outlives the network's use. What the network already does to replies comes first.
    explicit LostFields(LocalNetwork& network);

    /// Prints what was lost. Called at the scenario's end.
    bool areAny();

private:
    void look();

    SparseReplies replies_;
    std::vector<SparseReplies::LeftOut> missing_;
};
