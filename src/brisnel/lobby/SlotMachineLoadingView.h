/*
 * Declares the cover shown on the way into a machine, and the mediator that keeps it informed. The
 * view knows nothing of downloads: it is told a share between 0 and 1, and told when loading is
 * complete. Its back button, the delayed call that shows it and the handling of the back key
 * belong together, so a change to one touches the others.
 */
#pragma once

#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/model/SlotModel.h"
#include "brisnel/common/screens/FadingTransitionView.h"
#include "brisnel/download/SlotsDownloadingQueue.h"
#include "platform/context/Bus.h"
#include "platform/tween/Playable.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Covers the way into a machine, in the machine's colour. Whoever has to wait for long can go back.
class SlotMachineLoadingView : public Described<SlotMachineLoadingView, FadingTransitionView> {
public:
    /// The message is the id of a text.
    SlotMachineLoadingView(std::shared_ptr<const SlotModel> slot, std::string message);

    static void describe(Description<SlotMachineLoadingView>& loading) {
        using Self = SlotMachineLoadingView;
        // The name "label" is looked for inside the download panel, which is hidden until the
        // first progress arrives.
        loading.asset("element", {"loading", "ScreenSlotLoading"})
            .asset<&Self::_message>({.name = "labelLoadingText"})
            .assets<&Self::_loadingAnim>()
            .asset<&Self::_icon>({.name = "anchorSlotIcon"})
            .assets<&Self::_panelDownloadText>()
            .asset<&Self::_percent>({.name = "label", .parent = "panelDownloadText"})
            .extras<&Self::_btnBack>();
    }

    const std::string& slotId() const { return _slot->id; }
    /// From 0 to 1. Shown from the first call on.
    void setDownloadProgress(double progress);
    /// The screen comes next.
    void loadComplete();
    // The back key works only while the back button can be seen: not during the first seconds, and
    // not after loadComplete.
    bool isBlockingBackKey() const override { return !_btnBack->element()->isVisible(); }

    void onStageResize() override;
    void transitionOut(Callback<void()> callback) override;

protected:
    void onInitialize() override;

private:
    Shared<Bus> _bus;
    std::shared_ptr<const SlotModel> _slot;
    std::string _messageId;
    // The coloured area behind the rest; null until onInitialize, which onStageResize has to allow
    // for.
    std::shared_ptr<IDisplayElement> _ground;
    std::shared_ptr<TextView> _message;
    std::shared_ptr<IDisplayElementContainer> _loadingAnim;
    std::shared_ptr<AnchorView> _icon;
    std::shared_ptr<IDisplayElementContainer> _panelDownloadText;
    std::shared_ptr<ITextDisplayElement> _percent;
    std::shared_ptr<UIButton> _btnBack;
    // The pending call that shows the back button; loadComplete kills it.
    std::shared_ptr<Playable> _patience;
};

// Connects the view to the download queue of its machine, if there is one, and to the event that
// ends the loading.
class SlotMachineLoadingMediator : public Described<SlotMachineLoadingMediator, ViewMediator<SlotMachineLoadingView>> {
public:
    void onRegister() override;

private:
    Shared<SlotsDownloadingQueue> _downloads;
    // No method uses it: it is held for exactly as long as the mediator lives.
    TopHUDHold _hudHold;
};

} // namespace brisnel
