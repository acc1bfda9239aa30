#pragma once

#include <string>

/// Tells the player which page his browser would open now.
void showPageNotice(const std::string& address);
