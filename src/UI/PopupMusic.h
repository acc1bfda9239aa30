#pragma once

#include "engine/core/Object.h"

#include <string>

/// Music that popups and events bring along, and the music that comes back after them.
///
///     PopupMusic::playBgMusic(*this, "collection/sounds/Collection_BGM"); // when it opens
///     PopupMusic::recoverLastMusic(*this);                               // before it closes
namespace PopupMusic {

/// At once or after some seconds; until then all music is silent. The owner, a dialog or a controller,
/// remembers the music before.
void playBgMusic(Object& owner, const std::string& music, double seconds = 0);
/// Without music to go back to, silence follows (or the lobby's music, after music of a popup in the lobby).
void recoverLastMusic(const Object& owner);
/// Without music to go back to, the lobby's follows.
void newRecoverLastMusic(const Object& owner);

/// The music of the place where the player is, from its beginning.
void recoverBgm();

/// A theme's music waits in silence until the theme goes on, and then for the next spin.
void resumeThemeMusic(bool isSpinning);
/// The theme was left.
void clearLastThemeMusic();

} // namespace PopupMusic
