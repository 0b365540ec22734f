#include "brisnel/store/purchase/MTXService.h"

#include "brisnel/FeatureFixture.h"
#include "brisnel/common/Features.h"

#include <pugixml.hpp>

using namespace brisnel;

using MTXServiceTest = FeatureFixture;

TEST_F(MTXServiceTest, AddsToTheWalletWhatItLacks) {
    setUp<ServerAccessSetupCommand>();
    injector().mapSingleton<BuildConfigModel>();
    injector().mapSingleton<MTXService>();
    const BasePlayerModel& wallet = get<BasePlayerModel>();
    const double coins = wallet.coins(), diamonds = wallet.diamonds();
    for (const PurchaseOutcome outcome : {PurchaseOutcome::credited, PurchaseOutcome::creditedBefore})
        get<MTXService>().mtxController().purchaseEnded.dispatch(
            {outcome, "unknown", {proto::coins(250), proto::diamonds(3)}});
    EXPECT_EQ(wallet.coins(), coins + 250);
    EXPECT_EQ(wallet.diamonds(), diamonds + 3);
}
