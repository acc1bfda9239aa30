#pragma once

#include <functional>
#include <string>
#include <string_view>

/// Digests as lower-case hex text.
namespace Digest {

std::string md5(std::string_view text);
std::string sha256(std::string_view text);

/// The MD5 of a file by its full path, "" when it can't be read. Call it in a worker: large files take long.
std::string md5File(const std::string& path);
std::string sha256File(const std::string& path);

/// Asynchronous forms: the digest is computed in a worker, and the callback runs in the frame loop.
using Done = std::function<void(const std::string& digest)>;
void md5File(const std::string& path, Done done);
void sha256File(const std::string& path, Done done);

} // namespace Digest
