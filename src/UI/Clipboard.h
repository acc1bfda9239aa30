#pragma once

#include <string>

namespace Clipboard {

/// Copies the text. iOS and Mac don't confirm a copy themselves, so there a picture shows for a second.
/// Not used yet; see docs/waiting.md.
void doCopyTextToSystem(const std::string& text);

} // namespace Clipboard
