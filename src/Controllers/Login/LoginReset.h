#pragma once

/// Clears the previous player's state before a login loads new data.
namespace LoginReset {

void resetControl();
/// Drops the lobby footer's data.
void cleanAllDataInstance();

} // namespace LoginReset
