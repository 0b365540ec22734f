#pragma once

#include "brisnel/common/Barrier.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/rest/GameServerCommand.h"
#include "brisnel/config/ConfigService.h"

namespace brisnel {

/// Loads the catalogue, and what happens at first-time events.
class InitBrisnelConfigCommand : public platform::Described<InitBrisnelConfigCommand, platform::Command> {
public:
    static constexpr const char* COMPLETE = "InitBrisnelConfigCommand_COMPLETE";

    InitBrisnelConfigCommand(std::shared_ptr<BrisnelConfigModel> catalogue,
                             std::shared_ptr<FirstTimeConfigModel> firstTimeEvents)
        : _catalogue(std::move(catalogue)), _firstTimeEvents(std::move(firstTimeEvents)) {}

    void execute() override;

private:
    template <class T, class Model>
    void load(const std::string& name, std::shared_ptr<Model> model);

    std::shared_ptr<BrisnelConfigModel> _catalogue;
    std::shared_ptr<FirstTimeConfigModel> _firstTimeEvents;
    Barrier _barrier;
};

/// Asks for the player whose session has just begun. The progress has to wait for the catalogue that it refers to.
class DispatchPostFirstAuthEventsCommand
    : public platform::Described<DispatchPostFirstAuthEventsCommand, platform::Command> {
public:
    DispatchPostFirstAuthEventsCommand(std::shared_ptr<BasePlayerModel> wallet,
                                       std::shared_ptr<BrisnelConfigModel> catalogue)
        : _wallet(std::move(wallet)), _catalogue(std::move(catalogue)) {}

    void execute() override;

private:
    std::shared_ptr<BasePlayerModel> _wallet;
    std::shared_ptr<BrisnelConfigModel> _catalogue;
};

/// Loads something of the player, without which the start doesn't go on.
class LoadPlayerCommand : public platform::Described<LoadPlayerCommand, GameServerCommand> {
public:
    using Described::Described;

protected:
    /// Throws unless it is the account that plays.
    void requireAccount(const std::string& id) const;

    void processHttpAccepted(const sorbel::RestAnswer& answer) override { processNetworkError(answer); }
    /// Another device has taken the account over since the sign-in. The one that starts now takes it back.
    void processHttpConflict(const sorbel::RestAnswer& answer) override { processHttpUnauthorized(answer); }
};

/// Fills the wallet.
class RequestLoadPlayerCommand : public platform::Described<RequestLoadPlayerCommand, LoadPlayerCommand> {
public:
    using Described::Described;

protected:
    void populate() override;
    void read(const sorbel::RestAnswer& answer) override;
    void onSuccessHandler(const sorbel::RestAnswer& answer) override;
};

/// Fills the player's progress, and then has the server told what it doesn't know yet of an earlier run. If there was
/// anything, all is loaded again.
class RequestLoadPlayerStatsCommand : public platform::Described<RequestLoadPlayerStatsCommand, LoadPlayerCommand> {
public:
    using Described::Described;

protected:
    void read(const sorbel::RestAnswer& answer) override;
    void onSuccessHandler(const sorbel::RestAnswer& answer) override;

private:
    void onSynced(bool isReloadNeeded);
    void reload();
    /// Goes on with the start, now that all of the player is there.
    void proceed();
};

} // namespace brisnel
