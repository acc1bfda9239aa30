#pragma once

#include "engine/text/Label.h"
#include "src/UI/Labels/NumberRoll.h"
#include "src/UI/Labels/RollingNumber.h"

#include <optional>

/// Lets a label roll two numbers together that make one text, such as "12/40". See LabelNumRoll.
class LabelNumRoll2 : public NumberRoll {
public:
    using Parser = std::function<std::string(double, double)>;
    using Observer = std::function<void(double, double)>;

    static LabelNumRoll2& of(Label& label);

    /// Shows both numbers. With a `maxWidth`, each text is scaled to fit it, to `maxScale` at most.
    void nrInit(double beginNum1, double beginNum2, int secFrame, Parser parser, float maxWidth = 0,
                float maxScale = 1);
    /// Rolls from the begin values, or from the current ones. Ignored while a roll runs: stop that one first.
    /// With a duration of 0 the targets show at once, and the callback is not called.
    void nrStartRoll(std::optional<double> beginNum1, std::optional<double> beginNum2, double endNum1,
                     double endNum2, double playDur, Once<> rollEnd = {}, Observer valueFunc = {});
    /// Ends the roll and shows its targets, without calling its callback.
    void nrOverRoll();
    /// `parser` is used for this call only.
    void nrSetCurValue(double value1, double value2, const Parser& parser = {});

private:
    RollingNumber first_, second_;
    Parser nrParserFunc;
};
