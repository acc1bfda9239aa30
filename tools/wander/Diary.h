#pragma once

#include <deque>
#include <fstream>
#include <string>

/// A scenario of all that the wanderer did, with the game's log as comments.
class Diary {
public:
    explicit Diary(const std::string& name);
    ~Diary();

    void write(const std::string& line);
    /// Prints the last lines to stderr.
    void printEnd() const;
    /// Deletes the file, which nobody needs when all went well.
    void remove();
    const std::string& file() const { return file_; }

private:
    const std::string file_;
    std::ofstream stream_;
    std::deque<std::string> lastLines_;
};
