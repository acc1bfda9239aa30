#pragma once

#include <string>

/// Certificates of the local servers: their own authority, and a certificate for this machine signed by it.
/// They never expire. They are created when one is missing or doesn't fit the others, in a folder that only
/// its owner can read.
struct Certificates {
    /// Throws when the folder can't be written.
    explicit Certificates(const std::string& folder);

    // Files in PEM.
    std::string authority;  // what clients trust
    std::string chain, key; // the server's certificate chain and private key
};
