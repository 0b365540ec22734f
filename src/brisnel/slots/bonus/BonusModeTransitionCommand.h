#pragma once

#include "brisnel/common/events/BonusGameEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/config/ConfigService.h"
#include "platform/context/Command.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// Brings the player from a machine into one of its bonus games. Each game derives its own from BonusTransitionOn: it
/// loads the configurations that say how the game goes, saves that it has begun, and shows it behind its intro.
///
///     void begin() override {
///         withConfiguration<proto::PickerConfig>(request.destModeId + "_picker", [this](const auto& config) {
///             enterBonus(PickerModeTypeData{});
///             goToBonus(create<RainMoneyIntroPopup>(…));
///         });
///     }
///
/// What can't be loaded, or throws, leaves the player at the machine, which then goes on.
class BonusModeTransitionCommand : public Described<BonusModeTransitionCommand, BasicCommand> {
protected:
    using Data = decltype(BonusModeStateData::data);

    virtual void begin() = 0;

    template <class T>
    void withConfiguration(const std::string& name, std::function<void(std::shared_ptr<const T>)> goOn) {
        attempt([&] {
            injector().get<ConfigService>()->getConfig<T>(name, [self = shared_from_this(), this, goOn](auto config) {
                attempt([&] { goOn(std::move(config)); });
            });
        });
    }

    /// Makes the state from which the game goes on when the player comes back, and saves it. The machine has it until
    /// the game ends.
    std::shared_ptr<BonusModeStateData> enterBonus(Data data);
    /// The game's screen has the id of the bonus mode. It loads behind the intro.
    void goToBonus(std::shared_ptr<TransitionDialogView> intro);

    BonusRequest request;
    const Shared<PlayerStatsModel> stats;
    const Shared<BrisnelConfigModel> catalogue;

private:
    void attempt(const std::function<void()>& work);

    Shared<ScreenNavigationContext> _navigation;
};

/// The one for the game that this event begins.
template <class Self, class Event>
class BonusTransitionOn : public Described<Self, BonusModeTransitionCommand> {
public:
    using Heard = Event;

    void execute(const Event& event) {
        this->request = event;
        this->begin();
    }
};

} // namespace brisnel
