/*
 * Turns an optional number into text by its options and shows it in a label that it adds to itself
 * on construction.
 */
#include "src/UI/Labels/NumberFont.h"

#include "src/Common/FONTS.h"
#include "src/UI/Labels/LabelMaker.h"

NumberFont::NumberFont(const std::string& font, std::optional<double> n, Options options)
    : options_(std::move(options)), font_(add(LabelMaker::create(font, "", options_.fontSize)))
{
    setString(n);
}

const std::string& NumberFont::setString(std::optional<double> n)
{
    font_.setText(n ? textOf(*n) : "");
    return font_.text();
}

std::string NumberFont::textOf(double n) const
{
    // A positive count wins over isNormal, and neither of these forms gets prev.
    if (options_.formatCount > 0) return FONTS::formatByCount4(n, options_.formatCount, true);
    if (options_.isNormal) return FONTS::int2String(n);
    return options_.prev + FONTS::format(n, options_.showAll);
}
