/*
 * Tests how PendingPurchases keeps purchases on disk for each account until they are deleted. The
 * helpers make a new PendingPurchases for each call, so a result doesn't depend on what an earlier
 * object remembers. Other tests put bad sectors or damaged bytes under the account's file and
 * check that readable purchases still come through and that nothing is thrown away.
 */
#include "Refusals.h"
#include "brisnel/store/purchase/PurchaseSaveObject.h"
#include "platform/TemporaryStorage.h"
#include "platform/runtime/Clock.h"

#include <gmock/gmock.h>

using namespace brisnel;
namespace files = platform::files;
using testing::UnorderedElementsAre;

namespace {

class PendingPurchasesTest : public testing::Test {
protected:
    std::vector<std::string> orders(const std::string& account) const {
        std::vector<std::string> ids;
        for (const PurchaseSaveObject& purchase : PendingPurchases(storage.directory(), account).loadPurchases())
            ids.push_back(purchase.orderId);
        return ids;
    }
    // The receipt has a letter outside ASCII, to show that text survives being written and read.
    void save(const std::string& account, const std::string& order) const {
        PendingPurchases(storage.directory(), account).savePurchase({"caf\u00e9 " + order, order, "product"});
    }

    TemporaryStorage storage;
};

} // namespace

TEST_F(PendingPurchasesTest, KeepsEachOrderOfEachAccount) {
    // Order "2" is saved twice but must be listed once, as the matcher counts duplicates.
    for (const char* order : {"1", "2", "3", "2"})
        save("ann", order);
    // These names are awkward as parts of a file name: one looks like ann's file with a longer
    // ending, the other like a way out of the directory.
    save("ann.txt2", "4");
    save("../bob", "5");
    const PendingPurchases pending(storage.directory(), "ann");
    pending.deletePurchase("1");
    pending.deletePurchase("unknown");
    EXPECT_THAT(orders("ann"), UnorderedElementsAre("2", "3"));
    save("ann", "6");
    EXPECT_THAT(orders("ann"), UnorderedElementsAre("2", "3", "6"));
    EXPECT_THAT(orders("ann.txt2"), UnorderedElementsAre("4"));
    EXPECT_THAT(orders("../bob"), UnorderedElementsAre("5"));
    // Five bytes, not four, because the accented letter takes two in UTF-8.
    EXPECT_EQ(pending.loadPurchases()[0].jsonReceipt.substr(0, 5), "caf\u00e9");
}

TEST_F(PendingPurchasesTest, GivesTheFirstAccountWhatWasBoughtBefore) {
    save("ann", "1");
    save("", "2");
    save("", "3");
    // Purchases saved without an account go to whoever looks first. Ann must therefore be asked
    // before Bob, who then finds nothing.
    EXPECT_THAT(orders("ann"), UnorderedElementsAre("1", "2", "3"));
    EXPECT_THAT(orders("bob"), UnorderedElementsAre());
}

TEST_F(PendingPurchasesTest, LeavesWhatCannotBeReadForTheNextTimeAndGoesOnWithTheRest) {
    platform::SteppedClock clock;
    const platform::Clock::Replacement replacement(clock);
    for (const char* order : {"1", "2", "3"})
        save("ann", order);
    {
        const BadSectors badSectors({storage / "saveData_ann.txt"});
        // Looking again, 5 seconds apart, must neither bring an error nor make the store give up
        // the file that it can't read.
        for (int look = 0; look < 4; ++look) {
            EXPECT_THAT(orders("ann"), UnorderedElementsAre("2", "3"));
            clock.advance(5000);
        }
        save("ann", "4");
        PendingPurchases(storage.directory(), "ann").deletePurchase("2");
        EXPECT_THAT(orders("ann"), UnorderedElementsAre("3", "4"));
    }
    // Order "1" is back once the file can be read, and what was saved and deleted meanwhile still
    // holds.
    EXPECT_THAT(orders("ann"), UnorderedElementsAre("1", "3", "4"));
}

TEST_F(PendingPurchasesTest, SetsAsideWhatIsDamaged) {
    const files::Path file = storage / "saveData_ann.txt";
    // A record is its length in four bytes, the highest first, and then the JSON. Only the last
    // byte is filled, which is enough for the lengths below 256 used here.
    const auto withLength = [](int length, std::string text) { return std::string{0, 0, 0, char(length)} + text; };
    const std::string whole = R"({"jsonReceipt":"","orderId":"1","productId":"p","other":0})";
    // Bytes after the stated length and a field that isn't known are both ignored.
    files::write(file, withLength(int(whole.size()), whole + "more"));
    EXPECT_THAT(orders("ann"), UnorderedElementsAre("1"));
    // In turn: an empty file, 100 bytes promised but fewer there, an enormous length, JSON without
    // the needed fields, and no JSON at all.
    const std::vector<std::string> damaged{"", withLength(100, whole), "\xff\xff\xff\xff" + whole, withLength(2, "{}"),
                                           withLength(3, "no!")};
    for (const std::string& bytes : damaged) {
        files::write(file, bytes);
        EXPECT_THAT(orders("ann"), UnorderedElementsAre());
        EXPECT_FALSE(exists(file));
    }
    std::vector<std::string> kept;
    for (const files::Path& entry : files::list(storage.directory()))
        kept.push_back(files::read(entry));
    // Every damaged file is kept byte for byte under another name, and those names list in the
    // order in which the files were set aside.
    EXPECT_EQ(kept, damaged);
}
