#pragma once

#include "src/Controllers/Download/DownloadConfig.h"

/// The pack that holds a resource file, by the path's folders.
Res packOfPath(const DownloadConfig& config, const std::string& path);
