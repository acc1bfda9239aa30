#pragma once

#include "engine/core/Value.h"

/// The packs of a slot theme, asked about and fetched together. Nothing tells the end: listen for
/// EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS with the theme's id as `down_key`, and ask again.
namespace ThemeDownloads {

/// What the theme needs before it can be entered.
bool checkThemeLoadingImgAndCodeDownloadEnd(const Value& givenID);
void StartThemeLoadingImgAndCodeDownload(const Value& givenID);

/// All four: loading screens, art and sounds, lobby icon.
bool checkThemeAllResourceDownloadEnd(const Value& givenID);
/// Fetches those that are not complete.
void DownloadThemeCompleteResource(const Value& givenID);
void StartThemeDownload(const Value& givenID);
/// Before the lobby: they join the entrance downloads.
void ForceEntranceThemeDownload(const Value& givenID);

} // namespace ThemeDownloads
