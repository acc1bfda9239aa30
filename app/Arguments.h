#pragma once

#include "app/Trial.h"
#include "tools/show/Show.h"

#include <cstdint>
#include <string>
#include <vector>

/// What the program shall do, as its command line says.
struct Arguments {
    /// Throws for an option that is unknown or lacks a value.
    static Arguments read(int count, char** words);
    /// Tells of all options, a line or more each.
    static std::string help();

    std::string home;
    std::string scenario;
    std::vector<std::string> wander; // seed and seconds
    std::vector<std::string> tidied; // files
    int theme = 0, days = 0;
    uint64_t spoils = 0; // the seed
    Show::Options show;
    Trial trial;
    bool wantsHelp = false, listsEvents = false, hasSize = false, losesReplies = false, isPlain = false,
         isSparse = false;
};
