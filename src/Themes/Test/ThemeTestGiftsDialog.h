#pragma once

#ifdef VEXA_QA

#include "src/UI/Popup/CreatorNode.h"

/// Lists what a tester can ask for; the next spin brings it. Closes with true once the server has agreed.
class ThemeTestGiftsDialog : public CreatorNode {
public:
    explicit ThemeTestGiftsDialog(int themeid);
};

#endif
