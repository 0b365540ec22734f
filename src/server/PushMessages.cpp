/*
 * Passes push messages to a simulated device through a folder with one file for each account, and
 * clears out those that are older than seven days.
 */
#include "server/PushMessages.h"

#include "exchange/PushMessage.h"

#include <chrono>
#include <fstream>

namespace server {

namespace {

namespace fs = std::filesystem;
using exchange::PushMessage;

} // namespace

void removeForgottenPushMessages() {
    constexpr std::chrono::days patience(7);
    std::error_code ignored;
    for (const fs::directory_entry& message : fs::directory_iterator(PushMessage::folder(), ignored)) {
        const auto written = message.last_write_time(ignored);
        if (!ignored && written + patience < fs::file_time_type::clock::now())
            fs::remove(message, ignored);
    }
}

void sendPushMessage(const std::string& account, const std::string& text, std::int64_t time) {
    const fs::path folder = PushMessage::folder(), made = folder / (account + ".new");
    create_directories(folder);
    // The stream is a temporary, so the file is flushed and closed at the end of this statement,
    // before the rename shows it.
    std::ofstream(made) << nlohmann::json(PushMessage{text, time});
    // The device finds it whole.
    rename(made, folder / account);
}

} // namespace server
