#pragma once

#include "platform/display/Sprite.h"

namespace brisnel {

/// Everything that can be on the screen, around the middle of it.
class Showcase : public platform::Described<Showcase, platform::Sprite> {
protected:
    void onCreated() override;
};

} // namespace brisnel
