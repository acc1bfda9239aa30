#pragma once

#include "engine/core/Object.h"
#include "engine/io/Http.h"

/// A zip package on a server, fetched when the version file beside it names another version than the one
/// installed here. That file holds the version in its first line, and in a line for each zip that leads to it
/// the zip's digest, as sha256sum writes it:
///
///     4f0c21aa97
///     9f86d081884c7d65...  inbox_4f0c21aa97_601.zip
///
/// What does not match its digest is never unpacked. The folder gets a package whole; a program killed in
/// between finds no version stored, and the next update brings all of it again.
class ZipPackage : public Object {
public:
    /// The error codes of an update. An HTTP failure is reported with its status instead.
    enum Code { NoNewVersion = 1, NotReceived, BadVersionFile, Forged, NotInstalled };

    ZipPackage(std::string zipAddress, std::string versionAddress, std::string folder);
    ~ZipPackage() override;

    /// These callbacks may destroy the package.
    std::function<void(int code)> onError;
    std::function<void(double percent, double received, double total)> onProgress;
    std::function<void()> onSuccess;
    void setConnectionTimeout(double seconds) { timeout_ = seconds; }

    void update();
    /// The next update brings the package again.
    void deleteVersion();

    /// For tests: so many seconds pass before what has arrived is unpacked, as on a slow disk.
    static inline double delay = 0;

    /// Where the device's store keeps the version installed from this version file; empty text: none.
    static std::string versionKey(const std::string& versionAddress);

private:
    void onVersionFile(const Http::Reply& reply);
    void fetch();
    void install();
    void unpack();
    void end(int code);

    std::string zipAddress_, versionAddress_, folder_;
    std::string archive_, staging_; // paths used during an update
    std::string version_, digest_;  // from the server's version file
    double timeout_ = 15;
    Http::Id transfer_ = 0;
};
