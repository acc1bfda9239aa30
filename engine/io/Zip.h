#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

/// Zip packages: unpacked into a staging folder, checked there by the caller, then moved into place.
namespace Zip {

constexpr uint64_t kMost = 1ull << 30;
constexpr int kMostEntries = 20'000; // the largest package has some hundreds

/// Unpacks into the folder, which is emptied first. Returns an error text, "" on success. It fails, leaving
/// nothing behind, on an entry that escapes the folder, is a link, a duplicate or damaged, or takes the total
/// over `most` bytes. One with more than kMostEntries is not even begun. For use in a worker.
std::string unpack(const std::string& archive, const std::string& folder, uint64_t most = kMost);
/// Asynchronous form: unpacks in a worker, and the callback runs in the frame loop.
using Done = std::function<void(const std::string& error)>;
void unpack(const std::string& archive, const std::string& folder, Done done, uint64_t most = kMost);

/// Moves each file below `from` over its namesake below `to`; other files there stay, and `from` is gone
/// afterwards. Each file is old or new at any moment, and all is on the disk at the end. A move that was cut
/// short is mended by doing all again. For workers too; the frame loop calls Files::forgetFound() afterwards.
bool moveOver(const std::string& from, const std::string& to);

/// Writes an archive of name -> content. The same files give the same bytes.
bool pack(const std::map<std::string, std::string>& files, const std::string& path);

} // namespace Zip
