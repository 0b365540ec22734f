#pragma once

#include "platform/display/NativePanel.h"

namespace platform {

/// Draws all that the network shows: its page, and its banners in the boxes that the game has given them.
class AdViews : public Described<AdViews, Object> {
public:
    explicit AdViews(std::shared_ptr<NativeStage> stage);

private:
    void update();

    std::shared_ptr<NativeStage> _stage;
    std::shared_ptr<NativePanel> _page;
    std::vector<std::shared_ptr<Container>> _shown;
};

} // namespace platform
