// What the sanitizers of the test build need to know. The optimised build has none, and nothing calls these.
#include <dlfcn.h>

extern "C" {

// A short test spends most of its time on touching fresh pages, so freed memory and dead frames are used again sooner.
const char* __asan_default_options() { return "quarantine_size_mb=8:max_uar_stack_size_log=17"; }
const char* __ubsan_default_options() { return "print_stacktrace=1"; }
const char* __lsan_default_options() { return "print_suppressions=0"; }

// The graphics driver and the desktop's message bus keep memory until the process ends.
const char* __lsan_default_suppressions() {
    return "leak:_dri.so\nleak:libgallium\nleak:libEGL\nleak:libGLX\nleak:libLLVM\nleak:libdbus\nleak:libX11\n";
}

#if __has_feature(address_sanitizer)
// A library that has been unloaded can no longer be named in a leak's stack, so its suppression wouldn't match.
int dlclose(void*) { return 0; }
#endif

} // extern "C"
