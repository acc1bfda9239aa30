/*
 * Moves a RollingNumber one step per tick towards its target and writes each value to the label.
 * nrStartRoll() sets the target and starts the ticks only if none are running, so a running roll
 * picks up a new target through the shared number.
 */
#include "src/UI/Labels/LabelNumRoll.h"

#include "src/Common/FONTS.h"

#include <cmath>

LabelNumRoll& LabelNumRoll::of(Label& label)
{
    auto* roll = label.component<LabelNumRoll>();
    return roll ? *roll : label.attach(std::make_shared<LabelNumRoll>());
}

void LabelNumRoll::nrInit(double beginNum, int secFrame, Parser parser, Observer valueFunc)
{
    number_.set(beginNum);
    nrSecFrame = secFrame;
    nrParserFunc = std::move(parser);
    nrValueFunc = std::move(valueFunc);
}

void LabelNumRoll::nrStartRoll(std::optional<double> beginNum, double endNum, double playDur, Once<> rollEnd,
                               Observer valueFunc)
{
    if (beginNum) number_.value = *beginNum;
    // The duration becomes a number of steps: 1 second at 25 ticks a second gives 25.
    if (playDur > 0)
        number_.aim(endNum, std::ceil(playDur * nrSecFrame));
    else
        nrSetCurValue(endNum);
    if (isRolling()) return;
    show(number_.value);
    auto tick = [this, observer = valueFunc ? std::move(valueFunc) : nrValueFunc] {
        // Checked before stepping, so the roll ends one tick after the target was shown.
        if (number_.hasArrived()) return false;
        number_.step();
        show(number_.value);
        if (observer) observer(number_.value);
        return true;
    };
    startRoll(tick, std::move(rollEnd));
}

void LabelNumRoll::nrOverRoll()
{
    nrStopRoll();
    show(number_.end);
}

void LabelNumRoll::nrSetCurValue(double value, const Parser& parser)
{
    number_.set(value);
    if (parser)
        showText(parser(value));
    else
        show(value);
    // Calls a copy, so the observer may replace nrValueFunc through nrInit() while it runs.
    if (auto observer = nrValueFunc) observer(value);
}

void LabelNumRoll::show(double value)
{
    showText(nrParserFunc ? nrParserFunc(value) : FONTS::dealValueToRetString(value));
}
