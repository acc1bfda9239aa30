/*
 * Rolls two numbers with one tick and joins them into one text through the parser. There is no
 * default parser, so nrInit() with a parser has to come before the calls that show text. Unlike
 * LabelNumRoll, a start during a roll changes nothing, not even the targets.
 */
#include "src/UI/Labels/LabelNumRoll2.h"

#include <cmath>

LabelNumRoll2& LabelNumRoll2::of(Label& label)
{
    auto* roll = label.component<LabelNumRoll2>();
    return roll ? *roll : label.attach(std::make_shared<LabelNumRoll2>());
}

void LabelNumRoll2::nrInit(double beginNum1, double beginNum2, int secFrame, Parser parser, float maxWidth,
                           float maxScale)
{
    nrSecFrame = secFrame;
    nrParserFunc = std::move(parser);
    maxWidth_ = maxWidth;
    maxScale_ = maxScale;
    // Comes last, since it already shows a text with the parser and limits set above.
    nrSetCurValue(beginNum1, beginNum2);
}

void LabelNumRoll2::nrStartRoll(std::optional<double> beginNum1, std::optional<double> beginNum2,
                                double endNum1, double endNum2, double playDur, Once<> rollEnd,
                                Observer valueFunc)
{
    if (isRolling()) return;
    if (playDur <= 0) return nrSetCurValue(endNum1, endNum2);
    // Sets and shows the begin values before aiming, so that both rolls set out from them.
    nrSetCurValue(beginNum1.value_or(first_.value), beginNum2.value_or(second_.value));
    // Both numbers get the same count of steps, rounded up, so they arrive together: 0.5 seconds
    // at 25 ticks a second gives 13.
    double steps = std::ceil(playDur * nrSecFrame);
    first_.aim(endNum1, steps);
    second_.aim(endNum2, steps);
    auto tick = [this, valueFunc] {
        if (first_.hasArrived() && second_.hasArrived()) return false;
        first_.step();
        second_.step();
        showText(nrParserFunc(first_.value, second_.value));
        if (valueFunc) valueFunc(first_.value, second_.value);
        return true;
    };
    startRoll(tick, std::move(rollEnd));
}

void LabelNumRoll2::nrOverRoll()
{
    // Stops first, so that no later tick writes over the targets.
    nrStopRoll();
    showText(nrParserFunc(first_.end, second_.end));
}

void LabelNumRoll2::nrSetCurValue(double value1, double value2, const Parser& parser)
{
    first_.set(value1);
    second_.set(value2);
    showText((parser ? parser : nrParserFunc)(value1, value2));
}
