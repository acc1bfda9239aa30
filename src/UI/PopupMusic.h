#pragma once

#include "engine/scene/Node.h"

#include <string>

/// Music that popups and events bring along, and the music that comes back after them.
///
///     PopupMusic::playBgMusic(*this, "collection/sounds/Collection_BGM"); // when it opens
///     PopupMusic::recoverLastMusic(*this);                               // before it closes
namespace PopupMusic {

/// Plays the music, at once or after some seconds of silence. The previous music is remembered for the owner,
/// a dialog or a controller.
void playBgMusic(Object& owner, const std::string& music, double seconds = 0);
/// For a dialog that a player stays in: while it is open in a theme, whose own music pauses, the lobby's
/// plays.
void playInTheme(Node& dialog);
/// Restores the previous music. If there was none: silence, or the lobby's music after a popup in the lobby.
void recoverLastMusic(const Object& owner);
/// Restores the previous music, or plays the lobby's if there was none.
void newRecoverLastMusic(const Object& owner);

/// The music of the place where the player is, from its beginning.
void recoverBgm();

/// Resumes the theme's paused music. Unless a spin is running, it stays muted until the next spin.
void resumeThemeMusic(bool isSpinning);
/// Forgets the theme's music; call when the theme is left.
void clearLastThemeMusic();

} // namespace PopupMusic
