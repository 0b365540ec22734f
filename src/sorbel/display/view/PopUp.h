#pragma once

#include "platform/core/Callback.h"

#include <memory>

namespace sorbel {

class IDisplayElement;

// How dialogs, and panes that open like them, come and go.

/// Springs up, a little too far.
void popUp(const std::shared_ptr<IDisplayElement>& element, Callback<void()> onEnd = {}, double firstScale = 0.7);
void shrinkAway(const std::shared_ptr<IDisplayElement>& element, Callback<void()> onEnd = {});

} // namespace sorbel
