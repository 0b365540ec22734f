#pragma once

#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "sorbel/assets/DownloadingQueue.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/view/ScreenLayerView.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {

/// Covers the window until the first screen is there, and between two screens. At first the player still sees the
/// former screen there: who doesn't have to wait never sees this one. While something is downloaded, it tells how far
/// that is. There is one, which is shared.
class LoadingScreenContentView
    : public Described<LoadingScreenContentView, ScreenLayerView, IViewBlocksAndroidBackButton> {
public:
    using Described::Described;

    static void describe(Description<LoadingScreenContentView>& screen) {
        screen.asset("element", {"loading", "ScreenLoading"})
            .assets<&LoadingScreenContentView::_loadingAnim, &LoadingScreenContentView::_panelDownloadText>()
            .asset<&LoadingScreenContentView::_downloadLabel>({.name = "label", .parent = "panelDownloadText"})
            .assets<&LoadingScreenContentView::_panelSlowLoadingText>()
            .asset<&LoadingScreenContentView::_messageLabel>({.name = "label", .parent = "panelSlowLoadingText"});
    }

    /// Tells how far these downloads are. The screen keeps them meanwhile, so they end with the game.
    void follow(std::shared_ptr<DownloadingQueue> downloads);
    /// From 0 to 1. What is shown never goes back while one download lasts.
    void setDownloadProgress(double progress);
    void hideDownloadProgress();
    /// Everything is there: only the logo stays, until the screen comes.
    void loadComplete();

    void show() override;
    /// What lies behind it can be seen, touched and left at once, while this one still goes.
    void hide() override;
    bool isBlockingBackKey() const override { return !_isLeaving; }

protected:
    void onInitialize() override;

private:
    void keepFormerScreen();
    void forgetFormerScreen();
    void end();

    std::shared_ptr<DownloadingQueue> _downloads;
    double _progress = 0;
    /// A picture of it, in front of all that is here.
    std::shared_ptr<View> _formerScreen;
    bool _isLeaving = false;
    std::shared_ptr<IDisplayElementContainer> _loadingAnim;
    std::shared_ptr<IDisplayElementContainer> _panelDownloadText;
    std::shared_ptr<ITextDisplayElement> _downloadLabel;
    std::shared_ptr<IDisplayElementContainer> _panelSlowLoadingText;
    std::shared_ptr<ITextDisplayElement> _messageLabel;
};

/// Tells the loading screen when the next screen has all that it needs.
class LoadingScreenContentMediator
    : public Described<LoadingScreenContentMediator, ViewMediator<LoadingScreenContentView>> {
public:
    void onRegister() override;
};

} // namespace brisnel
