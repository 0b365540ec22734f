// Part of every program that is built with the sanitizers: keeps them from reporting what isn't ours.

/// Leaks of the libraries that open windows and draw, which keep things until the process ends.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig\n"
           "leak:libEGL\n"
           "leak:libGL\n"
           "leak:swrast\n"
           "leak:libLLVM\n"
           "leak:libdbus\n";
}

/// Libraries stay loaded, so that a leak can be laid at their door.
extern "C" int dlclose(void*) {
    return 0;
}
