/*
 * Unpacks, installs and writes zip archives with libzip. unpack() empties the folder and takes the
 * entries one by one, each checked by name and kind before it is written; the first fault ends the
 * run and removes the folder. moveOver() renames such a folder's content into place between two
 * flushes of the disk. Faults travel upwards as texts, where an empty one means success.
 */
#include "engine/io/Zip.h"

#include "engine/core/Log.h"
#include "engine/core/Workers.h"
#include "engine/io/ContentList.h"
#include "engine/io/Files.h"

#include <zip.h>

#include <cerrno>
#include <cstdio>
#include <filesystem>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;
using Entry = std::unique_ptr<zip_file_t, decltype(&zip_fclose)>;
using Output = std::unique_ptr<FILE, int (*)(FILE*)>;

// The upper 16 bits of the attributes hold the Unix mode: 0xA1FF0000 gives 0xA1FF, masked 0xA000,
// a symbolic link, which is refused. Kind 0 passes, for archives that carry no Unix mode.
bool isPlain(zip_t* zip, zip_uint64_t place)
{
    zip_uint8_t system = 0;
    zip_uint32_t attributes = 0;
    zip_file_get_external_attributes(zip, place, 0, &system, &attributes);
    uint32_t kind = (attributes >> 16) & S_IFMT;
    return kind == 0 || kind == S_IFREG || kind == S_IFDIR;
}

// What is left shrinks by the bytes that really come out, over all entries of an archive, whatever
// sizes it claims. With 100000 left, a full buffer of 65536 leaves 34464, and a second one is
// refused before it is written.
std::string copy(zip_file_t* entry, FILE* output, uint64_t& left)
{
    char buffer[1 << 16];
    while (true) {
        zip_int64_t size = zip_fread(entry, buffer, sizeof buffer);
        if (size < 0) return "is damaged";
        if (size == 0) return {};
        if (static_cast<uint64_t>(size) > left) return "makes the package too large";
        left -= static_cast<uint64_t>(size);
        if (fwrite(buffer, 1, static_cast<size_t>(size), output) != static_cast<size_t>(size))
            return "cannot be written";
    }
}

std::string unpackEntry(zip_t* zip, zip_uint64_t place, const std::string& name, const std::string& folder,
                        uint64_t& left)
{
    if (!Files::isSafeName(name)) return "leaves its folder";
    if (!isPlain(zip, place)) return "is a link";
    std::string path = folder + "/" + name;
    std::error_code error;
    fs::create_directories(fs::path(path).parent_path(), error);
    // For "a/b/" the parent path is "a/b", so the folder itself has just been made.
    if (name.back() == '/') return {};
    Entry entry(zip_fopen_index(zip, place, 0), zip_fclose);
    if (!entry) return "is damaged";
    Output output(fopen(path.c_str(), "wbx"),
                  fclose); // "x": the folder was empty, so what exists is a double
    if (!output) return errno == EEXIST ? "comes twice" : "cannot be written";
    std::string fault = copy(entry.get(), output.get(), left);
    // Buffered bytes may fail to be written only now, so the result of closing counts. release()
    // keeps the pointer from closing the file again.
    if (fclose(output.release()) != 0 && fault.empty()) return "cannot be written";
    ContentList::seal(path);
    return fault;
}

/// Waits until all that was written to the folder's disk is there, and not only in the system's memory. That
/// is many times as fast as one file after the other.
void flush(const fs::path& folder)
{
    int file = open(folder.c_str(), O_RDONLY | O_CLOEXEC);
    int reason = syncfs(file) == 0 ? 0 : errno;
    close(file);
    if (reason != 0) throw fs::filesystem_error("cannot flush", folder, {reason, std::generic_category()});
}

