#pragma once

#include "art/Maker.h"

/// Sound effects and music. An art table `art/<pack>.json` has a line for each, with names relative to the
/// pack and without ".mp3", and the recipe that makes it:
///
///     "sounds": {
///         "sounds/chest_open": "chest",
///         "sounds/count_fast": {"recipe": "count", "seconds": 0.9, "pitch": 5, "decibels": -2},
///     }
///
/// The fields are those of `sounds::Order`.
void makeSounds(Workshop& workshop);
