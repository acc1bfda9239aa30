#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassTotals.h"

/// One reward of a pass, in the frame of its track, around the node's origin. Its children `light_node` and
/// `lock_node` are empty, for a screen to fill; the check mark `gou` is hidden; `kong_btn` covers the cell
/// and lets touches through.
class PassItem : public Node {
public:
    static constexpr float kSize = 136;

    explicit PassItem(PassTrack track);

    /// Shows the first kind that the reward holds. Its coins are coins, not cash.
    void showPrize(const Value& prize);
    /// `kind` is the name of a member of PassTotals.
    void showKind(std::string_view kind, std::string_view amount);
    static std::string pictureOf(std::string_view kind);

    const PassTrack type;
};
