#include "brisnel/Program.h"
#include "brisnel/driver/Driver.h"
#include "platform/files/Files.h"

#include <gtest/gtest.h>

#include <sstream>

using namespace brisnel;

namespace {

using platform::files::Path;

/// A line of a script:
///
///     tap Views                               a command for the driver, which has to succeed
///     ! tap Views                             one that has to fail
///     text note => {"text":"A dialog."}       one whose answer has to hold this, of a text at least this part
///     # …                                     a remark
///
/// A first line "start --profile android" gives the game these options.
struct Step {
    std::string command;
    bool isToFail = false;
    Driver::Answer expected = Driver::Answer::object();

    explicit Step(std::string line) {
        isToFail = line.starts_with("! ");
        command = line.substr(isToFail ? 2 : 0);
        constexpr std::string_view arrow = " => ";
        if (const std::size_t place = command.find(arrow); place != std::string::npos) {
            expected = Driver::Answer::parse(command.substr(place + arrow.size()));
            command.resize(place);
        }
    }

    bool isMetBy(const Driver::Answer& answer) const {
        const auto holds = [&](const auto& item) {
            if (!answer.contains(item.key()))
                return false;
            const auto& actual = answer[item.key()];
            if (!actual.is_string() || !item.value().is_string())
                return actual == item.value();
            return actual.template get<std::string>().find(item.value().template get<std::string>()) !=
                   std::string::npos;
        };
        const auto& items = expected.items();
        return answer.contains("error") == isToFail && std::all_of(items.begin(), items.end(), holds);
    }
};

std::vector<Path> scripts() {
    return platform::files::list(SCRIPTS);
}

Options optionsOf(const std::string& line) {
    std::vector<std::string> words{"--headless", "--drive"};
    std::istringstream stream(line);
    for (std::string word; stream >> word;)
        words.push_back(word);
    std::vector<char*> pointers;
    for (std::string& word : words)
        pointers.push_back(word.data());
    return Options::read(pointers);
}

class ScriptTest : public testing::TestWithParam<Path> {};

} // namespace

/// Plays the game through its window, as the scripts in the folder beside this file say.
TEST_P(ScriptTest, Plays) {
    platform::files::setApplicationDirectory(Path(PACKED_CONTENT) / "application");
    std::istringstream script(platform::files::read(GetParam()));
    std::optional<Program> program;
    std::optional<Driver> driver;
    int number = 0;
    for (std::string line; std::getline(script, line);) {
        ++number;
        if (line.empty() || line.starts_with('#'))
            continue;
        constexpr std::string_view start = "start ";
        const bool isStart = line.starts_with(start);
        if (!program) {
            program.emplace(optionsOf(isStart ? line.substr(start.size()) : ""));
            driver.emplace(program->stage(), program->bus());
        }
        if (isStart)
            continue;
        const Step step(line);
        const Driver::Answer answer = driver->execute(step.command);
        ASSERT_TRUE(step.isMetBy(answer))
            << GetParam().string() << ':' << number << ": " << line << "\nanswered " << answer;
    }
}

INSTANTIATE_TEST_SUITE_P(Game, ScriptTest, testing::ValuesIn(scripts()),
                         [](const auto& script) { return script.param.stem().string(); });
