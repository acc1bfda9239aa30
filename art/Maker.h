#pragma once

#include <functional>
#include <string>
#include <vector>

/// Builds one file, or a few that belong together. Skipped when the file exists and its inputs are unchanged.
struct Job {
    std::string file; // relative to the output folder; identifies the job
    std::string
        inputs; // all that the result depends on besides the makers' code: texts, sizes, file contents
    std::function<void()> make; // runs in a thread of its own, so it may hold no Value; throws when it fails
};

/// The folders and the job list that makers work with.
class Workshop {
public:
    std::string art;  // folder of drawings and tables
    std::string res;  // folder of the packages' data
    std::string out;  // where results go, as "pack/..."
    std::string only; // the one pack to make; empty for all

    bool wants(const std::string& file) const { return only.empty() || file.starts_with(only + "/"); }
    void add(Job job) { jobs.push_back(std::move(job)); }

    std::vector<Job> jobs;
};

/// Makes one kind of art: adds a job for each file of its kind. All makers are listed in main.cpp.
struct Maker {
    void (*run)(Workshop&);
    std::vector<std::string>
        folders; // below `art`, with the code that its work depends on; "" is `art` itself
};
