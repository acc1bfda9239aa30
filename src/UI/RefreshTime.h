#pragma once

class Node;

/// Pushes EVENTNAMES::HEADER::REFRESH_TIME {current_time} every second for as long as the node lives, also
/// while a dialog has paused its scene. The header runs it; a scene without a header runs its own.
void runRefreshTimeAction(Node& node);
