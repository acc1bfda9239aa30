#pragma once

#include "art/Maker.h"

/// All fonts that layouts and art tables name. TrueType fonts are copies of installed ones; bitmap fonts are
/// drawn. A table's `fonts` may say more, with names relative to the pack:
///
///     "fonts": {
///         "Heavy.ttf": {"from": "Lato-Heavy.ttf"},
///         "win.fnt": {"style": "gold", "size": 60, "letters": "0123456789,."},
///     }
///
/// `style` is a finish, and `rim` another one for the line around white letters on a button of that colour.
/// Without `letters` a bitmap font has all of ASCII.
void makeFonts(Workshop& workshop);
