#pragma once

#include "src/Controllers/Download/DownloadTypes.h"

#include <map>
#include <string>

/// Publishes packs as clients fetch them. Below its folder lie
///
///     served/    what the resource server serves: of each pack the full zip of its newest content, the
///                differences that lead there from its last ones, and the version file with their digests
///     program/   what a device has before any download: the packs shipped with the program, and the tables
///                "Controllers/DownloadConfig" and "ResVersion"
///     whole/     the tables of a program that ships every pack
class PackPublisher {
public:
    struct Pack {
        Res res;
        std::string folder;                       // on the device, when it is not the pack's own
        std::map<std::string, std::string> files; // name in the pack -> path
        Value settings = Value::table();          // what else the table says of it
        bool isShipped = false;
    };

    /// Continues from the builds already in the folder.
    explicit PackPublisher(std::string folder);

    /// Returns true when the pack's content is new.
    bool publish(const Pack& pack);
    /// Writes the tables, listing only the packs that this object published.
    void writeTables() const;

private:
    struct Content {
        std::map<std::string, std::string> files;
        Value digests = Value::table(); // by name
        std::string commit, list;
    };
    static Content read(const Pack& pack);
    static std::string versionFile(const Content& content)
    {
        return "z_version/" + content.commit + ".version";
    }
    Value olderBuilds(const Value& known, const std::string& commit) const;
    Value build(const Pack& pack, const Content& content, int version, const Value& older) const;
    std::string zip(const Content& content, const Value& since, const std::string& name) const;
    void ship(const Pack& pack, const Content& content) const;
    void writeTable(const std::string& program, bool isWhole) const;

    std::string folder_;
    Value earlier_, published_ = Value::table(); // by the pack's unique name: {res, stamp, row, builds}
};
