#pragma once

#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// A part of the game. What it has and does stands in its set-up command, which lies in its own folder; here is what it
/// is about.
template <class Self>
using Feature = platform::Described<Self, sorbel::FeatureSetupCommand>;

/// What the game tells of how it is played.
struct AnalyticsSetupCommand : Feature<AnalyticsSetupCommand> {
    void execute() override;
};
/// Shares what speaks to the servers. It asks for the analytics and save services, the build's configuration, the login
/// model and the texts, which others share.
struct ServerAccessSetupCommand : Feature<ServerAccessSetupCommand> {
    void execute() override;
};
/// Shares the models of the player and of what can be played. The start fills them.
struct PlayerSetupCommand : Feature<PlayerSetupCommand> {
    void execute() override;
};
/// Shares what records and saves the player's changes.
struct MapSaveCommands : Feature<MapSaveCommands> {
    void execute() override;
};
/// The events by which bonus games have their state saved.
struct MapBonusModeEvents : Feature<MapBonusModeEvents> {
    void execute() override;
};
/// Maps the links of the start, each of which ends with the event that runs the next.
struct StartSetupCommand : Feature<StartSetupCommand> {
    void execute() override;
};
/// The alerts of the game itself. Those of the operating system are there before, for what goes wrong at the start.
struct AlertsSetupCommand : Feature<AlertsSetupCommand> {
    void execute() override;
};
/// Measures how fast the game runs on the player's device.
struct ProfilerSetupCommand : Feature<ProfilerSetupCommand> {
    void execute() override;
};
/// The menu with all that it leads to, and web pages for whoever has one to show.
struct OptionsSetupCommand : Feature<OptionsSetupCommand> {
    void execute() override;
};
/// Keeps the player from touching anything for a while.
struct CoverSetupCommand : Feature<CoverSetupCommand> {
    void execute() override;
};
/// The back key, where the device has one.
struct AndroidSetupCommand : Feature<AndroidSetupCommand> {
    void execute() override;
};
/// Keeps players from a build that the servers no longer know.
struct VersionSetupCommand : Feature<VersionSetupCommand> {
    void execute() override;
};
/// What the game asks of its players: to rate it, to like its page, or to tell what could be better.
struct ViralSetupCommand : Feature<ViralSetupCommand> {
    void execute() override;
};
/// How a machine is played: the spins, what presents them, and the pay table.
struct SpinSetupCommand : Feature<SpinSetupCommand> {
    void execute() override;
};
/// The free spins of the machines.
struct FreeSpinSetupCommand : Feature<FreeSpinSetupCommand> {
    void execute() override;
};
/// The player can stake the win of a spin on chests.
struct GambleSetupCommand : Feature<GambleSetupCommand> {
    void execute() override;
};
/// The way of a player from level to level: experience, the machines that it unlocks, and the dialogs that tell of it.
struct ProgressionSetupCommand : Feature<ProgressionSetupCommand> {
    void execute() override;
};
/// The wheel of the day.
struct DailyBonusSetupCommand : Feature<DailyBonusSetupCommand> {
    void execute() override;
};
/// Coins that the player can collect every few hours.
struct TimedBonusSetupCommand : Feature<TimedBonusSetupCommand> {
    void execute() override;
};
/// The slot machines.
struct MachineSetupCommand : Feature<MachineSetupCommand> {
    void execute() override;
};
/// Sets up pick-a-prize.
struct ATWPickerSetupCommand : Feature<ATWPickerSetupCommand> {
    void execute() override;
};
/// The offer to try a bonus game again.
struct BonusUpsellSetupCommand : Feature<BonusUpsellSetupCommand> {
    void execute() override;
};
/// The raining money, a bonus game of some machines.
struct RainMoneySetupCommand : Feature<RainMoneySetupCommand> {
    void execute() override;
};
/// What a new player is shown.
struct TutorialSetupCommand : Feature<TutorialSetupCommand> {
    void execute() override;
};
/// Accounts of other networks, by which the player comes to the same account of the game on every device.
struct LoginSetupCommand : Feature<LoginSetupCommand> {
    void execute() override;
};
/// The games service of the device, and the ways to its screens.
struct GoogleGamesSetupCommand : Feature<GoogleGamesSetupCommand> {
    void execute() override;
};
/// The player's account at Facebook, and what friends see and are told there.
struct FacebookSetupCommand : Feature<FacebookSetupCommand> {
    void execute() override;
};
/// What the player has achieved, which the games service of the device keeps.
struct AchievementsSetupCommand : Feature<AchievementsSetupCommand> {
    void execute() override;
};
/// The collections of cards, which come in lucky packs.
struct CollectiblesSetupCommand : Feature<CollectiblesSetupCommand> {
    void execute() override;
};
/// Tournaments: what each machine shows of its own, and the dialogs about them.
struct TournamentsSetupCommand : Feature<TournamentsSetupCommand> {
    void execute() override;
};
/// What the player is asked to do, and the rewards for it.
struct QuestsSetupCommand : Feature<QuestsSetupCommand> {
    void execute() override;
};
/// The store of coins and diamonds, and what waits there of earlier purchases.
struct StoreSetupCommand : Feature<StoreSetupCommand> {
    void execute() override;
};
/// The lobbies of the suites, and the way from there into a machine.
struct LobbySetupCommand : Feature<LobbySetupCommand> {
    void execute() override;
};
/// What a player has to answer before the first machine.
struct AgeGateSetupCommand : Feature<AgeGateSetupCommand> {
    void execute() override;
};
/// Links that lead into the game.
struct DeepLinksSetupCommand : Feature<DeepLinksSetupCommand> {
    void execute() override;
};
/// Messages that the device shows while nobody plays.
struct PushSetupCommand : Feature<PushSetupCommand> {
    void execute() override;
};
/// Those who measure which advertisements bring players.
struct AttributionSetupCommand : Feature<AttributionSetupCommand> {
    void execute() override;
};
/// The advertisements between two screens.
struct AdsSetupCommand : Feature<AdsSetupCommand> {
    void execute() override;
};
/// The bar over lobbies and machines.
struct TopHUDSetupCommand : Feature<TopHUDSetupCommand> {
    void execute() override;
};
/// What is there for developers alone, when the options ask for it.
struct SetupDevOpsContext : Feature<SetupDevOpsContext> {
    void execute() override;
};
/// Has the identity checked when the servers can be used.
struct MapTessikCommands : Feature<MapTessikCommands> {
    void execute() override;
};

} // namespace brisnel
