#pragma once

#include "brisnel/store/dialog/StoreView.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/display/view/ViewEvents.h"

namespace brisnel {

/// Opens the store for whoever asks. There is one at most: another wish only changes its tab.
class StoreDialog : public platform::Described<StoreDialog, platform::Object> {
protected:
    void onCreated() override { _bus->on(platform::bound<&StoreDialog::show>(this)); }

private:
    void show(const ShowStore& wish) {
        if (const auto store = _open.lock())
            return store->choose(wish);
        const auto store = platform::create<StoreView>(wish);
        store->bindEvent(sorbel::UIViewEvents::DIALOG_CLOSING, platform::bound(this, [this] { _open.reset(); }));
        _open = store;
        _views->dialogManager().openDialogInFront(store);
    }

    platform::Shared<platform::Bus> _bus;
    platform::Shared<sorbel::MainViewManager> _views;
    std::weak_ptr<StoreView> _open;
};

} // namespace brisnel
