#pragma once

#include "art/Maker.h"

#include <map>

/// Does the workshop's jobs in parallel, leaving out what is already made.
class Workbench {
public:
    explicit Workbench(const Workshop& workshop);

    /// False when a job failed; the others are done all the same.
    bool run(int threads);

private:
    std::string stampOf(const Job& job) const;
    void readStamps();
    void writeStamps() const;

    const Workshop& workshop_;
    std::string makers_;                        // digest of the makers' own code
    std::map<std::string, std::string> stamps_; // what each file was made of
};
