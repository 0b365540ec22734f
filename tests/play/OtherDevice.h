#pragma once

#include "platform/files/Files.h"
#include "play/Books.h"

/// Another device on which the player's account is played, by turns with this one. It is a second run of this program,
/// since each game has a process for itself, and ends with this object.
class OtherDevice {
public:
    /// It opens the same account as the device of this process.
    OtherDevice(int port, std::uint32_t seed, const platform::files::Path& storage);
    ~OtherDevice();
    OtherDevice(const OtherDevice&) = delete;
    OtherDevice& operator=(const OtherDevice&) = delete;

    /// Takes it up, plays for some minutes and puts it away again. The books go on there from the time now. Returns for
    /// how many milliseconds it was. Throws when something didn't hold there.
    double play(Books& books, double now);

    static constexpr std::string_view program = "other_device";
    /// What the second run does: it plays each time that the first one says so.
    static int run(int port, std::uint32_t seed, const platform::files::Path& storage);

private:
    int _process;
    int _connection;
};
