#include "brisnel/pictures/FacebookDataFetcher.h"

#include "platform/core/Log.h"
#include "sorbel/core/JsonUtils.h"

namespace brisnel {

FacebookDataFetcher::FacebookDataFetcher(std::string address, Callback<void(const std::string&)> onSuccess)
    : _address(std::move(address)), _onSuccess(std::move(onSuccess)) {
    _transport->completed.add(bound<&FacebookDataFetcher::read>(this));
    _transport->failed.add(bound<&FacebookDataFetcher::fail>(this));
}

void FacebookDataFetcher::read() {
    std::shared_ptr<Record> person;
    try {
        person = parseJson(_transport->body()).object<Record>();
    } catch (const std::exception& error) {
        return fail(error.what());
    }
    _name->granted();
    _onSuccess(person ? person->get("first_name").text() : "");
}

void FacebookDataFetcher::fail(const std::string& why) {
    logWarn("Error loading graph data for URL {} : {}", _address, why);
    _name->refused();
}

} // namespace brisnel
