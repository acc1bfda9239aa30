#pragma once

#include "engine/scene/Node.h"

class RaroDozuvManager;

/// The Zezu Rerez icon at a theme's left edge, below the chest indicator. It shows whether the booster is on
/// and for how long, and opens the booster dialog. It starts slid out, and its manager removes it.
class RaroDozuvBar : public Node {
public:
    explicit RaroDozuvBar(RaroDozuvManager& manager);

    /// 1 while shown, 0 while slid out.
    int state() const { return isShown_ ? 1 : 0; }
    void slide(bool isShown);

private:
    void update(double seconds) override;
    void showBooster(bool isOn);
    void place();
    Vec2 restingPlace(bool isShown) const;

    RaroDozuvManager& manager_;
    Node& root_;
    bool isShown_ = false, isOn_ = false;
};
