#pragma once

#include "brisnel/common/picker/PickerModel.h"
#include "sorbel/display/view/MadeOfSymbol.h"

namespace brisnel {

/// Something that was won: a symbol, with what it is worth in its text, if it has one.
class ATWAwardItemView : public Described<ATWAwardItemView, MadeOfSymbol<View>> {
public:
    ATWAwardItemView(const std::string& library, const std::string& symbol, std::string text)
        : Described(library, symbol, "ATWAwardItemView"), _text(std::move(text)) {}

protected:
    void onInitialize() override;

private:
    std::string _text;
};

/// Makes what an item shows for what was hidden in it.
class ATWAwardItemViewFactory {
public:
    /// How a prize looks: when it was found, when it was missed, and as the mark over a whammy.
    enum class Look { found, exposed, strike };

    ATWAwardItemViewFactory(std::string library, const PickerModel& model)
        : _library(std::move(library)), _model(model) {}

    /// None for a result that has no such look.
    std::shared_ptr<ATWAwardItemView> makeAwardView(const PickerResult& result, Look look) const;

private:
    std::string _library;
    const PickerModel& _model;
};

} // namespace brisnel
