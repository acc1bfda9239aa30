/*
 * Adds a width limit and an empty zero to LabelNumRoll, whose rolling it uses unchanged.
 */
#include "src/UI/Labels/LabelNumRoll3.h"

LabelNumRoll3& LabelNumRoll3::of(Label& label)
{
    auto* roll = label.component<LabelNumRoll3>();
    return roll ? *roll : label.attach(std::make_shared<LabelNumRoll3>());
}

void LabelNumRoll3::nrInit(double beginNum, int secFrame, Parser parser, Observer valueFunc, float maxWidth,
                           float maxScale)
{
    LabelNumRoll::nrInit(beginNum, secFrame, std::move(parser), std::move(valueFunc));
    maxWidth_ = maxWidth;
    maxScale_ = maxScale;
    // The base nrInit() shows nothing, so the first text appears here, once the limits are set.
    nrSetCurValue(beginNum);
}

void LabelNumRoll3::nrSetCurValue(double value, const Parser& parser)
{
    // For 0 the empty text wins even over a given parser.
    LabelNumRoll::nrSetCurValue(value, value == 0 ? Parser([](double) { return ""; }) : parser);
}
