#pragma once

#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/lobby/LobbyFriendEntryView.h"
#include "brisnel/lobby/LobbySlotEntryView.h"
#include "brisnel/lobby/StarsProgressionView.h"
#include "brisnel/login/LoginModel.h"
#include "platform/context/Injector.h"
#include "platform/display/MomentumController.h"
#include "proto/MachineLobby.h"

namespace brisnel {

/// The board of a suite: its machines along one way, with stars from each to the next. It is wider than the screen, and
/// follows the finger; what lies behind it is left behind a little, and what is nearer runs ahead.
class MachineLobbyAreaView : public Described<MachineLobbyAreaView, View> {
public:
    /// The data has the `suiteId`.
    static inline const EventType GOTO_SUITE = "gotoSuite";

    MachineLobbyAreaView(const std::string& suiteId, std::shared_ptr<const proto::MachineLobbyConfig> config);

    static void describe(Description<MachineLobbyAreaView>& board) {
        using Self = MachineLobbyAreaView;
        board.property<&Self::_boardSymbol>("boardSymbol")
            .property<&Self::_avatarSymbol>("avatarSymbol")
            .asset("element", {.reference = "boardSymbol"})
            .asset<&Self::_avatar>({.reference = "avatarSymbol", .isAddedByHand = true})
            .asset<&Self::_foreground>({.name = "ComponentForeground", .isExtra = true})
            .asset<&Self::_middleground>({.name = "ComponentBGLayer1"})
            .asset<&Self::_background>({.name = "ComponentBGLayer2"});
    }

    /// Lights the stars that the player has earned since the lobby was last seen, and opens the machines that they lead
    /// to, one after the other.
    void revealProgress();

    /// The places for friends beside each machine, in the order of their unlocking; none beside the last.
    using FriendRow = std::vector<std::shared_ptr<LobbyFriendEntryView>>;
    const std::vector<FriendRow>& friendRows() const { return _friendRows; }

    void onTick(std::uint32_t deltaMs) override;
    void onStageResize() override;
    void dispose() override;

protected:
    void onInitialize() override;

private:
    void addMachines();
    void addMeter(const std::shared_ptr<SlotModel>& slot, std::size_t number);
    void addFriendRows();
    void showFriendRows();
    void startLife();
    void showProgress();
    void linkNeighbour(const char* buttonName, int step);
    void listenToFinger();
    /// Where the board is when a machine, or one near it, lies at the left edge of the screen.
    std::optional<double> placeFor(std::size_t machine) const;
    double endOfWay() const;
    double followFinger(std::uint32_t deltaMs);
    double followMachine(std::uint32_t deltaMs);
    void moveBy(double distance);

    void revealStarsAfter(std::size_t machine);
    void openMachine(std::size_t machine);
    /// The last machine that is open; none when all are locked.
    std::shared_ptr<LobbySlotEntryView> newestMachine() const;

    Shared<BrisnelConfigModel> _catalogue;
    Shared<LoginModel> _logins;
    Shared<PlayerStatsModel> _playerStats;
    std::shared_ptr<const proto::MachineLobbyConfig> _config;
    std::shared_ptr<SuiteProgressModel> _suite;

    std::shared_ptr<AssetReference> _boardSymbol;
    std::shared_ptr<AssetReference> _avatarSymbol;
    std::shared_ptr<AvatarView> _avatar;
    std::shared_ptr<IDisplayElement> _foreground;
    std::shared_ptr<IDisplayElement> _middleground;
    std::shared_ptr<IDisplayElement> _background;

    /// In the order of their unlocking.
    std::vector<std::shared_ptr<LobbySlotEntryView>> _machines;
    /// The one at an index leads from that machine to the next, or to what comes after the last.
    std::vector<std::shared_ptr<StarsProgressionView>> _meters;

    std::vector<FriendRow> _friendRows;

    std::shared_ptr<PanGesture> _finger;
    std::shared_ptr<MomentumController> _momentum = create<MomentumController>();
    double _lobbyAreaStart = 0;
    double _lobbyAreaEnd = 0;
    /// Where the board glides to by itself.
    std::optional<double> _destination;
};

} // namespace brisnel
