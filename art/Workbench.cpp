/*
 * Does the due jobs of a workshop on several threads and remembers by digest what each file was
 * made of. collectJobs has to come before Workbench::run, as it mixes the maker's source code into
 * the inputs that run compares. The stamps are read on construction, changed under a lock while
 * the threads work, and written back once all have joined.
 */
#include "art/Workbench.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <mutex>
#include <openssl/sha.h>
#include <thread>

namespace {

constexpr const char* kStamps = ".stamps";

// Twelve bytes of the hash give 24 hex digits, so a digest is neither empty nor has a blank in it;
// readStamps and run rely on that.
std::string digest(const std::string& content)
{
    unsigned char sum[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(content.data()), content.size(), sum);
    std::string text;
    for (int i = 0; i < 12; ++i) text += format("%02x", sum[i]);
    return text;
}

} // namespace

void collectJobs(const Maker& maker, Workshop& workshop)
{
    // Jobs that were added before this maker lie below this index and keep their inputs.
    size_t first = workshop.jobs.size();
    maker.run(workshop);
    std::string code;
    for (const std::string& file : Files::listPath(workshop.art)) {
        std::string folder = file.find('/') == std::string::npos ? "" : file.substr(0, file.find('/'));
        if (std::ranges::count(maker.folders, folder) && (file.ends_with(".cpp") || file.ends_with(".h")))
            code += digest(Files::readPath(workshop.art + "/" + file).value_or(""));
    }
    for (size_t i = first; i < workshop.jobs.size(); ++i) workshop.jobs[i].inputs += digest(code);
}

Workbench::Workbench(const Workshop& workshop) : workshop_(workshop)
{
    readStamps();
}

void Workbench::readStamps()
{
    // Cut at the first blank, so a file name may itself contain blanks. A line without one is
    // skipped.
    for (const std::string& line : split(Files::readPath(workshop_.out + "/" + kStamps).value_or(""), '\n'))
        if (size_t blank = line.find(' '); blank != std::string::npos)
            stamps_[line.substr(blank + 1)] = line.substr(0, blank);
}

void Workbench::writeStamps() const
{
    std::string text;
    for (const auto& [file, stamp] : stamps_) text += stamp + " " + file + "\n";
    Files::writePath(workshop_.out + "/" + kStamps, text);
}

bool Workbench::run(int threads)
{
    std::vector<const Job*> due;
    // A file without a stamp gets an empty one here, which equals no digest, so its job is due.
    for (const Job& job : workshop_.jobs)
        if (stamps_[job.file] != digest(job.inputs) ||
            !std::filesystem::exists(workshop_.out + "/" + job.file))
            due.push_back(&job);

    std::atomic<size_t> next = 0;
    std::atomic<int> failed = 0;
    std::mutex mutex;
    auto work = [&] {
        for (size_t i; (i = next++) < due.size();) {
            std::string stamp;
            try {
                due[i]->make();
                stamp = digest(due[i]->inputs);
            } catch (const std::exception& error) {
                ++failed;
                std::fprintf(stderr, "paint: %s: %s\n", due[i]->file.c_str(), error.what());
            }
            std::lock_guard lock(mutex);
            // A failed job leaves an empty stamp, so it is due again in the next run.
            stamps_[due[i]->file] = stamp;
        }
    };
    std::vector<std::thread> crew;
    for (int i = 0; i < threads; ++i) crew.emplace_back(work);
    for (std::thread& worker : crew) worker.join();
    writeStamps();
    if (!due.empty())
        std::printf("paint: made %zu of %zu files\n", due.size() - failed, workshop_.jobs.size());
    return failed == 0;
}
