/*
 * Writes the wanderer's steps and the client's log lines into one text file in the temporary
 * folder, and keeps the last 80 lines in memory for printEnd().
 */
#include "tools/wander/Diary.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

#include <cstdio>
#include <filesystem>

namespace {

constexpr size_t kLinesPrinted = 80, kLongestLog = 200;

} // namespace

Diary::Diary(const std::string& name)
    : file_(std::filesystem::temp_directory_path() / (name + ".txt")), stream_(file_)
{
    logs::setLevel(logs::Level::Debug);
    logs::setSink([this](logs::Level, std::string_view line) {
        // The leading "#" sets log lines apart from steps.
        write(format("#%9.2f  ", Clock::now()) + std::string(line.substr(0, kLongestLog)));
    });
}

Diary::~Diary()
{
    // The sink holds this, so it must go before the members do.
    logs::setSink(nullptr); // the client still writes while it ends
}

void Diary::write(const std::string& line)
{
    stream_ << line << std::endl; // it should be whole after a crash
    lastLines_.push_back(line);
    if (lastLines_.size() > kLinesPrinted) lastLines_.pop_front();
}

void Diary::printEnd() const
{
    for (const std::string& line : lastLines_) fprintf(stderr, "%s\n", line.c_str());
}

void Diary::remove()
{
    std::filesystem::remove(file_);
}
