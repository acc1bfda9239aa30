/*
 * Turns sets of files into versioned zips, with differences from earlier builds, and keeps a
 * record in published.json to tell what has changed. publish() compares a cheap stamp first and
 * reads the files only when it differs. Then read() digests them, olderBuilds() drops what has
 * aged out, build() writes the zips and ship() the unpacked copy. The results gather in
 * published_, from which writeTables() writes the tables and the record for the next run. So a run
 * has to publish all its packs before writeTables(): one left out is missing from the record too.
 */
#include "tools/packages/PackPublisher.h"

#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/io/ContentList.h"
#include "engine/io/Files.h"
#include "engine/io/Zip.h"
#include "platform/Device.h"
#include "src/Controllers/Download/DownloadConfig.h"
#include "src/Controllers/Download/PackNames.h"

#include <filesystem>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

constexpr size_t kOlderBuilds = 2;   // that differences lead from
constexpr int kFirstVersion = 2;     // 1 has a meaning of its own
constexpr const char* kFormat = "2"; // of what is published; another one makes all of it anew

void write(const std::string& path, std::string_view content)
{
    if (!Files::writePath(path, content)) throw std::runtime_error("cannot write " + path);
}

/// Changes when a file does, without reading it.
std::string stampOf(const PackPublisher::Pack& pack)
{
    // Folder, settings and shipping count as well, since they alter the table row or the unpacked
    // copy when no file has changed.
    std::string facts = kFormat + pack.folder + json::write(pack.settings) + (pack.isShipped ? "+" : "-");
    for (const auto& [name, path] : pack.files) {
        auto time = fs::last_write_time(path).time_since_epoch().count();
        facts += name + " " + std::to_string(fs::file_size(path)) + " " + std::to_string(time) + "\n";
    }
    return Digest::md5(facts);
}

} // namespace

PackPublisher::PackPublisher(std::string folder) : folder_(std::move(folder))
{
    // Without a record, as on a first run, nothing is known and each pack counts as new.
    earlier_ = json::parse(Files::readPath(folder_ + "/published.json").value_or("{}")).value;
}

// Loads the files and derives the commit: the first ten hex digits of an MD5 over their names and
// digests. The map is sorted by name, so the same files give the same commit.
PackPublisher::Content PackPublisher::read(const Pack& pack)
{
    Content content;
    std::string all = kFormat;
    for (const auto& [name, path] : pack.files) {
        auto file = Files::readPath(path);
        if (!file) throw std::runtime_error("cannot read " + path);
        std::string digest = Digest::md5(*file);
        content.files[name] = std::move(*file);
        content.digests.set(name, digest);
        all += name + " " + digest + "\n";
    }
    // tf.ver is added after this and has no part in the commit; another text for it needs another
    // kFormat to reach packs already published.
    content.commit = Digest::md5(all).substr(0, 10);
    content.files["tf.ver"] = "png"; // the texture format
    content.digests.set("tf.ver", Digest::md5("png"));
    // The list covers tf.ver but not itself; zip() and ship() add it under a name made from the
    // commit.
    content.list = ContentList::write(content.files);
    return content;
}

bool PackPublisher::publish(const Pack& pack)
{
    std::string name = DownloadConfig::uniqueName(pack.res), stamp = stampOf(pack);
    // Lists count from 1, and the newest build stands first.
    Value known = earlier_[name], newest = known["builds"][1];
    if (known["stamp"].text() == stamp) {
        // The old entry is carried over, or the tables would lose the pack.
        published_.set(name, known);
        return false;
    }
    Content content = read(pack);
    // Touched files or changed settings lead here with the same content, which keeps its version
    // number.
    bool isNew = newest["commit"].text() != content.commit;
    // New content after version 5 becomes 6, and the same content stays 5. With no build known it
    // is 1 + 1 = 2.
    int version = static_cast<int>(newest["version"].integer(kFirstVersion - 1)) + isNew;
    // Has to come before build(): it removes the served files of a build with this same commit,
    // whose names build() may use again.
    Value older = olderBuilds(known["builds"], content.commit);
    Value latest = build(pack, content, version, older);
    if (pack.isShipped) ship(pack, content);

    Value row = pack.settings.deepCopy();
    for (const char* field : {"version", "latest_version", "zip_size", "old_versions"})
        row.set(field, latest[field]);
    if (pack.isShipped) row.set("pkg_versions", latest["old_versions"]);
    if (!pack.folder.empty()) row.set("unzip_dir", Value::list({DOWNLOAD_TYPE::SYSTEM, pack.folder}));
    older.insert(1, latest);
    published_.set(name, {{"type", DownloadConfig::typeName(pack.res.type)},
                          {"key", pack.res.key},
                          {"stamp", stamp},
                          {"isShipped", pack.isShipped},
                          {"row", row},
                          {"builds", older}});
    return isNew;
}

