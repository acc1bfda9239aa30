#pragma once

#include <string>

struct x509_store_st;

/// The trusted certificate authorities: the system's, and those that a run adds. Loading takes longer than a
/// frame, so it runs in its own thread.
namespace Authorities {

/// Also trusts the authorities in this PEM file. Call it again when the file has changed.
void trust(const std::string& file);
/// False while they are loading; the first call starts the loading.
bool areRead();
/// The certificate store for connections; blocks until it is loaded.
x509_store_st* store();

} // namespace Authorities
