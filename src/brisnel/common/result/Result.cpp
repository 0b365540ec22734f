#include "brisnel/common/result/Result.h"

#include <algorithm>

namespace brisnel {

const WindowValue* Result::window(std::string_view windowId) const {
    const auto found = std::ranges::find(windows, windowId, &WindowValue::windowId);
    return found == windows.end() ? nullptr : &*found;
}

const WinningCombination* Result::win(std::string_view patternId) const {
    const auto found =
        std::ranges::find_if(wins, [&](const WinningCombination& win) { return win.pattern->id == patternId; });
    return found == wins.end() ? nullptr : &*found;
}

} // namespace brisnel
