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
    if (playDur > 0)
        number_.aim(endNum, std::ceil(playDur * nrSecFrame));
    else
        nrSetCurValue(endNum);
    if (isRolling()) return;
    observer_ = valueFunc ? std::move(valueFunc) : nrValueFunc;
    rollEnd_ = std::move(rollEnd);
    show(number_.value);
    startRoll();
}

void LabelNumRoll::nrStopRoll()
{
    endRoll();
    rollEnd_ = {};
}

void LabelNumRoll::nrOverRoll()
{
    nrStopRoll();
    show(number_.end);
}

void LabelNumRoll::nrSetCurValue(double value)
{
    number_.set(value);
    show(value);
    if (auto observer = nrValueFunc) observer(value);
}

void LabelNumRoll::tick()
{
    if (number_.hasArrived()) {
        endRoll();
        auto rollEnd = std::exchange(rollEnd_, {});
        return rollEnd();
    }
    number_.step();
    show(number_.value);
    if (auto observer = observer_) observer(number_.value);
}

void LabelNumRoll::show(double value)
{
    constexpr double kShortFrom = 1e8;
    auto& label = static_cast<Label&>(node());
    label.setText(nrParserFunc ? nrParserFunc(value)
                               : FONTS::format(value, value < kShortFrom, value >= kShortFrom));
}
