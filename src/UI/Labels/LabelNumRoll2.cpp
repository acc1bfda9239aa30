#include "src/UI/Labels/LabelNumRoll2.h"

#include <cmath>

LabelNumRoll2& LabelNumRoll2::of(Label& label)
{
    auto* roll = label.component<LabelNumRoll2>();
    return roll ? *roll : label.attach(std::make_shared<LabelNumRoll2>());
}

void LabelNumRoll2::nrInit(double beginNum1, double beginNum2, int secFrame, Parser parser)
{
    nrSecFrame = secFrame;
    nrParserFunc = std::move(parser);
    nrSetCurValue(beginNum1, beginNum2);
}

void LabelNumRoll2::nrStartRoll(double endNum1, double endNum2, double playDur, Once<> rollEnd)
{
    if (isRolling()) return;
    if (playDur <= 0) return nrSetCurValue(endNum1, endNum2);
    double steps = std::ceil(playDur * nrSecFrame);
    first_.aim(endNum1, steps);
    second_.aim(endNum2, steps);
    rollEnd_ = std::move(rollEnd);
    startRoll();
}

void LabelNumRoll2::nrStopRoll()
{
    endRoll();
    rollEnd_ = {};
}

void LabelNumRoll2::nrOverRoll()
{
    nrStopRoll();
    show(first_.end, second_.end);
}

void LabelNumRoll2::nrSetCurValue(double value1, double value2)
{
    first_.set(value1);
    second_.set(value2);
    show(value1, value2);
}

void LabelNumRoll2::tick()
{
    if (first_.hasArrived() && second_.hasArrived()) {
        endRoll();
        auto rollEnd = std::exchange(rollEnd_, {});
        return rollEnd();
    }
    first_.step();
    second_.step();
    show(first_.value, second_.value);
}

void LabelNumRoll2::show(double value1, double value2)
{
    static_cast<Label&>(node()).setText(nrParserFunc(value1, value2));
}
