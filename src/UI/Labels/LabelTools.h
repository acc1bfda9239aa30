#pragma once

#include "engine/text/Label.h"

#include <optional>

/// Texts that have to fit. A text that only has to stay within a width needs none of this: see
/// Label::shrinkToWidth.
namespace LabelTools {

/// An icon or a text, and a label beside it, together in the middle of their parent, smaller when they are
/// wider than `maxWidth`. The labels' boxes follow their texts.
void adaptForTwoElement(Node& icon, Label& label, float maxWidth, float maxScale = 1, float gap = 10);

/// Shows the text, and when it is wider than `maxWidth` only as much of its beginning as fits in
/// `shownWidth`, with "..." behind it.
void setLabelWithMaxWidth(Label& label, const std::string& text, float maxWidth, float shownWidth);
/// Scales the label so that its present text fits the width, to `maxScale` at most. Returns the scale.
float shrinkLabel(Label& label, float maxWidth, float maxScale);
/// Gives the empty label the scale at which the whole number will fit, so that it keeps one size while the
/// number counts up to it.
void setSpeicalLabelScale(Label& label, double value, float maxWidth, std::optional<float> scale = {});
/// Scales the label so that it is as wide as asked, but not larger than these scales.
void adjustLabelByWidth(Label& label, float max_width, float max_scale_X = 1,
                        std::optional<float> max_scale_Y = {});

/// A text wider than `width` runs sideways through a window of that width; others stand still, in its middle
/// when asked. Set the text first.
void createSlideName(Label& label, float width, bool need_mid = false);

} // namespace LabelTools
