#pragma once

#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassControl.h"
#include "src/UI/Banner.h"

/// The main dialog outlasts its pass. From then on this is true, and tells the player why his tap does
/// nothing.
inline bool tellIfPassHasEnded(const BasePassControl& pass)
{
    if (pass.isEmptyData()) Banner::show("This pass has ended. Your rewards wait in the Inbox.");
    return pass.isEmptyData();
}
