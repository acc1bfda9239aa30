#pragma once

#include "engine/io/Http.h"

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <string_view>

/// The files of the resource server, and what goes wrong when they are fetched.
class ResourceShelf {
public:
    explicit ResourceShelf(std::string folder) : folder_(std::move(folder)) {}

    enum class Fault {
        None,
        Slow,    // takes some seconds
        Broken,  // the connection breaks before the end
        Missing, // there is no such file
        Forged   // a valid zip with other content
    };
    /// Looks up a fault by name, such as "slow". Throws for an unknown one.
    static Fault faultOf(std::string_view name);

    /// The pack of a zip by the zip's name, "inbox" or "theme12002"; empty for other files.
    static std::string packOf(std::string_view name);
    /// Plans a fault for the next zip of a pack; several queue up.
    void plan(const std::string& key, Fault fault) { planned_[key].push_back(fault); }

    struct Answer {
        int status = 200;
        std::shared_ptr<const std::string> body = std::make_shared<std::string>(); // one for all who get it
        size_t length = 0;  // the announced length; more than the body when the connection breaks
        double seconds = 0; // transfer time
    };
    /// The name is relative to the server's address.
    Answer fetch(std::string_view name);

    /// An Http source that serves the server's address within the client's own process.
    Http::Source source(std::string server);
    /// The files that clients in this process asked for.
    std::vector<std::string> asked;

private:
    Fault takeFault(std::string_view name);
    std::shared_ptr<const std::string> read(const std::string& name);

    std::string folder_;
    std::map<std::string, std::deque<Fault>> planned_;                 // by key
    std::map<std::string, std::weak_ptr<const std::string>> underWay_; // files by name
};
