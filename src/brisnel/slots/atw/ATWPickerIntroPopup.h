#pragma once

#include "brisnel/slots/bonus/BonusTransitionDialog.h"
#include "sorbel/display/view/MadeOfSymbol.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/widget/UIGridView.h"

namespace brisnel {

/// One of the games that it might be.
class ATWPickerMenuView : public Described<ATWPickerMenuView, MadeOfSymbol<View>> {
public:
    ATWPickerMenuView(const std::string& pack, std::string textId)
        : Described(pack, "_Components_ComponentMenuGame", "ATWPickerMenuView"), _textId(std::move(textId)) {}

    static void describe(Description<ATWPickerMenuView>& entry) {
        entry.asset<&ATWPickerMenuView::_text>({.name = "txt"});
    }

protected:
    void onInitialize() override { _text->setText(_textId); }

private:
    std::string _textId;
    std::shared_ptr<TextView> _text;
};

/// Covers the way into pick-a-prize. A light goes around the games of the machine, and stays at the one that is played.
class ATWPickerIntroPopup : public Described<ATWPickerIntroPopup, BonusTransitionDialog> {
public:
    static constexpr const char* PICKER_MODE_NAME_PREFIX = "picker_mode_name_";

    /// The position is that of the chosen mode.
    ATWPickerIntroPopup(const std::string& pack, std::size_t position, std::vector<std::string> modes)
        : Described(pack, "PositionBonusPickerIntro"), _pack(pack), _position(position), _modes(std::move(modes)) {}

    static void describe(Description<ATWPickerIntroPopup>& popup) { popup.assets<&ATWPickerIntroPopup::_layoutMenu>(); }

    void transitionIn(Callback<void()> callback) override;

protected:
    void onInitialize() override;

private:
    void begin();
    void lightNext();
    void reveal();
    void tellAfterAWhile();

    std::string _pack;
    std::size_t _position;
    std::vector<std::string> _modes;
    std::shared_ptr<UIGridView> _layoutMenu;
    std::vector<std::shared_ptr<ATWPickerMenuView>> _entries;
    /// How many entries were lit.
    std::size_t _numLit = 0;
    Callback<void()> _whenIn;
};

} // namespace brisnel
