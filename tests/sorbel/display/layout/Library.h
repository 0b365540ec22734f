#pragma once

#include "platform/files/Xml.h"
#include "sorbel/display/layout/DisplayLibraryDescription.h"

/// A library "demo" of these symbols.
inline sorbel::DisplayLibraryDescription readLibrary(const std::string& symbols) {
    const auto document = platform::parseXml("<library name='demo'>" + symbols + "</library>");
    return sorbel::DisplayLibraryDescription(document.document_element());
}

/// A symbol of that kind, which is there.
template <class Kind>
std::shared_ptr<const Kind> symbol(const sorbel::DisplayLibraryDescription& library, const std::string& name) {
    return std::dynamic_pointer_cast<const Kind>(library.element(name));
}
