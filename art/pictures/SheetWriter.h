#pragma once

#include "art/Packing.h"

/// Writes pictures as one PNG, with a property list beside it that tells where each lies.
void writeSheet(std::vector<Piece> pieces, const std::string& plist);
