#include "brisnel/pictures/FacebookDataFetcher.h"

#include "platform/core/Log.h"
#include "sorbel/core/JsonUtils.h"

using platform::bound;

namespace brisnel {

FacebookDataFetcher::FacebookDataFetcher(std::string address, platform::Callback<void(const std::string&)> onSuccess)
    : _address(std::move(address)), _onSuccess(std::move(onSuccess)) {
    _transport->completed.add(bound<&FacebookDataFetcher::read>(this));
    _transport->failed.add(bound(this, [this](const std::string& why) {
        platform::logWarn("Error loading graph data for URL {} : {}", _address, why);
    }));
}

void FacebookDataFetcher::read() {
    try {
        const auto person = sorbel::parseJson(_transport->body()).object<platform::Record>();
        _onSuccess(person ? person->get("first_name").text() : "");
    } catch (const std::exception&) {
        platform::logWarn("Error loading graph data for URL {}", _address);
    }
}

} // namespace brisnel
