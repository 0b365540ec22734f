#include "brisnel/FeatureFixture.h"
#include "brisnel/pictures/FacebookDataFetcher.h"

using namespace brisnel;

using NameInRowTest = FeatureFixture;

/// Names come from people everywhere, and the game has letters for its own languages.
TEST_F(NameInRowTest, IsShortAndHasNoGaps) {
    struct Case {
        const char* name;
        const char* shown;
    };
    for (const auto& [name, shown] : {Case{"Mira", "Mira"},
                                      {"Jörg-Günther", "Jörg-Günther"},
                                      {"Maximilianeöäü", "Maximilianeö…"},
                                      {"小明", ""},
                                      {"Anna 🎉", ""},
                                      {"", ""}})
        EXPECT_EQ(nameInRow(name), shown) << name;
}
