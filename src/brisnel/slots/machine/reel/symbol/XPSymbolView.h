#pragma once

#include "brisnel/slots/machine/reel/symbol/SymbolBasicView.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/widget/TextMeterView.h"

namespace brisnel {

/// Experience, which counts up where it lands and floats away. Any part of that may be missing.
class XPSymbolView : public platform::Described<XPSymbolView, SymbolBasicView> {
public:
    XPSymbolView(const std::string& symbolLibrary, std::string symbolId)
        : Described(symbolLibrary, symbolId, symbolId) {}

    static void describe(platform::Description<XPSymbolView>& symbol);

    void setXpValue(double value) { _xpValue = value; }
    void animateSymbol();

protected:
    void onInitialize() override;

private:
    void showFloatingText();

    double _xpValue = 0;
    std::shared_ptr<sorbel::TextMeterView> _label;
    std::shared_ptr<sorbel::TextView> _amount;
    std::shared_ptr<sorbel::IAnimatedDisplayElement> _flipbook;
    std::shared_ptr<sorbel::IDisplayElementContainer> _moving;
    std::shared_ptr<sorbel::IDisplayElementContainer> _floating;
};

} // namespace brisnel
