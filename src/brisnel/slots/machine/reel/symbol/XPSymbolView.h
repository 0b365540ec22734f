#pragma once

#include "brisnel/slots/machine/reel/symbol/SymbolBasicView.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"
#include "sorbel/display/widget/TextMeterView.h"

namespace brisnel {

/// Experience, which counts up where it lands and floats away. Any part of that may be missing.
class XPSymbolView : public Described<XPSymbolView, SymbolBasicView> {
public:
    XPSymbolView(const std::string& symbolLibrary, std::string symbolId)
        : Described(symbolLibrary, symbolId, symbolId) {}

    static void describe(Description<XPSymbolView>& symbol);

    void setXpValue(double value) { _xpValue = value; }
    void animateSymbol();

protected:
    void onInitialize() override;

private:
    void showFloatingText();

    double _xpValue = 0;
    std::shared_ptr<TextMeterView> _label;
    std::shared_ptr<TextView> _amount;
    std::shared_ptr<IAnimatedDisplayElement> _flipbook;
    std::shared_ptr<IDisplayElementContainer> _moving;
    std::shared_ptr<IDisplayElementContainer> _floating;
};

} // namespace brisnel
