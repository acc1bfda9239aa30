#pragma once

#include "art/Maker.h"

/// Every particle file that a layout names, with a picture beside it. What streams is guessed from the file's
/// name. Files that only code names have a line in the art table `art/<pack>.json`, with the emitter's name:
///
///     "particles": {
///         "particles/big_win.plist": "coins",
///     }
void makeParticles(Workshop& workshop);
