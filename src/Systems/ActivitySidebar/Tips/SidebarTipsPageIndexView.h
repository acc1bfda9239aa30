/*
 * Builds one page dot from its layout, with the visibility of the check node as the only record of
 * whether it is current.
 */
#pragma once

#include "src/UI/CreatorUITools.h"

/// One dot of the row below the tips.
class SidebarTipsPageIndexView : public Node {
public:
    SidebarTipsPageIndexView()
    {
        CreatorUITools::getInstance().createUi("sidebar/ui/tips_point_index", *this);
        setSize(need("root").size());
    }

    void setCheck(bool isCurrent) { need("root.check").setVisible(isCurrent); }
    bool getIsCheck() const { return need("root.check").isVisible(); }
};
