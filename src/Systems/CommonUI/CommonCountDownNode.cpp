/*
 * Builds the pill from its layout, puts a clock into it and leaves the counting to CountDownLabel.
 */
#include "src/Systems/CommonUI/CommonCountDownNode.h"

#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"

CommonCountDownNode::CommonCountDownNode()
{
    CreatorUITools::getInstance().createUi("commonUi/ui/count_down_node", *this);
    // Needs the layout above, and gives clock() the child that it looks up.
    ClockNode::addTo(need("clock_node"));
}

void CommonCountDownNode::updateWithTime(std::function<double()> secondsLeft, Once<> ended)
{
    CountDownLabel::start(time_label(), std::move(secondsLeft), std::move(ended));
}

void CommonCountDownNode::updateBg(std::string_view picture, Vec2 offset)
{
    bg().setPicture(picture);
    bg().setPosition(offset);
}
