#pragma once

#include "brisnel/store/dialog/StoreView.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/display/view/ViewEvents.h"

namespace brisnel {

/// Opens the store for whoever asks. There is one at most: another wish only changes its tab.
class StoreDialog : public Described<StoreDialog, Object> {
protected:
    void onCreated() override { _bus->on(bound<&StoreDialog::show>(this)); }

private:
    void show(const ShowStore& wish) {
        if (const auto store = _open.lock())
            return store->choose(wish);
        const auto store = create<StoreView>(wish);
        store->bindEvent(UIViewEvents::DIALOG_CLOSING, bound(this, [this] { _open.reset(); }));
        _open = store;
        _views->dialogManager().openDialogInFront(store);
    }

    Shared<Bus> _bus;
    Shared<MainViewManager> _views;
    std::weak_ptr<StoreView> _open;
};

} // namespace brisnel
