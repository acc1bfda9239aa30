#pragma once

#include "src/Common/Once.h"
#include "src/UI/CreatorUITools.h"

/// The tips panel's frame without pages or timers, for an owner that moves a bubble in and out by itself.
class ActivitySidebarTipParentNode : public Node {
public:
    ActivitySidebarTipParentNode()
    {
        CreatorUITools::getInstance().createUi("sidebar/ui/tips_parent_node", *this);
        forceHide();
    }

    void popUp(const Once<>& callback = {})
    {
        stopAll();
        setVisible(true);
        run(sequence(moveTo(kMove, {0, 0}), call([callback] { callback(); })));
    }
    void popNarrow(double wait = 0, const Once<>& callback = {})
    {
        run(sequence(delay(wait), moveTo(kMove, kOutside), hide(), call([callback] { callback(); })));
    }
    void forceHide()
    {
        stopAll();
        setPosition(kOutside);
        setVisible(false);
    }

private:
    static constexpr double kMove = 0.3;
    static constexpr Vec2 kOutside{235, 0};
};
