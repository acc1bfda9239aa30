/*
 * Builds a server-side TLS context that refuses versions below 1.2 and presents the given chain
 * and PEM key; it throws when either can't be loaded.
 */
#pragma once

#include "server/Certificates.h"

#include <asio/ssl.hpp>

/// The servers' TLS context, for Asio's streams.
inline asio::ssl::context makeIdentity(const Certificates& certificates)
{
    asio::ssl::context identity(asio::ssl::context::tls_server);
    SSL_CTX_set_min_proto_version(identity.native_handle(), TLS1_2_VERSION);
    identity.use_certificate_chain_file(certificates.chain);
    identity.use_private_key_file(certificates.key, asio::ssl::context::pem);
    return identity;
}
