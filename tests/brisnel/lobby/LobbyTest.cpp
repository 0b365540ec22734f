#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/lobby/LobbySlotEntryView.h"
#include "brisnel/lobby/ProcessLobbyFriendsCommand.h"
#include "brisnel/slots/MachineFixture.h"

#include <gmock/gmock.h>

using namespace brisnel;
using platform::record;
using testing::ElementsAre;
using testing::Pair;

namespace {

class LobbyTest : public MachineFixture {
protected:
    /// Those that the player can enter, and in brackets the one with the mascot.
    std::string openMachines() {
        std::string open;
        const platform::Shared<sorbel::MainViewManager> views;
        for (const auto& machine : views->currentScreenView()->getChildViewsByClass<LobbySlotEntryView>()) {
            const auto mascots = machine->getChildViewsByClass<AvatarView>();
            const std::string& id = machine->model().id;
            const auto way = machine->getChildViewByName("componentHitArea");
            if (std::dynamic_pointer_cast<sorbel::UIButton>(way)->isEnabled())
                open += mascots.empty() ? id + ' ' : '(' + id + ") ";
        }
        return open;
    }

    platform::Shared<PlayerStatsModel> player;
};

platform::Value friendAt(int level, const char* id) {
    return record({{"score", level}, {"user", record({{"id", id}})}});
}

} // namespace

TEST_F(LobbyTest, OpensMachinesOneAfterTheOther) {
    EXPECT_EQ(openMachines(), "(s1g1m1) ");
    player->xp()->setLevel(7);
    wait([&] { return openMachines() == "s1g1m1 (s1g2m1) "; });
    // The next star of a meter that isn't complete is lit, too, and each only once.
    player->xp()->setLevel(7);
    wait([&] { return openMachines() == "s1g1m1 s1g2m1 (s1g3m1) "; });
    advance(5000);
    EXPECT_EQ(player->getSlot("s1g4m1")->progressUnlocked, 1);
    EXPECT_EQ(player->getSlot("s1g4m1")->progressToUnlock, 0);
}

TEST(FriendsByLevelTest, SortsFriendsIntoBandsOfTenLevels) {
    const FriendsByLevel friends({friendAt(9, "d"), friendAt(14, "me"), friendAt(5, "a"), friendAt(30, "c"),
                                  friendAt(10, "b"), record(), "nonsense"},
                                 "me");
    EXPECT_THAT(friends.bands,
                ElementsAre(Pair(0, ElementsAre("a", "d")), Pair(1, ElementsAre("b")), Pair(3, ElementsAre("c"))));
}
