#pragma once

#include "platform/Line.h"

/// Begins to connect over TLS. The server's certificate must name the host and come from an authority that
/// is trusted (Authorities).
std::unique_ptr<Line> openTlsLine(const std::string& host, int port);
