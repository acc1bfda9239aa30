#pragma once

/// The popups in which the game speaks of itself: the connection, updates, packages, leaving.
namespace SystemPopups {

void install();

} // namespace SystemPopups
