/*
 * Asks for a JSON document by HTTP and passes the first name in it to a callback; a helper
 * shortens names for narrow rows. A wish starts the transport, whose two signals lead to read or
 * fail, and these grant or refuse the wish.
 */
#include "brisnel/pictures/FacebookDataFetcher.h"

#include "platform/core/Log.h"
#include "sorbel/core/JsonUtils.h"
#include "sorbel/display/FontsManager.h"

#include <algorithm>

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
        // An answer that isn't JSON counts as a failed request, so the callback isn't called.
        return fail(error.what());
    }
    _name->granted();
    _onSuccess(person ? person->get("first_name").text() : "");
}

void FacebookDataFetcher::fail(const std::string& why) {
    logWarn("Error loading graph data for URL {} : {}", _address, why);
    _name->refused();
}

std::string nameInRow(const std::string& name) {
    constexpr std::ptrdiff_t longest = 12;
    if (!FontsManager::current()->canWrite(name, "text"))
        return "";
    std::ptrdiff_t letters = 0;
    // Counts letters, not bytes, so the cut never splits one: 12 letters stay whole, 13 become 12
    // and the ellipsis.
    const auto isBeyond = [&](char byte) {
        // The other bytes of a letter follow its first.
        constexpr int mark = 0xC0, following = 0x80;
        return (byte & mark) != following && ++letters > longest;
    };
    const auto end = std::ranges::find_if(name, isBeyond);
    return end == name.end() ? name : std::string(name.begin(), end) + "…";
}

} // namespace brisnel
