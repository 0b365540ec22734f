#include "play/Tour.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

using namespace brisnel;
using nlohmann::json;

namespace {

/// The lines for the driver that lead to something, mostly with one at the end that waits for what is only seen there.
using Way = std::vector<const char*>;

const std::vector<Way> onMachine{
    {"tap btn_add", "expect coins_1"},
    {"tap btn_close", "expect btnSettings"},
    {"tap btnPaytables", "expect btnPage03"},
};
const std::vector<Way> atHome{
    {"tap btn_add", "expect coins_1"},
    {"tap btn_addPremium", "expect diamonds_1"},
    {"tap btn_close", "expect btnSettings"},
    {"tap btn_close", "tap btnSettings", "expect btnShareUsage"},
    {"tap collectiblesButton", "expect btnSlotGame0"},
    {"tap btnTournaments", "tap btnPage02", "advance 2000"},
    {"tap btnQuests", "advance 2000"},
    {"tap btnFacebook", "expect btnClose"},
    {"tap anchorGame1/btnInfo", "expect txtTitle"},
};

/// Much on a machine is told for the bet, which was chosen here and isn't after a restart.
bool hasNumber(const std::string& text) {
    return text.find_first_of("0123456789") != std::string::npos;
}

/// A clock tells something else each time.
bool hasClock(const std::string& text) {
    const std::size_t colon = text.find(':');
    return colon != std::string::npos && colon > 0 && std::isdigit(static_cast<unsigned char>(text[colon - 1]));
}

class Guide {
public:
    Guide(Session& game, Driver& driver) : _game(game), _driver(driver) {}

    json show() {
        _game.goTo(_game.machines().front());
        // The reels stand elsewhere each time, and a tournament goes on beside them.
        visitAll("btn_spin", "main_ui", onMachine);
        _game.goTo(_game.catalogue->suiteIds().front());
        visitAll("txt_SuiteName", "", atHome);
        return std::move(_seen);
    }

private:
    /// Those of a screen, after what its node shows by itself.
    void visitAll(const std::string& sign, const std::string& node, const std::vector<Way>& ways) {
        execute("expect " + sign);
        _game.closeDialogs();
        _seen[sign] = texts(node);
        for (const Way& way : ways) {
            json& seen = _seen[fmt::format("{}, {}", sign, fmt::join(way, ", "))];
            const std::vector<std::string> before = texts("");
            try {
                for (const char* const line : way)
                    execute(line);
                std::vector<std::string> now = texts("");
                for (const std::string& text : before)
                    if (const auto known = std::ranges::find(now, text); known != now.end())
                        now.erase(known);
                if (!node.empty())
                    std::erase_if(now, hasNumber);
                seen = now;
            } catch (const std::exception& error) {
                // Not every device has everything.
                seen = error.what();
            }
            _game.closeDialogs();
        }
    }

    std::vector<std::string> texts(const std::string& node) {
        std::vector<std::string> texts = execute("seen " + node).at("texts");
        std::erase_if(texts, hasClock);
        return texts;
    }

    Driver::Answer execute(const std::string& command) {
        Driver::Answer answer = _driver.execute(command);
        if (answer.contains("error"))
            throw std::runtime_error(fmt::format("\"{}\" fails: {}", command, answer["error"].get<std::string>()));
        return answer;
    }

    Session& _game;
    Driver& _driver;
    json _seen;
};

} // namespace

json tour(Session& game, Driver& driver) {
    return Guide(game, driver).show();
}
