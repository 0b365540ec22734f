/*
 * Puts the player's language into a page's address, and the game server's address before a bare
 * path.
 */
#include "brisnel/common/rest/PageAddress.h"

#include "platform/context/Injector.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/core/TextUtils.h"
#include "sorbel/rest/RESTServiceManager.h"

namespace brisnel {

std::string addressOfPage(std::string url) {
    constexpr std::string_view locale = "%locale%";
    if (const std::size_t place = url.find(locale); place != std::string::npos)
        url.replace(place, locale.size(), TextLocalizer::current()->getText("locale"));
    // A colon, as in "https:", marks an address that is whole already.
    if (url.find(':') != std::string::npos)
        return url;
    return joinPath(Shared<RESTServiceManager>()->services().gameServerUrl(), url);
}

} // namespace brisnel