/// What is not there yet moves at once, with all that is in it.
void moveOver(const fs::path& from, const fs::path& to)
{
    // The status is that of a link itself, not of its target: a link where a folder should go is
    // replaced and not entered.
    fs::file_status old = fs::symlink_status(to);
    bool isFolder = fs::is_directory(from);
    if (isFolder && fs::is_directory(old)) {
        // Gathered first, since the renames change the folder that is being listed.
        std::vector<fs::path> entries;
        for (const auto& entry : fs::directory_iterator(from)) entries.push_back(entry.path());
        for (const fs::path& entry : entries) moveOver(entry, to / entry.filename());
        return;
    }
    // A rename replaces a file by a file in one step, but not a file by a folder or the reverse;
    // only then the old one goes first.
    if (fs::exists(old) && (isFolder || fs::is_directory(old))) fs::remove_all(to);
    fs::rename(from, to);
}

/// Pictures and sounds would not get smaller.
bool isCompressed(const std::string& name)
{
    return name.ends_with(".png") || name.ends_with(".jpg") || name.ends_with(".mp3") ||
           name.ends_with(".ogg");
}

} // namespace

std::string Zip::unpack(const std::string& archive, const std::string& folder, uint64_t most)
{
    Files::removePath(folder);
    int code = 0;
    Archive zip(zip_open(archive.c_str(), ZIP_RDONLY, &code), zip_discard);
    if (!zip) return "not a zip archive";
    zip_int64_t count = zip_get_num_entries(zip.get(), 0);
    if (count > kMostEntries) return "too many entries";
    std::error_code error;
    fs::create_directories(folder, error);
    for (zip_uint64_t place = 0; place < static_cast<zip_uint64_t>(count); ++place) {
        const char* name = zip_get_name(zip.get(), place, 0);
        std::string fault = unpackEntry(zip.get(), place, name ? name : "", folder, most);
        if (fault.empty()) continue;
        Files::removePath(folder);
        return "entry \"" + std::string(name ? name : "") + "\" " + fault;
    }
    return {};
}

void Zip::unpack(const std::string& archive, const std::string& folder, Done done, uint64_t most)
{
    auto error = std::make_shared<std::string>();
    // The worker writes the text and the callback reads it afterwards, so both share it beyond the
    // end of this call.
    Workers::shared().run([=] { *error = unpack(archive, folder, most); },
                          [error, done = std::move(done)] {
                              if (done) done(*error);
                          });
}

bool Zip::moveOver(const std::string& from, const std::string& to)
{
    fs::path target = to;
    if (!target.has_filename()) target = target.parent_path(); // it ended with a "/"
    try {
        fs::create_directories(target.parent_path());
        // The contents must be on the disk before the renames, or a power cut could leave new
        // names on data that never arrived. The second flush secures the renames.
        flush(from);
        ::moveOver(from, target);
        flush(target.parent_path());
    } catch (const fs::filesystem_error& error) {
        logs::warn(std::string("cannot move a package: ") + error.what());
        return false;
    }
    Files::removePath(from);
    return true;
}

bool Zip::pack(const std::map<std::string, std::string>& files, const std::string& path)
{
    std::error_code ignored;
    fs::create_directories(fs::path(path).parent_path(), ignored);
    int code = 0;
    Archive zip(zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &code), zip_discard);
    if (!zip) return false;
    // A fixed date, and the map's order by name, keep the bytes independent of when the archive is
    // packed.
    constexpr zip_uint16_t kFirstDay = 1 << 5 | 1; // 1 January 1980
    for (const auto& [name, content] : files) {
        // The buffer is not copied: libzip reads it in zip_close(), so the contents must live
        // until then.
        zip_source_t* source = zip_source_buffer(zip.get(), content.data(), content.size(), 0);
        zip_int64_t place = zip_file_add(zip.get(), name.c_str(), source, ZIP_FL_ENC_UTF_8);
        if (place < 0) {
            // The archive owns a source only once it has been added.
            zip_source_free(source);
            return false;
        }
        auto entry = static_cast<zip_uint64_t>(place);
        zip_file_set_dostime(zip.get(), entry, 0, kFirstDay, 0);
        if (isCompressed(name)) zip_set_file_compression(zip.get(), entry, ZIP_CM_STORE, 0);
    }
    // Success frees the archive, so the pointer must let go of it. After a failure it still exists
    // and is discarded.
    if (zip_close(zip.get()) != 0) return false;
    zip.release();
    return true;
}
