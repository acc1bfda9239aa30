/*
 * Holds a flock() on a file that it opens itself; closing the file in the destructor gives the
 * lock up.
 */
#include "engine/io/FileLock.h"

#include "engine/io/FileFault.h"

#include <cerrno>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

FileLock::FileLock(const std::string& path)
    : file_(open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR))
{
    if (file_ < 0) throw fileFault(path);
}

FileLock::~FileLock()
{
    close(file_);
}

void FileLock::share()
{
    // A signal may interrupt the wait, which then begins anew.
    while (flock(file_, LOCK_SH) != 0 && errno == EINTR) {
    }
}

bool FileLock::takeAlone()
{
    return flock(file_, LOCK_EX | LOCK_NB) == 0;
}
