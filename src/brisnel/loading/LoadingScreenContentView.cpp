/*
 * Puts an opaque layer over the window while screens change and fades it out again. show() lays a
 * picture of the last frame on top, which fades away after a moment, and hide() goes by how much
 * of that picture is left. Both end in end(), which puts texts and animation back for the next
 * showing, as the same view is used again. Download progress comes in through the queue's signals
 * and is independent of showing and hiding.
 */
#include "brisnel/loading/LoadingScreenContentView.h"

#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "brisnel/common/screens/BrisnelScreenLoaderBase.h"
#include "platform/display/DisplayList.h"
#include "platform/display/Image.h"
#include "platform/display/RenderTexture.h"
#include "platform/tween/Tween.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/element/VitrelDisplayElement.h"
#include "sorbel/display/view/CoverView.h"

#include <algorithm>
#include <cmath>

namespace brisnel {
namespace {

/// What the player sees now.
std::shared_ptr<IDisplayElement> takePicture() {
    constexpr std::uint32_t black = 0;
    const GpuStage& stage = *DisplayList::current()->stage();
    const double width = stage.stageWidth(), height = stage.stageHeight();
    const auto picture = create<RenderTexture>(width, height, DisplayList::contentScale());
    picture->draw([&](Painter& painter, const DrawState& state) {
        // The black ground comes first, so that places where the stage draws nothing don't stay
        // transparent in the picture.
        painter.addQuad(nullptr, {}, {0, 0, width, height}, black, state);
        DisplayList::current()->root()->draw(painter, state);
    });
    return create<VitrelDisplayElement>(create<Image>(picture));
}

} // namespace

void LoadingScreenContentView::onInitialize() {
    _panelDownloadText->setVisible(false);
    constexpr double opaque = 1;
    addChildView(create<CoverView>("ground", opaque), 0);

    const int patienceSeconds = RandomNumberGeneratorUtil::getRandomIntInRange(16, 25);
    delayedCall(patienceSeconds, bound(this, [this] { _messageLabel->setText("loading_slow_progress"); }));
    show();
}

void LoadingScreenContentView::follow(std::shared_ptr<DownloadingQueue> downloads) {
    // The signal tells only of later changes, so the present state is shown here. A queue that is
    // complete already shows no number.
    if (!downloads->isComplete())
        setDownloadProgress(downloads->progress());
    downloads->signalProgress.add(bound<&LoadingScreenContentView::setDownloadProgress>(this));
    downloads->signalComplete.addOnce(bound<&LoadingScreenContentView::hideDownloadProgress>(this));
    _downloads = std::move(downloads);
}

void LoadingScreenContentView::setDownloadProgress(double progress) {
    // A lower value is ignored: after 0.4, a report of 0.35 still shows 40. Only
    // hideDownloadProgress() starts again from 0.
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

// ---- Coming and going

void LoadingScreenContentView::show() {
    // The picture has to be taken before alpha and visibility change below, or it would show this
    // screen instead of the former one. If this one is still fading out, the picture holds that
    // blend, so nothing jumps.
    if (_isLeaving || !element()->isVisible())
        keepFormerScreen();
    _isLeaving = false;
    Tween::to(element(), 0, {{"alpha", 1}});
    elementAsContainer()->setTouched(Touched::children);
    Described::show();
    _loadingAnim->setVisible(true);
    _loadingAnim->playDisplayState("start", {}, endless);
    _panelSlowLoadingText->setVisible(true);
}

void LoadingScreenContentView::keepFormerScreen() {
    constexpr double patienceSeconds = 0.3, fadeSeconds = 0.4;
    // Taken before the older picture is disposed of, since that one may still be part of what the
    // player sees.
    const auto picture = takePicture();
    const Rect& screen = DisplayGlobalContext::screenManager().viewport();
    picture->setX(screen.x);
    picture->setY(screen.y);
    picture->setWidth(screen.width);
    picture->setHeight(screen.height);
    forgetFormerScreen();
    addChildView(_formerScreen = create<View>(picture));
    // The view is disposed of after 0.3 + 0.4 = 0.7 seconds, but the pointer stays. That is why
    // hide() asks isDisposed() as well.
    Tween::to(picture, fadeSeconds, {{"alpha", 0}},
              {.delay = patienceSeconds, .onComplete = bound<&View::dispose>(_formerScreen.get())});
}

void LoadingScreenContentView::forgetFormerScreen() {
    if (_formerScreen)
        _formerScreen->dispose();
}

void LoadingScreenContentView::hide() {
    // Who has hardly seen it sees for a little longer what that was, while the next screen shines through.
    constexpr double fadeSeconds = 0.2, slowFadeSeconds = 0.5;
    if (_isLeaving || !element()->isVisible())
        return;
    // Stays set after end() until the next show(), so the back key is free and a second hide()
    // does nothing.
    _isLeaving = true;
    elementAsContainer()->setTouched(Touched::nobody);
    DisplayGlobalContext::screenManager().stage().touchInput().uncover();
    const bool isNew = _formerScreen && !_formerScreen->isDisposed();
    // Within the first 0.3 seconds the picture is still opaque and nobody has seen the loading
    // screen, so it goes without a fade. Up to 0.7 seconds it fades slowly, later quickly.
    if (isNew && _formerScreen->element()->alpha() == 1)
        return end();
    Tween::to(element(), isNew ? slowFadeSeconds : fadeSeconds, {{"alpha", 0}},
              {.ease = ease::sineIn, .onComplete = bound<&LoadingScreenContentView::end>(this)});
}

void LoadingScreenContentView::end() {
    Described::hide();
    forgetFormerScreen();
    _loadingAnim->stopCurrentDisplayState();
    hideDownloadProgress();
    _messageLabel->setText("loading_message_progress");
}

void LoadingScreenContentMediator::onRegister() {
    bus().on<ScreenLoaded>(bound(this, [this] { view().loadComplete(); }));
}

} // namespace brisnel
