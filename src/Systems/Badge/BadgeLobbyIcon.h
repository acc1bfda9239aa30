#pragma once

#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"

/// The lobby's way to the badges of all themes. Its red point counts the picks that wait.
class BadgeLobbyIcon : public BaseTipItem {
public:
    BadgeLobbyIcon();
    void on_enter_btn_clicked() override;

private:
    static int countWaiting();
};
