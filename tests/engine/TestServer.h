#pragma once

#include <memory>
#include <string>

/// A small file server on 127.0.0.1 in a thread of its own. The path says what comes:
///   /text/ANYTHING    the path itself
///   /many/BYTES       that many bytes
///   /echo             what was posted, with the header "Colour"
///   /broken           less than was promised, then the line breaks
///   /missing          status 404 with a text
///   /silent           nothing, ever
///   /to/ADDRESS       a redirect to that address
class TestServer {
public:
    /// With TLS when there is a certificate with its key, as PEM.
    explicit TestServer(const std::string& certificate = "");
    ~TestServer();

    std::string address() const;
    int connections() const; // how many were ever opened

private:
    struct Running;
    std::unique_ptr<Running> running_;
};
