#pragma once

#include <string>

namespace brisnel {

/// The whole address of a page. One of our own server may have only its path, and "%locale%" for the player's language:
/// "pages/help-%locale%".
std::string addressOfPage(std::string url);

} // namespace brisnel
