#pragma once

#include "art/Paper.h"
#include "art/pictures/Picture.h"

#include <string>
#include <vector>

/// Paints any picture by its role.
namespace picturePainter {

/// All roles that an art table may name.
std::vector<std::string> roles();
Paper paint(const Picture& picture);

} // namespace picturePainter
