#include <ctime>
#include <dlfcn.h>
#include <pthread.h>

#ifdef __GLIBC__
// Mesa's software renderer frees a fence as soon as its thread has told that the picture is done, while that
// thread may still have to let go of the fence's lock: it writes into memory that is somebody else's by then,
// and the game ends hours later. It destroys the lock before, and the call comes here: whoever destroys a
// lock waits until nobody holds it, for a second at most.
extern "C" int pthread_mutex_destroy(pthread_mutex_t* lock) noexcept {
    static const auto destroy =
        reinterpret_cast<int (*)(pthread_mutex_t*)>(dlsym(RTLD_NEXT, "pthread_mutex_destroy"));
    timespec until;
    clock_gettime(CLOCK_REALTIME, &until);
    until.tv_sec++;
    if (pthread_mutex_timedlock(lock, &until) == 0) pthread_mutex_unlock(lock);
    return destroy(lock);
}
#endif
