#pragma once

#include "art/Maker.h"

/// Every skeleton that a layout names, with the animations and skins asked for; what it shows is guessed from
/// names. Skeletons and animations that only code names have a line in the art table `art/<pack>.json`, which
/// may say everything else too:
///
///     "skeletons": {
///         "spines/reward/chest": {"animations": ["idle", "open", "opened"]},
///         "spines/title/spine": {"puppet": "title", "words": "YOU WIN", "size": [500, 120]},
///         "spines/main": {"animations": {"ani1": {"puppet": "rays"}, "ani2": {"puppet": "cub", "motion":
///         "act"}},
///                         "slots": ["coins"], "skins": ["blue"]},
///     }
///
/// Puppets are listed in the folder's sources; "thing" shows any `motif`. `slots` are places for nodes.
/// A skin that is not named after its colour says it: "skins": {"rare": "gold"}.
void makeSkeletons(Workshop& workshop);
