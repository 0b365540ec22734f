#include "server/PushMessages.h"

#include "server/UserFolder.h"

#include <nlohmann/json.hpp>

#include <chrono>
#include <fstream>

namespace server {

namespace {

namespace fs = std::filesystem;

/// Nobody fetches what was sent to a device that isn't used any more.
void removeForgotten(const fs::path& folder) {
    constexpr std::chrono::days patience(7);
    for (const fs::directory_entry& message : fs::directory_iterator(folder)) {
        std::error_code ignored;
        const auto written = message.last_write_time(ignored);
        if (!ignored && written + patience < fs::file_time_type::clock::now())
            fs::remove(message, ignored);
    }
}

} // namespace

void sendPushMessage(const std::string& account, const std::string& text, std::int64_t time) {
    const fs::path folder = userFolder() / "simulated-messages", made = folder / (account + ".new");
    create_directories(folder);
    removeForgotten(folder);
    std::ofstream(made) << nlohmann::json{{"text", text}, {"time", time}};
    // The device finds it whole.
    rename(made, folder / account);
}

} // namespace server
