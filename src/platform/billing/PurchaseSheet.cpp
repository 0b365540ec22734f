/*
 * Builds the panel in which the player confirms or cancels a simulated purchase. It follows
 * Billing::changed and takes Billing::asking as its condition, so a store that begins to ask
 * brings it up and the answer takes it away. Both buttons call the store that is asking, which
 * ends the question itself.
 */
#include "platform/billing/PurchaseSheet.h"

#include "platform/billing/Billing.h"
#include "platform/display/NativeLook.h"
#include "platform/display/Rectangle.h"
#include "platform/runtime/Translation.h"

namespace platform {

namespace {

constexpr double purchaseWidth = 560, purchaseHeight = 340;

// Needs a store that is asking, as the pointer isn't checked.
void fillPurchase(Container& panel) {
    constexpr std::uint32_t noteColor = 0xF2C14E;
    constexpr double margin = 28, inner = purchaseWidth - 2 * margin, noteHeight = 64;
    // The buttons start at 340 - 56 - 28 = 256. Side by side they span 28 to 268 and 292 to 532,
    // with a gap of 24.
    constexpr double buttonWidth = 240, buttonHeight = 56, buttonTop = purchaseHeight - buttonHeight - margin;
    const Billing::Product& product = Billing::asking()->wanted();

    native::add(panel, create<Rectangle>(purchaseWidth, noteHeight, noteColor), 0, 0);
    native::add(panel, native::makeCentredText(inner, noteHeight, translated("Test purchase: no money is taken"), 22),
                margin, 0, "purchaseNote");
    // The title was translated when the product was found, so it is shown as it is.
    native::add(panel, native::makeCentredText(inner, 50, product.title, 28), margin, 90, "purchaseTitle");
    native::add(panel, native::makeCentredText(inner, 50, product.priceText(), 34), margin, 150, "purchasePrice");
    native::add(
        panel, native::makeButton(buttonWidth, buttonHeight, translated("Cancel"), [] { Billing::asking()->cancel(); }),
        margin, buttonTop, "purchaseCancel");
    native::add(panel,
                native::makeButton(buttonWidth, buttonHeight, translated("Buy"), [] { Billing::asking()->buy(); }),
                purchaseWidth - margin - buttonWidth, buttonTop, "purchaseBuy");
}

} // namespace

std::shared_ptr<NativePanel> makePurchaseSheet(std::shared_ptr<NativeStage> stage) {
    // The pointer that asking() returns serves as the condition: null means that there is nothing
    // to show. The last function does the same as the Cancel button, so the game hears of a
    // cancelled purchase either way.
    return create<NativePanel>(std::move(stage), NativePanel::Content{"purchaseSheet", purchaseWidth, purchaseHeight,
                                                                      Billing::changed, Billing::asking, fillPurchase,
                                                                      [] { Billing::asking()->cancel(); }});
}

} // namespace platform
