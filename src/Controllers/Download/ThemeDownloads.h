#pragma once

#include "engine/core/Value.h"

/// Checks and downloads the packs of a slot theme together. There is no completion callback: listen for
/// EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS with the theme's id as `down_key`, and check again.
namespace ThemeDownloads {

/// Whether the packs needed to enter the theme are installed.
bool checkThemeLoadingImgAndCodeDownloadEnd(const Value& givenID);
void StartThemeLoadingImgAndCodeDownload(const Value& givenID);

/// Whether all four packs are installed: loading screens, art and sounds, lobby icon.
bool checkThemeAllResourceDownloadEnd(const Value& givenID);
/// Downloads the theme's incomplete packs.
void DownloadThemeCompleteResource(const Value& givenID);
void StartThemeDownload(const Value& givenID);
/// Adds the theme's packs to the entrance downloads, which precede the lobby.
void ForceEntranceThemeDownload(const Value& givenID);

} // namespace ThemeDownloads
