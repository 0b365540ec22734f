#include "brisnel/store/purchase/MTXService.h"

#include "brisnel/FeatureFixture.h"
#include "brisnel/init/ServerAccessSetupCommand.h"

#include <pugixml.hpp>

using namespace brisnel;

using MTXServiceTest = FeatureFixture;

TEST_F(MTXServiceTest, AddsOnlyMoneyToTheWallet) {
    setUp<ServerAccessSetupCommand>();
    injector().mapSingleton<BuildConfigModel>();
    injector().mapSingleton<MTXService>();
    const auto money = [](int amount, const char* currency) {
        return proto::Reward{.walletReward = proto::WalletReward{.amount = amount, .currencyType = currency}};
    };
    const BasePlayerModel& wallet = get<BasePlayerModel>();
    const double coins = wallet.coins(), diamonds = wallet.diamonds();
    get<MTXService>().mtxController().purchaseComplete.dispatch(
        {}, {.rewards = {money(250, "COINS"),
                         money(9, "coins"),
                         {.energyReward = proto::EnergyReward{.amount = 9}},
                         money(3, "DIAMONDS")}});
    EXPECT_EQ(wallet.coins(), coins + 250);
    EXPECT_EQ(wallet.diamonds(), diamonds + 3);
}
