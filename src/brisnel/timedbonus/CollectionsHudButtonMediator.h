/*
 * Ties the button to the player's stats and the bonus's configuration. Nothing is bound until the
 * configuration is there; from then on, the start and length of the wait are worked out from the
 * stats whenever they are needed.
 */
#pragma once

#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/config/ConfigService.h"
#include "brisnel/timedbonus/CollectionsHudButtonView.h"
#include "brisnel/timedbonus/CollectionsModel.h"
#include "sorbel/display/view/ViewMediator.h"

namespace brisnel {

/// Has the button count down from the last time that the bonus was collected.
class CollectionsHudButtonMediator
    : public Described<CollectionsHudButtonMediator, ViewMediator<CollectionsHudButtonView>> {
public:
    void onRegister() override;

private:
    void onConfigured(std::shared_ptr<const proto::CollectionsConfig> config);
    void countAnew();
    void updateTimerSettings();
    void onDue();
    void showDue();
    void offerToHurry();
    void onCollect();
    void onHurry();
    void onShortened();

    // Never "not a number" once the stats are initialized.
    double lastCollectTime() const;
    double harvestMinutes() const;

    // Lets the first tap on the countdown through when nothing was collected in this run.
    double _collectedAt = -std::numeric_limits<double>::infinity();
    Shared<CollectionsModel> _bonus;
    Shared<PlayerStatsModel> _stats;
    Shared<ConfigService> _configurations;
    Shared<BrisnelConfigModel> _catalogue;
};

} // namespace brisnel
