#pragma once

#include <string>
#include <string_view>

/// Secrets that identify the player, in files that only their owner can read. Nothing here is ever logged.
namespace Credentials {

/// Returns "" when there is no such secret.
std::string read(std::string_view name);
/// The old secret stays when writing fails. An empty text removes it.
bool write(std::string_view name, std::string_view secret);
/// Moves a secret that lies in the device-wide store under this name here, and deletes it there.
void moveFromStore(const std::string& name);

} // namespace Credentials
