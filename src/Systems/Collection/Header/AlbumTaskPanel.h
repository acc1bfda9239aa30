#pragma once

#include "engine/scene/Node.h"

/// The season's task in the album's header: its two bars, its prize, and the bonuses on the prize.
class AlbumTaskPanel : public Node {
public:
    /// Bubbles pop up in `tipNode`.
    explicit AlbumTaskPanel(Node& tipNode);

    /// A bar that has risen fills; one that has fallen jumps.
    void updateTaskNode() { showTask(true); }
    /// Pops the bubble of a running extra bonus, at most once.
    void showExtraTip();

private:
    void showTask(bool isAnimated);
    void showExtraBonus();
    void showDescription();
    void showPrize();
    void showBar(Node& bar, const std::string& kind, bool isAnimated);
    void bindTips();
    void fillExtraTip(Node& tip) const;
    void initRankNode();

    Node& tipNode_;
    bool showExtraTiped_ = false;
};
