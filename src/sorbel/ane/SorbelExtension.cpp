/*
 * Opens the native extension once, in the constructor, and puts questions to it by function name;
 * where it can't be opened, ask() hands back the caller's fallback and canOpenURL() says no.
 */
#include "sorbel/ane/SorbelExtension.h"

#include <cstdio>

namespace sorbel {

SorbelExtension::SorbelExtension() : _extension(Extension::open("com.ombrix.sorbel.ane.SorbelExtension")) {
    if (!_extension)
        std::fputs("Sorbel Extension is not supported on this platform\n", stderr);
}

bool SorbelExtension::canOpenURL(const std::string& url, const std::string& androidPackage) const {
    return _extension && _extension->call("canOpenURL", {url, androidPackage}).boolean();
}

Value SorbelExtension::ask(std::string_view function, Value fallback) const {
    return _extension ? _extension->call(function) : fallback;
}

} // namespace sorbel