/// The latest builds with another content, the newest first. Files of the others are no longer served.
Value PackPublisher::olderBuilds(const Value& known, const std::string& commit) const
{
    // With builds C, B and A known and D new, C and B stay and A loses its files. A known build
    // with the new commit goes too, as no difference leads from it.
    Value older = Value::table();
    for (const Value& build : known.list()) {
        if (build["commit"].text() != commit && older.length() < kOlderBuilds) {
            older.add(build);
            continue;
        }
        for (const Value& file : build["served"].list())
            Files::removePath(folder_ + "/served/" + file.text());
    }
    return older;
}

// Writes the full zip, a difference for each older build, and the version file: first the commit,
// then a line for each zip with its SHA-256 digest and file name.
Value PackPublisher::build(const Pack& pack, const Content& content, int version, const Value& older) const
{
    RES_CONFIG entry;
    entry.latest_version = content.commit;
    Value served = Value::table(), differences = Value::table();
    std::string versionFile = content.commit + "\n";
    auto add = [&](const Value& since) {
        std::string from = since["commit"].text();
        std::string path = zip(content, since["digests"], packNames::zip(pack.res, entry, version, from));
        versionFile += Digest::sha256File(path) + "  " + fs::path(path).filename().string() + "\n";
        served.add(packNames::zip(pack.res, entry, version, from) + ".zip");
        return fs::file_size(path);
    };
    // An empty `since` has no digests to match, so every file goes in. Only this size becomes
    // zip_size; those of the differences are kept by the commit they start from.
    auto size = add({});
    for (const Value& since : older.list()) differences.set(since["commit"], add(since));
    served.add(packNames::md5(pack.res, entry, version) + ".md5");
    write(folder_ + "/served/" + packNames::md5(pack.res, entry, version) + ".md5", versionFile);
    return {{"commit", content.commit}, {"latest_version", content.commit}, {"version", version},
            {"zip_size", size},         {"old_versions", differences},      {"digests", content.digests},
            {"served", served}};
}

/// What is new or differs since then, with the files that prove the version.
std::string PackPublisher::zip(const Content& content, const Value& since, const std::string& name) const
{
    std::map<std::string, std::string> files;
    for (const auto& [file, bytes] : content.files)
        if (!(since[file] == content.digests[file])) files[file] = bytes;
    files[versionFile(content)] = content.list;
    std::string path = folder_ + "/served/" + name + ".zip";
    if (!Zip::pack(files, path)) throw std::runtime_error("cannot write " + path);
    return path;
}

void PackPublisher::ship(const Pack& pack, const Content& content) const
{
    RES_CONFIG entry;
    if (!pack.folder.empty()) entry.unzip_dir = Res{DOWNLOAD_TYPE::SYSTEM, pack.folder};
    // File names are appended to this directly, so it has to end in a slash.
    std::string folder = folder_ + "/program/" + packNames::unzipFolder(pack.res, &entry);
    // Cleared first, so that a file no longer in the pack does not stay behind.
    Files::removePath(folder);
    auto files = content.files;
    files[versionFile(content)] = content.list;
    for (const auto& [file, bytes] : files) {
        write(folder + file, bytes);
        ContentList::seal(folder + file);
    }
}

void PackPublisher::writeTables() const
{
    writeTable("program", false);
    writeTable("whole", true);
    // Written last: when a table cannot be written, the old record stays and the changed packs are
    // made again on the next run.
    write(folder_ + "/published.json", json::write(published_));
}

// The table of packs lists all of them either way; `isWhole` decides whether all count as shipped
// or only those marked so.
void PackPublisher::writeTable(const std::string& program, bool isWhole) const
{
    Value packs = Value::table(), shipped = Value::table();
    for (const auto& [name, pack] : published_.fields()) {
        // A copy, which keeps in_apk out of the record.
        Value row = pack["row"].deepCopy();
        if (!packs.has(pack["type"])) packs.set(pack["type"], Value::table());
        packs[pack["type"]].set(pack["key"], row);
        if (!isWhole && !pack["isShipped"].boolean()) continue;
        row.set("in_apk", true);
        shipped.set(name, {{"download_type", pack["type"]},
                           {"download_key", pack["key"]},
                           {"version", row["version"]},
                           {"latest_version", row["latest_version"]}});
    }
    Value versions = {{std::to_string(Device::Profile().versionCode), shipped}};
    write(folder_ + "/" + program + "/Controllers/DownloadConfig.json", json::write(packs));
    write(folder_ + "/" + program + "/ResVersion.json", json::write(versions));
}
