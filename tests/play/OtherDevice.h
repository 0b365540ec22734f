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

    /// What its player does: goes on playing for some minutes, or merely opens the game.
    enum class Stay { plays, looks };
    struct Visit {
        double ms;
        /// What it leaves.
        Books::Accounts accounts;
    };
    /// Takes it up at the time now, and puts it away again with everything saved. Throws when something didn't hold
    /// there.
    Visit visit(const Books::Accounts& found, double now, Stay stay);

    static constexpr std::string_view program = "other_device";
    /// What the second run does: it plays each time that the first one says so.
    static int run(int port, std::uint32_t seed, const platform::files::Path& storage);

private:
    int _process;
    int _connection;
};
