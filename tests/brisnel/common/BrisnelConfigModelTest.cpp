/*
 * Parses small catalogues and checks which ids each lookup of the model accepts. A suite holds
 * slots and perhaps a transition element, and a slot may hold bonus configurations with ids of
 * their own. The lookups differ in which of these they find; an id they don't accept gives an
 * empty list or a null result.
 */
#include "Catalogue.h"

#include <gmock/gmock.h>

using namespace brisnel;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(BrisnelConfigModelTest, FindsEverythingByItsId) {
    const auto model =
        catalogue("suites { id: 'A' avatarPack: '' slots { id: 'a1' packs } slots { id: 'a2' packs"
                  " freespinSlotConfig { id: 'f2' packs } rainingMoneyConfig { id: 'r2' money } }"
                  " transitionElement { id: 't' } }"
                  "suites { id: 'B' avatarPack: '' slots { id: 'b1' packs atwPickerConfig { id: 'p1' } } }"
                  "suites { id: 'C' avatarPack: '' transitionElement { id: 'u' } }");
    EXPECT_THAT(model->suiteIds(), ElementsAre("A", "B", "C"));
    // The transition element counts as a slot of its suite here, after the real ones, while
    // getSlotIdsInSuite leaves it out.
    EXPECT_THAT(model->getSuiteSlotIds("A"), ElementsAre("a1", "a2", "t"));
    EXPECT_THAT(model->getSlotIdsInSuite("A"), ElementsAre("a1", "a2"));
    EXPECT_THAT(model->getSuiteSlotIds("C"), ElementsAre("u"));
    EXPECT_THAT(model->getSuiteSlotIds("D"), IsEmpty());
    EXPECT_THAT(model->getSlotIdsInSuite("D"), IsEmpty());

    EXPECT_EQ(model->getSlotConfigById("f2")->id, "f2");
    EXPECT_EQ(model->getSuiteForSlot("b1")->id, "B");
    EXPECT_EQ(model->getRainMoneyConfigById("r2")->id, "r2");
    EXPECT_EQ(model->getATWPickerConfigById("p1")->id, "p1");
    // A bonus id leads to the slot around it; an ordinary slot such as a1 has no parent and gives
    // an empty id.
    for (const auto& [mode, slot] : {std::pair("f2", "a2"), {"r2", "a2"}, {"p1", "b1"}, {"a1", ""}})
        EXPECT_EQ(model->getParentSlotIdForBonusMode(mode), slot) << mode;
    for (const char* id : {"f2", "r2", "t", ""})
        EXPECT_FALSE(model->getSuiteForSlot(id)) << id;
    for (const char* id : {"r2", "p1", "t"})
        EXPECT_FALSE(model->getSlotConfigById(id)) << id;
    EXPECT_FALSE(model->getATWPickerConfigById("r2"));
}

TEST(BrisnelConfigModelTest, KnowsTheLevelsOfItsTable) {
    const auto model = catalogue("xpLevels: [{ level: 1 }, { level: 2 }, { level: 4 }]");
    EXPECT_EQ(model->getXPLevelConfig(2)->level, 2u);
    // The entry for level 4 is third in the list and is found neither as 3 nor as 4. An entry
    // counts where its place matches its level, as level 2 does in second place.
    for (const std::uint32_t level : {0, 3, 4})
        EXPECT_FALSE(model->getXPLevelConfig(level)) << level;
}
