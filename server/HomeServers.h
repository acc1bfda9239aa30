#pragma once

#include "platform/Line.h"

#include <future>
#include <memory>
#include <string>

/// The servers at home (server/main.cpp), as a game sees them. All games of a player share them. Each new
/// connection finds out where they listen, and starts them if they don't run; so a game also gets along when
/// they were killed. They end with the last game.
class HomeServers {
public:
    /// The accounts are kept in the folder. The build publishes the packages.
    HomeServers(std::string folder, std::string packages);
    ~HomeServers();

    /// The client's connections. The object must outlive them.
    Line::Maker lines();

    /// A running game shares this lock of the folder.
    static constexpr const char* kGames = "/games.lock";

private:
    struct Place;
    class Way;
    std::future<Place> find() const;
    void use(Place place);
    void tell(const std::string& fault);

    std::string folder_, packages_;
    std::unique_ptr<Place> place_;
    std::string told_; // the fault that stands on the terminal
};
