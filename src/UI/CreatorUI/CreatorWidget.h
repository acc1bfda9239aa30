#pragma once

#include "src/UI/CreatorUI/MRControllerBase.h"

/// Keeps its node's right edge `right` points left of its parent's. A parent without a size counts its own
/// position as its edge.
class CreatorWidget : public MRControllerBase {
public:
    void initUI() override { reload(); }
    void reload() override;
    void onEnter() override { reload(); }
};
