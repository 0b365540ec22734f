#include "server/PushMessages.h"

#include "server/UserFolder.h"

#include <nlohmann/json.hpp>

#include <chrono>
#include <fstream>

namespace server {

namespace {

namespace fs = std::filesystem;

/// Has a file for each player.
fs::path messageFolder() {
    return userFolder() / "simulated-messages";
}

} // namespace

void removeForgottenPushMessages() {
    constexpr std::chrono::days patience(7);
    std::error_code ignored;
    for (const fs::directory_entry& message : fs::directory_iterator(messageFolder(), ignored)) {
        const auto written = message.last_write_time(ignored);
        if (!ignored && written + patience < fs::file_time_type::clock::now())
            fs::remove(message, ignored);
    }
}

void sendPushMessage(const std::string& account, const std::string& text, std::int64_t time) {
    const fs::path folder = messageFolder(), made = folder / (account + ".new");
    create_directories(folder);
    std::ofstream(made) << nlohmann::json{{"text", text}, {"time", time}};
    // The device finds it whole.
    rename(made, folder / account);
}

} // namespace server
