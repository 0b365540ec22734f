#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/TopHUDHold.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/slots/atw/ATWPickerView.h"
#include "proto/Picker.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {

/// Plays pick-a-prize: has the rules resolve each pick, shows and saves what it won, and at the end pays it all and
/// brings the player back to the machine.
class ATWPickerMediator : public Described<ATWPickerMediator, ViewMediator<ATWPickerView>> {
public:
    void onRegister() override;
    void onRemove() override;

private:
    void loadSounds();
    void onPickerAwarded(const PickerAward& award);

    void onPicked(const IDataEvent& event);
    bool isNearTheEnd() const;
    void react(ATWPickableView& item, const PickerResult& result);
    std::string prizeSoundOf(const PickerResult& result) const;

    void endGame();
    void onRejectWinnings();
    void onAcceptWinnings();
    void settle();
    void showResults(double coins);
    void leave();

    std::shared_ptr<PickerModel> _model = view().model();
    TopHUDHold _hudHold;
    DialogQueue::Hold _dialogHold;
    Shared<BrisnelConfigModel> _catalogue;
    Shared<ConfigService> _configurations;
    Shared<MainViewManager> _views;

    /// None until they have arrived, or when nothing is configured for the mode.
    std::shared_ptr<const proto::PickerUIConfig> _sounds;
    bool _isSettled = false;
};

} // namespace brisnel
