#pragma once

#include <string>

/// A lock between programs. It ends with the one that holds it, also when that is killed.
class FileLock {
public:
    /// Makes the file if need be. Throws when it can't.
    explicit FileLock(const std::string& path);
    ~FileLock();
    FileLock(const FileLock&) = delete;
    FileLock& operator=(const FileLock&) = delete;

    /// Waits as long as another holds it alone.
    void share();
    /// False when another holds it, alone or shared.
    bool takeAlone();

private:
    int file_;
};
