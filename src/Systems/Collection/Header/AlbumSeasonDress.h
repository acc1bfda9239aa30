#pragma once

#include "engine/scene/Node.h"

/// Dresses the album in the running season's skin: background, board, buttons, decorations, the places of the
/// header's widgets, and the countdown to the season's end. What the skin lacks stays as the layout has it.
void handleSeason(Node& albumRoot, Node& taskNode);
/// To be called again when the next season has begun.
void countToSeasonEnd(Node& header);
