#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Activity/Generic/ActivityLook.h"

/// Gives the node `root` of the layout "activity_common/ui/dialog" an event's colours, motifs, title and
/// line. Another call replaces them.
void dressActivityDialog(Node& root, const ActivityLook& look);
/// The same for the taller layouts of offers, which have the motif beside the title.
void dressOfferDialog(Node& root, const ActivityLook& look);

/// The pieces that an event's posters and dialogs are put together from.
namespace ActivityDress {

/// Fills a box around the parent's origin with the season's colours and with rays from `lightAt`. Its corners
/// are square, to be hidden below a frame.
void addBackdrop(Node& parent, const ActivityLook& look, Size size, Vec2 lightAt, float lightRadius);
/// The motif, `size` wide and breathing, with the second one at its foot.
void addMotifs(Node& parent, const ActivityLook& look, Vec2 center, float size);
/// The head of a dialog whose contents need the room: the motif, its middle at `y`, and the title beside it,
/// up to `right`.
void addHead(Node& parent, const ActivityLook& look, float y, float right = 237);
/// The title on up to three lines, as large as fits into the box.
void addTitle(Node& parent, const ActivityLook& look, Vec2 center, Size box);

} // namespace ActivityDress
