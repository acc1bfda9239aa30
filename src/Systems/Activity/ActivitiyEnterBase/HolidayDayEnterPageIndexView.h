#pragma once

#include "src/UI/CreatorUITools.h"

/// One page dot of a carousel. Its layout has the mark `root.check`.
class HolidayDayEnterPageIndexView : public Node {
public:
    explicit HolidayDayEnterPageIndexView(std::string_view uiPath)
    {
        CreatorUITools::getInstance().createUi(uiPath, *this);
        need("root.check").setZ(99);
        setCheck(false);
    }

    void setCheck(bool check) { need("root.check").setVisible(check); }
    bool getIsCheck() const { return need("root.check").isVisible(); }
};
