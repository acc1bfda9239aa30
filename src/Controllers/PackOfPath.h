#pragma once

#include "src/Controllers/DownloadConfig.h"

/// The pack that holds a resource file, by the path's folders.
Res packOfPath(const DownloadConfig& config, const std::string& path);
