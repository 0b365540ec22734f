#pragma once

#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/core/TickingTimer.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// What a player is to see of something new, as the configuration says.
struct Tutorial {
    /// By which the player's save knows it.
    std::uint32_t id = 0;
    /// Its symbol is "Screen" and this.
    std::string name;
    /// The texts are this with "_title" and "_body". Without it, the symbol has its own.
    std::string text;
    /// What is explained next.
    std::string next;
    /// What the bar over all screens does about it.
    std::string barOutcome;
    /// What the player is to do, or can do instead, as events of the bus: until then the tutorial lies over the screen,
    /// which goes on.
    std::vector<std::string> until;
    /// Below the bar over all screens, for the player to touch that instead of the tutorial.
    bool isBelowBar = false;
    bool ignoresBackButton = false;
};

/// One thought, over the real screen. It counts as seen once it was in sight for a second, or the player has answered.
class TutorialView : public Described<TutorialView, UIDialogView> {
public:
    explicit TutorialView(Tutorial tutorial);

    static void describe(Description<TutorialView>& dialog) {
        using Self = TutorialView;
        dialog.property<&Self::_symbol>("symbol")
            .asset("element", {.reference = "symbol"})
            .extras<&Self::_btnClose>()
            .asset<&Self::_title>({.name = "txtTitle", .isExtra = true})
            .asset<&Self::_body>({.name = "txtSubText", .isExtra = true});
    }

    void onPlacedInFront() override;
    void onPlacedBehindFrontDialog() override;
    void close() override;

protected:
    void onInitialize() override;
    void onClosed() override;
    std::shared_ptr<IDisplayElementContainer> movingPart() const override { return _panel; }

private:
    void leave();
    void countAsSeen();

    Tutorial _tutorial;
    Shared<Bus> _bus;
    bool _isLeaving = false;
    std::shared_ptr<AssetReference> _symbol;
    std::shared_ptr<UIButton> _btnClose;
    std::shared_ptr<TextView> _title;
    std::shared_ptr<TextView> _body;
    std::shared_ptr<IDisplayElementContainer> _panel;
    TickingTimer _sight{1000, 1, bound<&TutorialView::countAsSeen>(this)};
};

} // namespace brisnel
