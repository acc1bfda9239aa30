#pragma once

#include "src/UI/Labels/LabelNumRoll.h"

/// A LabelNumRoll that scales its label to fit a width, and shows an empty text when it is set to 0.
class LabelNumRoll3 : public LabelNumRoll {
public:
    static LabelNumRoll3& of(Label& label);

    /// Shows the number. With a `maxWidth`, each text is scaled to fit it, to `maxScale` at most.
    void nrInit(double beginNum = 0, int secFrame = 25, Parser parser = {}, Observer valueFunc = {},
                float maxWidth = 0, float maxScale = 1);
    void nrSetCurValue(double value, const Parser& parser = {}) override;
};
