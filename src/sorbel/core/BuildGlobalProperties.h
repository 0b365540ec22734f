#pragma once

namespace sorbel {

/// Which platform the game runs on, and what kind of build it is. Asked from anywhere; every answer is false before
/// setup().
class BuildGlobalProperties {
public:
    /// Called once by the game shell. Debugging is only on in a development build.
    static void setup(bool isDebug, bool isDevelopment = true);
    /// Forgets the platform and the debugging, and keeps the rest.
    static void shutdown();

    static bool isMobile() { return isAndroid() || isIOS() || isBlackBerry(); }
    static bool isDesktop() { return _type == BuildTypes::desktop; }
    static bool isWeb() { return _type == BuildTypes::web; }
    static bool isAndroid() { return _type == BuildTypes::android; }
    static bool isIOS() { return _type == BuildTypes::ios; }
    static bool isIOS5() { return isIOSVersion('5'); }
    static bool isIOS6() { return isIOSVersion('6'); }
    static bool isBlackBerry() { return _type == BuildTypes::blackberry; }

    static bool isDebug() { return _isDebug; }
    /// Whether stack traces tell the lines of the source.
    static bool isDebugable() { return _isDebugable; }
    static bool isDevelopment() { return _isDevelopment; }
    /// A mobile build that runs on a desktop computer.
    static bool isRunningOnEmulator() { return _isRunningOnEmulator; }
    /// One that runs where it belongs.
    static bool isOnDevice() { return isMobile() && !isRunningOnEmulator(); }

    /// Prints what the runtime tells of itself, to the standard error output.
    static void traceCapabilities();

private:
    enum class BuildTypes { none, web, desktop, ios, android, blackberry };

    static void findPlatform();
    static bool isIOSVersion(char major);

    static inline BuildTypes _type = BuildTypes::none;
    static inline bool _isDebug = false;
    static inline bool _isDebugable = false;
    static inline bool _isDevelopment = false;
    static inline bool _isRunningOnEmulator = false;
};

} // namespace sorbel
