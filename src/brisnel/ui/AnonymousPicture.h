#pragma once

#include <numeric>
#include <string>

namespace brisnel {

/// The picture of a player who has none, a symbol of the pack "tournamentsHud". Everybody keeps the same one.
inline std::string anonymousPictureOf(const std::string& playerId) {
    constexpr int numPictures = 39;
    const int number = std::accumulate(playerId.begin(), playerId.end(), 0) % (numPictures + 1);
    return "_AnonPics_anonPic" + std::to_string(number == 0 ? 1 : number);
}

} // namespace brisnel
