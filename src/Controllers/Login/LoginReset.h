#pragma once

/// Before a login fills the client with a player's data, all that belonged to the one before ends.
namespace LoginReset {

void resetControl();

} // namespace LoginReset
