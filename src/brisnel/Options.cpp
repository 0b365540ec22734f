/*
 * Turns the command line into Options. A table pairs each name with a function that changes the
 * options, and read() looks every argument up there and calls what it finds. An option that needs
 * a value asks for it through a callback, which takes the next argument. Unknown names, missing
 * values and unfit ones all end in std::invalid_argument, with a text for whoever typed them.
 */
#include "brisnel/Options.h"

#include "platform/core/Find.h"

#include <fmt/format.h>

#include <charconv>
#include <cstdio>
#include <functional>
#include <stdexcept>
#include <string_view>

namespace brisnel {
namespace {

// A plain function pointer is enough, as the lambdas in the table capture nothing, and it lets the
// table be constexpr.
struct Option {
    std::string_view name;
    /// The function takes the argument that follows, if the option has one.
    void (*apply)(Options& options, const std::function<std::string()>& value);
};

template <class Number>
void setNumber(Number& number, const char* option, const std::string& text) {
    // The whole text has to be a number that fits the type: 12 is taken, while 12ms, an empty text
    // or one out of range is refused.
    const char* const end = text.data() + text.size();
    if (const auto [rest, error] = std::from_chars(text.data(), end, number); error != std::errc() || rest != end)
        throw std::invalid_argument(fmt::format("{} takes a number, not \"{}\"", option, text));
}

void setServer(Options& options, const std::string& url) {
    if (!url.starts_with("http://") && !url.starts_with("https://"))
        throw std::invalid_argument("--server takes an address such as http://127.0.0.1:8080");
    options.setServer(url);
}

void setSize(Options& options, const std::string& size) {
    char rest = 0;
    // The extra character catches what follows the size: 1136x640 fills two fields, 1136x640p
    // three and 1136 one, and only two will do. The numbers are written before they are checked,
    // which does no harm in read(), as its options are lost when this throws.
    if (std::sscanf(size.c_str(), "%dx%d%c", &options.width, &options.height, &rest) != 2 || options.width < 1 ||
        options.height < 1)
        throw std::invalid_argument("--size takes a size such as 1136x640");
}

void setProfile(Options& options, const std::string& name) {
    const auto profile = Device::profileNamed(name);
    if (!profile)
        throw std::invalid_argument("--profile takes desktop, android, amazon, ios or emulator");
    options.profile = *profile;
}

// Options without a value never call the callback, so the argument after them is read as the next
// option.
constexpr Option known[] = {
    {"--headless", [](auto& options, auto&) { options.visibility = NativeStage::Visibility::headless; }},
    {"--development", [](auto& options, auto&) { options.isDevelopment = true; }},
    {"--debug", [](auto& options, auto&) { options.isDevelopment = options.isDebug = true; }},
    {"--drive", [](auto& options, auto&) { options.isDriven = true; }},
    {"--newcomer", [](auto& options, auto&) { options.isNewcomer = true; }},
    {"--real-time", [](auto& options, auto&) { options.isInRealTime = true; }},
    {"--late", [](auto& options, auto& value) { setNumber(options.lateness.emplace(), "--late", value()); }},
    {"--latest", [](auto& options, auto& value) { setNumber(options.longestDelay, "--latest", value()); }},
    {"--link", [](auto& options, auto& value) { options.link = value(); }},
    {"--server", [](auto& options, auto& value) { setServer(options, value()); }},
    {"--server-list",
     [](auto& options, auto& value) {
         // A list of servers implies development, as --debug does.
         options.serverList = value();
         options.isDevelopment = true;
     }},
    {"--data", [](auto& options, auto& value) { options.dataDirectory = value(); }},
    {"--sound", [](auto& options, auto& value) { options.soundFile = value(); }},
    {"--size", [](auto& options, auto& value) { setSize(options, value()); }},
    {"--profile", [](auto& options, auto& value) { setProfile(options, value()); }},
};

} // namespace

// Expects the arguments without the program's name, which would be taken for an option.
Options Options::read(std::span<char*> arguments) {
    Options options;
    for (auto next = arguments.begin(); next != arguments.end();) {
        const std::string name = *next++;
        const Option* const option = findIn(known, name, &Option::name);
        if (!option)
            throw std::invalid_argument("There is no option " + name);
        // Moves the same iterator as the loop, so a value isn't looked up as an option afterwards.
        // It is taken as it stands, even if it begins with dashes.
        option->apply(options, [&]() -> std::string {
            if (next == arguments.end())
                throw std::invalid_argument(name + " needs a value");
            return *next++;
        });
    }
    return options;
}

// Whoever appends a path can count on exactly one form: a slash is added if there is none at the
// end, and an existing one is kept.
void Options::setServer(std::string url) {
    server = std::move(url);
    if (!server->ends_with('/'))
        *server += '/';
}

} // namespace brisnel
