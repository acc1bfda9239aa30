#pragma once

#include "src/Common/Once.h"

/// The popups that may follow the album when it closes. Each returns whether it has opened one.
namespace AlbumFollowUps {

/// An offer of cards that the player can still buy and has not seen for half an hour.
bool checkActPop();
/// The invitation to the players' group: after the first completed set, and as the album passes a half, 70 %
/// and 90 %. `closed` is only called when it has opened.
bool popSuperGroupDialog(const Once<Value>& closed);

} // namespace AlbumFollowUps
