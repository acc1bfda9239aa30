#pragma once

#include <string>

/// Certificates of the servers at home: an authority of their own, and one for this machine's name that it
/// signed. They are made when they are missing or too old, in a folder of their own that only its owner can
/// read.
struct Certificates {
    /// Throws when the folder can't be written.
    explicit Certificates(const std::string& folder);

    // Files in PEM.
    std::string authority;  // what clients trust
    std::string chain, key; // what servers show, and its secret
};
