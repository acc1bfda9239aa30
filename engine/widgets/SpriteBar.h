#pragma once

#include "engine/draw/ClipNode.h"
#include "engine/draw/NineSlice.h"
#include "engine/widgets/Gauge.h"

/// A nine-slice bar whose length follows a percentage, from left to right.
class SpriteBar : public Gauge {
public:
    SpriteBar();
    explicit SpriteBar(std::string_view picture, Rect insets = {});

    /// A bar without a size takes its picture's.
    void setPicture(std::string_view picture, Rect insets);
    /// The picture, as long as the share that is shown. What is added to it moves along.
    NineSlice& getProgressBar() const { return *bar_; }
    /// Moves the node into the bar, where it rides on the edge of what is shown and is cut off at the bar's
    /// ends. The offset is measured from the middle of that edge.
    void changeIntoClip(Node& node, Vec2 offset = {});
    /// The length at 100 percent.
    void setSize(Size size) override;

protected:
    void changed() override;

private:
    std::shared_ptr<NineSlice> bar_;
    std::shared_ptr<ClipNode> clip_;
    Handle<Node> rider_;
    Vec2 riderOffset_;
};
