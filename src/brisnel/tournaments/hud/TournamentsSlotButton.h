#pragma once

#include "brisnel/common/model/SlotModel.h"
#include "sorbel/display/view/MadeOfSymbol.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Where the tournaments are shown: on which machine, and which one is played there. Both are empty in a lobby.
struct TournamentPlace {
    std::string slotId;
    std::string tournamentId;
};

/// Leads to a machine that counts for a tournament, if the player may go there.
class TournamentsSlotButtonEntryView : public Described<TournamentsSlotButtonEntryView, MadeOfSymbol<View>> {
public:
    /// The data has the machine as `slotId`.
    static inline const EventType EVENT_SLOT_BUTTON_CLICKED = "TournamentsSlotButton_SlotButtonClicked";

    /// The library has the frame of the button.
    TournamentsSlotButtonEntryView(const std::string& library, std::shared_ptr<SlotModel> slot,
                                   const std::string& tournamentId, const TournamentPlace& place);

    static void describe(Description<TournamentsSlotButtonEntryView>& entry) {
        using Self = TournamentsSlotButtonEntryView;
        entry.extras<&Self::_slotButton>()
            .asset<&Self::_icon>({.name = "anchor_slotsIcon"})
            .assets<&Self::_lock>()
            .asset<&Self::_level>({.name = "txtLevel"});
    }

protected:
    void onInitialize() override;

private:
    void showLock();

    std::shared_ptr<SlotModel> _slot;
    bool _isHere;
    std::shared_ptr<UIButton> _slotButton;
    std::shared_ptr<AnchorView> _icon;
    std::shared_ptr<IDisplayElement> _lock;
    std::shared_ptr<TextView> _level;
};

} // namespace brisnel
