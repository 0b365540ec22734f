#pragma once

namespace brisnel {

/// A view that, while it is shown, keeps the back key of the device from closing dialogs and from leaving the game. It
/// may act on BackKeyPressed::TYPE itself.
class IViewBlocksAndroidBackButton {
public:
    virtual ~IViewBlocksAndroidBackButton() = default;
    /// Whether it does so now.
    virtual bool isBlockingBackKey() const { return true; }
};

} // namespace brisnel
