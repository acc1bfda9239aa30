#pragma once

#include "art/Maker.h"

/// All pictures that layouts, art tables and drawings name, as files and sheets.
void makePictures(Workshop& workshop);
