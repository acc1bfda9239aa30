#pragma once

#include <string>

struct x509_store_st;

/// Whose certificates are trusted: the system's authorities, and those that a run adds. Reading them takes
/// longer than a frame may, so a thread of its own does it.
namespace Authorities {

/// Those of this file too, in PEM, from now on.
void trust(const std::string& file);
/// False while they are being read; the first question begins it.
bool areRead();
/// For connections; waits until they are read.
x509_store_st* store();

} // namespace Authorities
