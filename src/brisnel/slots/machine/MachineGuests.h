#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/slots/machine/BasicSlotMrQCaptionView.h"
#include "brisnel/ui/AvatarView.h"
#include "sorbel/display/view/MadeOfSymbol.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

/// The animal that lives in the machine where the player is. Each machine has it as the symbol "friend".
class MachineFriendView : public Described<MachineFriendView, View> {
public:
    explicit MachineFriendView(std::shared_ptr<IDisplayElement> place) : Described(std::move(place)) {
        addChildView(create<MadeOfSymbol<View>>(machinePack(), "friend"));
    }

private:
    static std::string machinePack() {
        const Shared<BrisnelConfigModel> catalogue;
        return catalogue->getSlotConfigById(Shared<PlayerStatsModel>()->currentSlot)->resourcesPack;
    }
};

/// The mascot, come to the front. There is only one: on the screen behind, it is gone meanwhile.
class VisitingMascotView : public Described<VisitingMascotView, View> {
public:
    explicit VisitingMascotView(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {
        const auto screen = Shared<MainViewManager>()->currentScreenView();
        if (!screen)
            return;
        _atHome = screen->getChildViewsByClass<AvatarView>();
        for (const auto& words : screen->getChildViewsByClass<BasicSlotMrQCaptionView>())
            words->hide();
        leaveHome();
    }

    void onTick(std::uint32_t deltaMs) override {
        // Another visit that ends during this one sends the mascot home.
        leaveHome();
        Described::onTick(deltaMs);
    }

    void dispose() override {
        for (const auto& mascot : std::exchange(_atHome, {}))
            mascot->show();
        Described::dispose();
    }

private:
    void leaveHome() {
        for (const auto& mascot : _atHome)
            mascot->hide();
    }

    std::vector<std::shared_ptr<AvatarView>> _atHome;
};

} // namespace brisnel
