#pragma once

namespace brisnel {

/// A view that, while it is shown, keeps the back key of the device from closing dialogs and from leaving the game.
class IViewBlocksAndroidBackButton {
public:
    virtual ~IViewBlocksAndroidBackButton() = default;
    /// Whether it does so now.
    virtual bool isBlockingBackKey() const { return true; }

    /// The key was pressed while nothing else of this kind lay in front.
    virtual void onBackKey() {}
};

} // namespace brisnel
