#include "brisnel/Options.h"

#include <cstdio>
#include <stdexcept>

namespace brisnel {

Options Options::read(std::span<char*> arguments) {
    Options options;
    for (std::size_t index = 0; index < arguments.size(); ++index) {
        const std::string name = arguments[index];
        const auto value = [&] {
            if (++index == arguments.size())
                throw std::invalid_argument(name + " needs a value");
            return std::string(arguments[index]);
        };
        if (name == "--headless") {
            options.visibility = NativeStage::Visibility::headless;
        } else if (name == "--development") {
            options.isDevelopment = true;
        } else if (name == "--debug") {
            options.isDevelopment = options.isDebug = true;
        } else if (name == "--drive") {
            options.isDriven = true;
        } else if (name == "--link") {
            options.link = value();
        } else if (name == "--newcomer") {
            options.isNewcomer = true;
        } else if (name == "--real-time") {
            options.isInRealTime = true;
        } else if (name == "--late") {
            options.lateness = static_cast<std::uint32_t>(std::stoul(value()));
        } else if (name == "--latest") {
            options.longestDelay = std::stod(value());
        } else if (name == "--server") {
            options.setServer(value());
        } else if (name == "--server-list") {
            options.serverList = value();
            options.isDevelopment = true;
        } else if (name == "--data") {
            options.dataDirectory = value();
        } else if (name == "--sound") {
            options.soundFile = value();
        } else if (name == "--size") {
            char rest = 0;
            if (std::sscanf(value().c_str(), "%dx%d%c", &options.width, &options.height, &rest) != 2 ||
                options.width < 1 || options.height < 1)
                throw std::invalid_argument("--size takes a size such as 1136x640");
        } else if (name == "--profile") {
            const auto profile = Device::profileNamed(value());
            if (!profile)
                throw std::invalid_argument("--profile takes desktop, android, amazon, ios or emulator");
            options.profile = *profile;
        } else {
            throw std::invalid_argument("There is no option " + name);
        }
    }
    return options;
}

void Options::setServer(std::string url) {
    server = std::move(url);
    if (!server->ends_with('/'))
        *server += '/';
}

} // namespace brisnel
