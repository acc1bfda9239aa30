#pragma once

#include "engine/text/Label.h"
#include "src/Common/Once.h"
#include "src/UI/Labels/RollingNumber.h"

/// Lets a label roll two numbers together that make one text, such as "12/40". See LabelNumRoll.
class LabelNumRoll2 : public NumberRoll {
public:
    using Parser = std::function<std::string(double, double)>;

    static LabelNumRoll2& of(Label& label);

    /// Shows both numbers.
    void nrInit(double beginNum1, double beginNum2, int secFrame, Parser parser);
    /// Ignored while a roll runs: stop that one first. With a duration of 0 the targets show at once, and the
    /// callback is not called.
    void nrStartRoll(double endNum1, double endNum2, double playDur, Once<> rollEnd = {});
    /// Ends the roll where it is, or at its targets, without calling its callback.
    void nrStopRoll();
    void nrOverRoll();
    void nrSetCurValue(double value1, double value2);

private:
    void tick() override;
    void show(double value1, double value2);

    RollingNumber first_, second_;
    Parser nrParserFunc;
    Once<> rollEnd_;
};
