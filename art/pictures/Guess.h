#pragma once

#include "art/pictures/Picture.h"

/// Fills in what no art table says about a picture, from its name, its size and where it is used.
void guess(Picture& picture);
