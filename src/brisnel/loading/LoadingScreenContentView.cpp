#include "brisnel/loading/LoadingScreenContentView.h"

#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/common/screens/BrisnelScreenLoaderBase.h"
#include "platform/tween/Playable.h"
#include "sorbel/display/view/CoverView.h"

#include <algorithm>
#include <cmath>

namespace brisnel {

void LoadingScreenContentView::onInitialize() {
    _panelDownloadText->setVisible(false);
    constexpr double opaque = 1;
    addChildView(create<CoverView>("ground", opaque), 0);

    const int patienceSeconds = RandomNumberGeneratorUtil::getRandomIntInRange(16, 25);
    delayedCall(patienceSeconds, bound(this, [this] { _messageLabel->setText("loading_slow_progress"); }));
    show();
}

void LoadingScreenContentView::follow(std::shared_ptr<DownloadingQueue> downloads) {
    if (!downloads->isComplete())
        setDownloadProgress(downloads->progress());
    downloads->signalProgress.add(bound<&LoadingScreenContentView::setDownloadProgress>(this));
    downloads->signalComplete.addOnce(bound<&LoadingScreenContentView::hideDownloadProgress>(this));
    _downloads = std::move(downloads);
}

void LoadingScreenContentView::setDownloadProgress(double progress) {
    _progress = std::max(_progress, progress);
    _panelDownloadText->setVisible(true);
    _downloadLabel->setTextParameters(record({{"amount", std::round(_progress * 100)}}));
}

void LoadingScreenContentView::hideDownloadProgress() {
    _progress = 0;
    _panelDownloadText->setVisible(false);
}

void LoadingScreenContentView::loadComplete() {
    hideDownloadProgress();
    _loadingAnim->setVisible(false);
    _panelSlowLoadingText->setVisible(false);
}

void LoadingScreenContentView::show() {
    Described::show();
    _loadingAnim->setVisible(true);
    _loadingAnim->playDisplayState("start", {}, endless);
    _panelSlowLoadingText->setVisible(true);
}

void LoadingScreenContentView::hide() {
    Described::hide();
    _loadingAnim->stopCurrentDisplayState();
    hideDownloadProgress();
    _messageLabel->setText("loading_message_progress");
}

void LoadingScreenContentMediator::onRegister() {
    bus().on<ScreenLoaded>(bound(this, [this] { view().loadComplete(); }));
}

} // namespace brisnel
