#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/slots/atw/ATWAwardItemView.h"
#include "brisnel/slots/atw/ATWPickableView.h"
#include "brisnel/slots/atw/ATWPickerDisplays.h"
#include "brisnel/slots/atw/PickerMrQuandrelController.h"
#include "platform/context/Injector.h"
#include "sorbel/display/view/ScreenLayerView.h"

namespace brisnel {

/// The screen of pick-a-prize: items in rows, what tells how the game stands, and the mascot. It shows the first level
/// of the game that was made for it. What happens is up to its mediator.
class ATWPickerView : public Described<ATWPickerView, ScreenLayerView> {
public:
    ATWPickerView();

    static void describe(Description<ATWPickerView>& view);

    const std::shared_ptr<PickerModel>& model() const { return _model; }
    const proto::ATWPickerConfig& config() const { return *_config; }

    ATWPickableView& itemAt(std::size_t position) const { return *_grid->pickableViews().at(position); }
    /// Has every item do something: forAll(&ATWPickableView::shuffle).
    void forAll(void (ATWPickableView::*action)()) const;
    /// Those that are open and held the same celebrate together.
    void playMatches(const PickerResult& picked) const;
    /// Opens and marks all whammies.
    void playLose() const;
    /// Closes the items, with what lies in them now.
    void updateGridItems() const;

    /// Shows how the game stands after a pick.
    void update() const;
    void enableOfferModeControls() const;
    void disableOfferModeControls() const;
    /// Most picks that win have the mascot cheer.
    void playPositiveSometimes();

    void playAudio(const std::string& name) { triggerNodeEvent(name, "atw_picker"); }

protected:
    void onInitialize() override;

private:
    const std::vector<PickerResult>& results() const { return _model->pickers.at(0).awards; }
    void makeItems();
    void fill(std::size_t position) const;
    void addDisplays();
    void bringMascot();

    Shared<PickerModel> _model;
    Shared<BrisnelConfigModel> _catalogue;
    const proto::ATWPickerConfig* _config;
    ATWAwardItemViewFactory _awardViews;

    std::shared_ptr<AssetReference> _screenSymbol;
    std::shared_ptr<AssetReference> _avatarSymbol;
    std::shared_ptr<IDisplayElementContainer> _tweenable;
    std::shared_ptr<AnchorView> _anchorInstructions;
    std::shared_ptr<AnchorView> _leftPlace;
    std::shared_ptr<AnchorView> _middlePlace;
    std::shared_ptr<AnchorView> _rightPlace;
    std::shared_ptr<AnchorView> _anchorMrQ1;
    std::shared_ptr<AnchorView> _anchorMrQ2;
    std::shared_ptr<AvatarView> _avatar;

    std::shared_ptr<ATWPickableGridView> _grid;
    std::optional<PickerMrQuandrelController> _mascot;
    // Those that the mode has.
    std::shared_ptr<ATWPicksRemainingView> _picksRemaining;
    std::shared_ptr<ATWStrikesView> _strikes;
    std::shared_ptr<ATWWinningsAmountView> _winnings;
    std::shared_ptr<ATWMultiplierView> _multipliers;
    std::shared_ptr<ATWOfferModeControlsView> _offerControls;
};

} // namespace brisnel
