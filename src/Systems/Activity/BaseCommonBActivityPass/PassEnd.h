#pragma once

#include "src/Systems/Activity/BaseCommonBActivityPass/PassTokens.h"
#include "src/UI/Banner.h"

/// A dialog may outlast its pass. From then on this is true, and tells the player why his tap does nothing.
inline bool tellIfPassHasEnded(const PassTokens& pass)
{
    if (pass.isEmptyData()) Banner::show("This pass has ended. Your rewards wait in the Inbox.");
    return pass.isEmptyData();
}
