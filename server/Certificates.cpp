/*
 * Provides a server certificate for this machine's own names, signed by a home-made authority, and
 * keeps both with the server's key in one folder. The constructor reuses the three files if they
 * fit together. Otherwise it makes all of them anew, since the authority's key is never stored and
 * cannot sign a replacement. Whoever trusted the old authority then has to trust the new one.
 */
#include "server/Certificates.h"

#include "engine/io/FileFault.h"
#include "engine/io/Files.h"
#include "engine/io/PrivateFolder.h"

#include <openssl/bio.h>
#include <openssl/err.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>

#include <filesystem>
#include <memory>
#include <stdexcept>

namespace {

// They hold whatever the machine's clock says, and however it is set later.
constexpr time_t kBegin = 0;
constexpr const char* kEnd = "99991231235959Z";

// Makes an OpenSSL release function the deleter of a unique_ptr, so that objects are also freed
// when check throws.
template <auto free>
struct Free {
    template <class T>
    void operator()(T* object) const
    {
        free(object);
    }
};
using Key = std::unique_ptr<EVP_PKEY, Free<EVP_PKEY_free>>;
using Certificate = std::unique_ptr<X509, Free<X509_free>>;
using Memory = std::unique_ptr<BIO, Free<BIO_free>>;

// The number is the oldest entry in OpenSSL's error queue for this thread.
void check(bool isGood)
{
    if (!isGood) throw std::runtime_error("certificates: " + std::to_string(ERR_get_error()));
}

void extend(X509* certificate, X509* issuer, int kind, const char* text)
{
    X509V3_CTX context;
    // The context lets "hash" find the certificate's own key, and "keyid" the identifier in its
    // issuer.
    X509V3_set_ctx(&context, issuer, certificate, nullptr, nullptr, 0);
    std::unique_ptr<X509_EXTENSION, Free<X509_EXTENSION_free>> extension(
        X509V3_EXT_conf_nid(nullptr, &context, kind, text));
    // X509_add_ext stores a copy, so `extension` still frees its own object.
    check(extension && X509_add_ext(certificate, extension.get(), -1));
}

/// Without an issuer it signs itself.
Certificate make(const char* name, EVP_PKEY* key, X509* issuer, EVP_PKEY* issuerKey)
{
    Certificate certificate(X509_new());
    uint64_t number = 0;
    check(certificate && RAND_bytes(reinterpret_cast<unsigned char*>(&number), sizeof number) == 1);
    // The field counts from 0: 2 means version 3, the one that has extensions.
    X509_set_version(certificate.get(), 2);
    // The shift clears the top bit, so the positive number fits in 8 bytes. It is random because
    // every authority made here has the same name, and issuer and number together should identify
    // one certificate.
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificate.get()), number >> 1);
    ASN1_TIME_set(X509_getm_notBefore(certificate.get()), kBegin);
    ASN1_TIME_set_string(X509_getm_notAfter(certificate.get()), kEnd);
    X509_set_pubkey(certificate.get(), key);
    X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate.get()), "CN", MBSTRING_UTF8,
                               reinterpret_cast<const unsigned char*>(name), -1, -1, 0);
    // A self-signed certificate takes its issuer name from its own subject, which must therefore
    // be set by now.
    X509* signer = issuer ? issuer : certificate.get();
    X509_set_issuer_name(certificate.get(), X509_get_subject_name(signer));
    if (issuer) {
        // Clients compare the host they called with this list, so another name or address needs an
        // entry here.
        extend(certificate.get(), signer, NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1,IP:::1");
        extend(certificate.get(), signer, NID_ext_key_usage, "serverAuth");
        // This copies the issuer's subject key identifier and fails without one, so the authority
        // must have been given its own below.
        extend(certificate.get(), signer, NID_authority_key_identifier, "keyid:always");
    } else {
        extend(certificate.get(), signer, NID_basic_constraints, "critical,CA:TRUE");
        extend(certificate.get(), signer, NID_key_usage, "critical,keyCertSign,cRLSign");
        extend(certificate.get(), signer, NID_subject_key_identifier, "hash"); // others have its name
    }
    // Signing comes last because the signature covers all fields and extensions. The result is the
    // signature's length, or 0 on failure.
    check(X509_sign(certificate.get(), issuer ? issuerKey : key, EVP_sha256()) > 0);
    return certificate;
}

