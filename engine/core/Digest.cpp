/*
 * Runs text or files through OpenSSL's digests and writes the result as hex. The blocking
 * functions share one path through Sum; the asynchronous ones call the blocking ones in a worker
 * and pass the result to the callback.
 */
#include "engine/core/Digest.h"

#include "engine/core/Workers.h"

#include <openssl/evp.h>

#include <cstdio>

namespace {

// One digest in the making: add() may be called repeatedly, hex() once, as it finishes the
// context.
class Sum {
public:
    explicit Sum(const EVP_MD* kind) : context_(EVP_MD_CTX_new(), EVP_MD_CTX_free)
    {
        EVP_DigestInit_ex(context_.get(), kind, nullptr);
    }
    void add(const char* bytes, size_t size) { EVP_DigestUpdate(context_.get(), bytes, size); }
    std::string hex()
    {
        unsigned char bytes[EVP_MAX_MD_SIZE];
        unsigned size = 0;
        EVP_DigestFinal_ex(context_.get(), bytes, &size);
        std::string text;
        for (unsigned i = 0; i < size; ++i) {
            // The high half goes first: 0xa5 gives 10 and 5, so "a5".
            text += "0123456789abcdef"[bytes[i] >> 4];
            text += "0123456789abcdef"[bytes[i] & 15];
        }
        return text;
    }

private:
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context_;
};

std::string ofText(const EVP_MD* kind, std::string_view text)
{
    Sum sum(kind);
    sum.add(text.data(), text.size());
    return sum.hex();
}

std::string ofFile(const EVP_MD* kind, const std::string& path)
{
    std::unique_ptr<FILE, int (*)(FILE*)> file(fopen(path.c_str(), "rb"), fclose);
    if (!file) return {};
    Sum sum(kind);
    // Reading in pieces keeps memory use the same for files of any size.
    char buffer[1 << 16];
    while (size_t size = fread(buffer, 1, sizeof buffer, file.get())) sum.add(buffer, size);
    // fread() returns 0 at the end and on an error alike. Without this check a half-read file
    // would get a digest.
    return ferror(file.get()) ? "" : sum.hex();
}

void inWorker(std::string (*work)(const std::string&), const std::string& path, Digest::Done done)
{
    // Shared, as the worker writes the text and the callback reads it afterwards.
    auto digest = std::make_shared<std::string>();
    Workers::shared().run([=] { *digest = work(path); },
                          [digest, done = std::move(done)] {
                              if (done) done(*digest);
                          });
}

} // namespace

std::string Digest::md5(std::string_view text)
{
    return ofText(EVP_md5(), text);
}

std::string Digest::sha256(std::string_view text)
{
    return ofText(EVP_sha256(), text);
}

std::string Digest::md5File(const std::string& path)
{
    return ofFile(EVP_md5(), path);
}

std::string Digest::sha256File(const std::string& path)
{
    return ofFile(EVP_sha256(), path);
}

void Digest::md5File(const std::string& path, Done done)
{
    // The parameter type of inWorker() picks the blocking overload here, not this one.
    inWorker(md5File, path, std::move(done));
}

void Digest::sha256File(const std::string& path, Done done)
{
    inWorker(sha256File, path, std::move(done));
}
