/*
 * Puts calls that change the disk under the count kept by FaultyDisk. While changes are left, a
 * call goes on to the system's function; after that it fails with -1 and ENOSPC, as on a full
 * disk.
 */
#include "tests/framework/FaultyDisk.h"

#include <cerrno>
#include <cstdarg>
#include <dlfcn.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

// These stand before the system's own, for the game as for the library that it uses.

template <class Result, class... Values>
static Result Call(const char* name, Values... values) {
    // RTLD_NEXT finds the next definition after this one; a call by plain name would come back
    // here without end.
    return reinterpret_cast<Result (*)(Values...)>(::dlsym(RTLD_NEXT, name))(values...);
}

template <class Result, class... Values>
static Result Change(const char* name, Values... values) {
    if (keepfront::FaultyDisk::Takes()) return Call<Result>(name, values...);
    errno = ENOSPC;
    return -1;
}

extern "C" {
int open(const char* path, int flags, ...) {
    // The mode is read only with O_CREAT, as a caller need not pass it otherwise. An open without
    // that flag is not counted as a change.
    if (!(flags & O_CREAT)) return Call<int>("open", path, flags);
    va_list rest;
    va_start(rest, flags);
    const mode_t mode = va_arg(rest, mode_t);
    va_end(rest);
    return Change<int>("open", path, flags, mode);
}
ssize_t write(int file, const void* bytes, size_t count) {
    return Change<ssize_t>("write", file, bytes, count);
}
int fsync(int file) { return Change<int>("fsync", file); }
int rename(const char* from, const char* to) noexcept { return Change<int>("rename", from, to); }
int link(const char* from, const char* to) noexcept { return Change<int>("link", from, to); }
int mkdir(const char* path, mode_t mode) noexcept { return Change<int>("mkdir", path, mode); }
int remove(const char* path) noexcept { return Change<int>("remove", path); }
int unlinkat(int folder, const char* path, int flags) noexcept {
    return Change<int>("unlinkat", folder, path, flags);
}
}
