/*
 * Turns a picker result into the symbol and text that show it, choosing the symbol by look and
 * award name and the text by the kind of award.
 */
#include "brisnel/slots/atw/ATWAwardItemView.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/display/element/ITextDisplayElement.h"

#include <cmath>

namespace brisnel {
namespace {

std::string numberText(double value) {
    return TextLocalizer::current()->getTextForInt(static_cast<std::int64_t>(value));
}

} // namespace

void ATWAwardItemView::onInitialize() {
    if (const auto text = element()->getChildElementByClass<ITextDisplayElement>()) {
        // Switched off before the text is set, so that a finished text such as "x5" isn't taken
        // for something to translate.
        text->setTextLocalizationEnabled(false);
        text->setText(_text);
    }
}

std::shared_ptr<ATWAwardItemView> ATWAwardItemViewFactory::makeAwardView(const PickerResult& result, Look look) const {
    const bool isWhammy = result.type == PickerResult::Type::WHAMMY;
    // The mark exists for whammies alone; other results get none.
    if (look == Look::strike && !isWhammy)
        return nullptr;
    const auto make = [&](const std::string& kind, std::string text = {}) {
        const char* const symbol = look == Look::found ? "_AwardItems_AwardItem_" : "_AwardItems_AwardItemExpose_";
        return create<ATWAwardItemView>(_library, symbol + kind, std::move(text));
    };
    constexpr const char* strike = "strike";
    if (look == Look::strike)
        return make(strike);

    // Truncated before the multiplication and again after it: a count of 2.5 at a bet multiplier
    // of 3 gives 2 and then 6, not 7. The multiplier is read from the model at each call, so the
    // model must outlive the factory.
    const double configured = std::trunc(result.count);
    const double count = result.applyMultiplier ? std::trunc(configured * _model.betMultiplier) : configured;
    if (result.name == CommonIdentifiers::AWARD_COINS)
        return make(result.name, numberText(count / proto::coin));
    if (result.name == CommonIdentifiers::AWARD_DIAMONDS)
        return make(result.name, numberText(count));
    if (result.name == CommonIdentifiers::AWARD_PICKS)
        return make(result.name, "+" + numberText(count));
    // Comes after the names above, so a whammy that is called coins, diamonds or picks shows as
    // that award in the found and exposed looks.
    if (isWhammy)
        return make(strike);
    if (result.name == CommonIdentifiers::AWARD_MULTIPLIER)
        return make(result.name, "x" + numberText(count));
    return nullptr;
}

} // namespace brisnel
