// For the sanitizers: a graphics driver that is unloaded seems to leak what it keeps for the whole run.
extern "C" int dlclose(void*) {
    return 0;
}
