#pragma once

#include <string>

/// Tells the player which page his browser would open now. Of a page that publishes gift links, he gets the
/// day's. The web shop opens.
void showPage(const std::string& address);
