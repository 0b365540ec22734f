#include "brisnel/pictures/FacebookDataFetcher.h"

#include "platform/core/Log.h"
#include "sorbel/core/JsonUtils.h"

namespace brisnel {

FacebookDataFetcher::FacebookDataFetcher(std::string address, Callback<void(const std::string&)> onSuccess)
    : _address(std::move(address)), _onSuccess(std::move(onSuccess)) {
    _transport->completed.add(bound<&FacebookDataFetcher::read>(this));
    _transport->failed.add(bound(
        this, [this](const std::string& why) { logWarn("Error loading graph data for URL {} : {}", _address, why); }));
}

void FacebookDataFetcher::read() {
    try {
        const auto person = parseJson(_transport->body()).object<Record>();
        _onSuccess(person ? person->get("first_name").text() : "");
    } catch (const std::exception&) {
        logWarn("Error loading graph data for URL {}", _address);
    }
}

} // namespace brisnel
