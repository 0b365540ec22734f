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

/// Their search for leaks now and then takes the memory of a library's thread-local variables for a header, when it
/// lies 16 bytes into a page, and crashes while it follows that. So it has to leave those variables out.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}

/// Libraries stay loaded, so that a leak can be laid at their door.
extern "C" int dlclose(void*) {
    return 0;
}
