#pragma once

#include "platform/display/NativePanel.h"

namespace platform {

/// Draws the question of a platform's store whether the player wants to buy.
class PurchaseSheet : public Described<PurchaseSheet, NativePanel> {
public:
    explicit PurchaseSheet(std::shared_ptr<NativeStage> stage);

protected:
    bool isWanted() const override;
    void fill(Container& panel) const override;
};

} // namespace platform