template <class Write>
std::string textOf(Write write)
{
    Memory memory(BIO_new(BIO_s_mem()));
    check(memory && write(memory.get()) == 1);
    char* bytes = nullptr;
    long length = BIO_get_mem_data(memory.get(), &bytes);
    // `bytes` points into the BIO's own buffer, so the text is copied before `memory` is freed.
    return {bytes, static_cast<size_t>(length)};
}

std::string textOf(X509* certificate)
{
    return textOf([certificate](BIO* memory) { return PEM_write_bio_X509(memory, certificate); });
}

// The BIO reads `text` in place, so the string must outlive it.
Memory readable(const std::string& text)
{
    return Memory(BIO_new_mem_buf(text.data(), static_cast<int>(text.size())));
}

// Null when the file is missing or holds no certificate, which areWhole takes as a reason to start
// anew.
Certificate readCertificate(const std::string& file)
{
    std::string text = Files::readPath(file).value_or("");
    return Certificate(PEM_read_bio_X509(readable(text).get(), nullptr, nullptr, nullptr));
}

/// An earlier version made some that end, or have not begun when the clock is set back.
bool isTimeless(const X509* certificate)
{
    return ASN1_TIME_cmp_time_t(X509_get0_notBefore(certificate), kBegin) == 0;
}

/// Whether all are there and belong together.
bool areWhole(const Certificates& files)
{
    Certificate authority = readCertificate(files.authority), server = readCertificate(files.chain);
    std::string secret = Files::readPath(files.key).value_or("");
    Key key(PEM_read_bio_PrivateKey(readable(secret).get(), nullptr, nullptr, nullptr));
    // The null tests must precede the calls that use the pointers. The last two tie the key to the
    // server's certificate, and that certificate to the authority's signature.
    return authority && server && key && isTimeless(authority.get()) && isTimeless(server.get()) &&
           X509_check_private_key(server.get(), key.get()) == 1 &&
           X509_verify(server.get(), X509_get0_pubkey(authority.get())) == 1;
}

void keepPrivate(const std::string& file)
{
    using std::filesystem::perms;
    std::filesystem::permissions(file, perms::owner_read | perms::owner_write);
}

} // namespace

Certificates::Certificates(const std::string& folder)
    : authority(folder + "/authority.pem"), chain(folder + "/server.pem"), key(folder + "/server.key")
{
    if (areWhole(*this)) {
        keepPrivate(key);
        return;
    }
    // The authority's key is forgotten: nobody can sign anything else with it.
    Key authorityKey(EVP_EC_gen("P-256")), serverKey(EVP_EC_gen("P-256"));
    check(authorityKey && serverKey);
    Certificate root = make("Vexa Lumo at home", authorityKey.get(), nullptr, nullptr);
    Certificate server = make("localhost", serverKey.get(), root.get(), authorityKey.get());
    std::string secret = textOf([&](BIO* memory) {
        return PEM_write_bio_PrivateKey(memory, serverKey.get(), nullptr, nullptr, 0, nullptr, nullptr);
    });
    // The folder comes first, as the key file gets its own permissions only after all three are
    // written.
    makePrivateFolder(folder);
    // If a later write fails, the next start finds a mixed set: a new key beside an old chain,
    // say, does not match in areWhole, and all are made again.
    if (!Files::writePath(key, secret) || !Files::writePath(chain, textOf(server.get())) ||
        !Files::writePath(authority, textOf(root.get())))
        throw fileFault(folder);
    keepPrivate(key);
}
