#pragma once

#include "brisnel/slots/machine/reel/symbol/SymbolBasicView.h"
#include "brisnel/slots/machine/reel/symbol/SymbolState.h"
#include "sorbel/display/element/IAnimatedDisplayElement.h"

namespace brisnel {

/// A lit frame around a symbol that wins.
class FrameView : public Described<FrameView, MadeOfSymbol<View>> {
public:
    explicit FrameView(const std::string& gameLibrary) : Described(gameLibrary, "_Reels_wb") {}

    void setColor(std::uint32_t color);

protected:
    void onInitialize() override;
};

/// A symbol that moves. It lies over the reels, where something has landed or won.
class SymbolView : public Described<SymbolView, SymbolBasicView> {
public:
    enum class Frame { none, shown };

    SymbolView(const std::string& symbolLibrary, std::string gameLibrary, std::string symbolId,
               Frame frame = Frame::none);

    static void describe(Description<SymbolView>& symbol);

    /// Shows the symbol in that state. It goes on with what it does when it is in it already.
    void setState(SymbolState::Ptr state);
    /// A wild that can grow over its reel. It has no frame.
    bool isExpanding() const { return _isExpanding; }

    /// Has no effect on a symbol that was made without a frame.
    void showFrame(std::uint32_t color);
    void hideFrame();

protected:
    void onInitialize() override;

private:
    std::string _gameLibrary;
    bool _hasFrame;
    bool _isExpanding = false;
    SymbolState::Ptr _state;
    std::vector<std::shared_ptr<IAnimatedDisplayElement>> _flipbooks;
    /// What plays the display states. Either may be missing.
    std::shared_ptr<IDisplayElementContainer> _tweenable;
    std::shared_ptr<IDisplayElementContainer> _tweenable2;
    std::shared_ptr<FrameView> _frame;
};

} // namespace brisnel
