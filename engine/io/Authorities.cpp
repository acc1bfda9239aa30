/*
 * Builds one OpenSSL certificate store from curl's default authority file and the files added by
 * trust(). The store is read in a thread of its own and shared through a future, which reading()
 * starts on first demand. trust() discards that future, so the next request reads everything
 * again.
 */
#include "engine/io/Authorities.h"

#include "engine/core/Log.h"

#include <curl/curl.h>
#include <openssl/ssl.h>

#include <algorithm>
#include <future>
#include <memory>
#include <vector>

namespace {

using TrustStore = std::shared_ptr<X509_STORE>;

struct State {
    std::vector<std::string> files; // beside the system's
    std::shared_future<TrustStore> reading;
};

State& state()
{
    static State state;
    return state;
}

std::string systemFile()
{
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> easy(curl_easy_init(), curl_easy_cleanup);
    char* file = nullptr;
    // curl owns this string, so it is copied before the handle is cleaned up.
    curl_easy_getinfo(easy.get(), CURLINFO_CAINFO, &file);
    return file ? file : "";
}

TrustStore read(const std::vector<std::string>& files)
{
    SSL_CTX_free(SSL_CTX_new(TLS_client_method())); // the first one takes long too
    TrustStore store(X509_STORE_new(), X509_STORE_free);
    // Chains are built from the store's certificates first, and may end at one that is not
    // self-signed.
    X509_STORE_set_flags(store.get(), X509_V_FLAG_TRUSTED_FIRST | X509_V_FLAG_PARTIAL_CHAIN);
    for (const std::string& file : files)
        if (X509_STORE_load_file(store.get(), file.c_str()) != 1) logs::warn("no authorities in " + file);
    return store;
}

std::shared_future<TrustStore>& reading()
{
    State& s = state();
    if (s.reading.valid()) return s.reading;
    // The thread gets its own list, so trust() can change the shared one meanwhile.
    auto files = s.files;
    files.push_back(systemFile());
    return s.reading = std::async(std::launch::async, read, files).share();
}

} // namespace

void Authorities::trust(const std::string& file)
{
    auto& files = state().files;
    if (std::ranges::count(files, file) == 0) files.push_back(file);
    // Dropped for a known file too, since its content may have changed. If a load is still
    // running, this waits for it to end.
    state().reading = {};
}

bool Authorities::areRead()
{
    return reading().wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

x509_store_st* Authorities::store()
{
    // The future keeps ownership, so the caller must not free the store, and should ask again
    // after trust().
    return reading().get().get();
}
