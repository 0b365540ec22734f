/*
 * Covers the screen while a machine loads, with its icon, a message and, if there is a download, a
 * percentage. The mediator passes on the progress of the machine's download queue, and calls
 * loadComplete when ScreenLoaded arrives. The way back appears only after a wait, and is withdrawn
 * once loading is done. The cover goes away only after the interstitial has had its turn.
 */
#include "brisnel/lobby/SlotMachineLoadingView.h"

#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/common/screens/BrisnelScreenLoaderBase.h"
#include "brisnel/ui/SlotMachineViews.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/element/IDisplayElementFactory.h"

#include <cmath>

namespace brisnel {
namespace {

constexpr const char* goBack = "SlotMachineLoadingView_GO_BACK";

/// The catalogue writes colours as "0x3f7d3a" or as decimal numbers. Black when it is no number.
std::uint32_t colorOf(const std::string& text) {
    // Text that begins with "0x" is read as hexadecimal, so "0x10" gives 16, while "10" gives 10.
    return static_cast<std::uint32_t>(std::strtoul(text.c_str(), nullptr, text.starts_with("0x") ? 16 : 10));
}

} // namespace

SlotMachineLoadingView::SlotMachineLoadingView(std::shared_ptr<const SlotModel> slot, std::string message)
    : Described(nullptr, "machine_loading"), _slot(std::move(slot)), _messageId(std::move(message)) {}

void SlotMachineLoadingView::onInitialize() {
    // Made one unit wide and high, and stretched over the viewport by onStageResize, which is
    // therefore called below.
    _ground = DisplayGlobalContext::elementFactory().createFilledDisplayElement(1, 1, colorOf(_slot->themeColor));
    elementAsContainer()->addChildAt(*_ground, 0);
    _panelDownloadText->setVisible(false);
    _message->setText(_messageId);
    _icon->setView(create<SlotMachineEntryView>(_slot->suiteId, _slot->id));
    _loadingAnim->playDisplayState("start", nullptr, endless);
    onStageResize();
    _btnBack->hide();
    _btnBack->setClickEvent(goBack);
    bindEvent(goBack, bound<&SlotMachineLoadingView::close>(this));
    constexpr int patienceSeconds = 3;
    _patience = delayedCall(patienceSeconds, bound<&UIButton::show>(_btnBack.get()));
}

void SlotMachineLoadingView::loadComplete() {
    _loadingAnim->setVisible(false);
    // Otherwise the button could still appear after loading is done.
    _patience->kill();
    _btnBack->hide();
}

void SlotMachineLoadingView::onStageResize() {
    Described::onStageResize();
    // A resize may come before onInitialize has made the ground.
    if (!_ground)
        return;
    // The viewport need not begin at 0, so its origin counts for the button too: with x at -100
    // and a width of 1000, the button stands at 860.
    const Rect& screen = DisplayGlobalContext::screenManager().viewport();
    _ground->setX(screen.x);
    _ground->setY(screen.y);
    _ground->setWidth(screen.width);
    _ground->setHeight(screen.height);
    constexpr double fromCorner = 40;
    _btnBack->element()->setX(screen.x + screen.width - fromCorner);
    _btnBack->element()->setY(screen.y + fromCorner);
}

void SlotMachineLoadingView::transitionOut(Callback<void()> callback) {
    ShowInterstitial::before(
        *_bus, bound(this, [this, callback = std::move(callback)] { Described::transitionOut(callback); }));
}

void SlotMachineLoadingView::setDownloadProgress(double progress) {
    _panelDownloadText->setVisible(true);
    // Rounds to the nearest whole percent: 0.346 gives 35.
    _percent->setTextParameters(record({{"amount", std::floor(100 * progress + 0.5)}}));
}

void SlotMachineLoadingMediator::onRegister() {
    if (const auto queue = _downloads->getResourceDownloadQue(view().slotId())) {
        queue->signalProgress.add(bound(this, [this](double progress) { view().setDownloadProgress(progress); }));
        // The signal tells only of later progress, so the present state is shown at once. A queue
        // that is complete and no longer running shows no percentage.
        if (queue->isRunning() || !queue->isComplete())
            view().setDownloadProgress(queue->progress());
    }
    bus().once<ScreenLoaded>(bound(this, [this] { view().loadComplete(); }));
}

} // namespace brisnel
