#pragma once

#include "art/Maker.h"

#include <map>

/// Lets the maker add its jobs. They are rebuilt when the maker's code changes.
void collectJobs(const Maker& maker, Workshop& workshop);

/// Does the workshop's jobs in parallel, leaving out what is already made.
class Workbench {
public:
    explicit Workbench(const Workshop& workshop);

    /// False when a job failed; the others are done all the same.
    bool run(int threads);

private:
    void readStamps();
    void writeStamps() const;

    const Workshop& workshop_;
    std::map<std::string, std::string> stamps_; // what each file was made of
};
