#pragma once

#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "brisnel/ui/SlotsSlider.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/UIButton.h"

namespace brisnel {

/// Tells when it has closed, however that came.
class GateDialogView : public Described<GateDialogView, UIDialogView> {
public:
    Signal<> closed;

protected:
    explicit GateDialogView(std::string name) : Described(nullptr, std::move(name)) {}

    void onClosed() override;
};

/// Has the player accept something or not. To close it in another way is not to accept.
class GateQuestionView : public Described<GateQuestionView, GateDialogView> {
public:
    static void describe(Description<GateQuestionView>& dialog) {
        dialog.assets<&GateQuestionView::_btnAccept, &GateQuestionView::_btnDecline>()
            .setUp<&GateQuestionView::setUp>();
    }

    bool isAccepted() const { return _isAccepted; }

protected:
    using Described::Described;

    void enableAccept(bool isEnabled) { _btnAccept->setEnabled(isEnabled); }

private:
    void setUp();

    std::shared_ptr<UIButton> _btnAccept;
    std::shared_ptr<UIButton> _btnDecline;
    bool _isAccepted = false;
};

class SimpleGatePopupView : public Described<SimpleGatePopupView, GateQuestionView> {
public:
    SimpleGatePopupView() : Described("AgeGatePopup") {}

    static void describe(Description<SimpleGatePopupView>& dialog) {
        dialog.asset("element", {"popupsUserFeedback", "ScreenCoppaNoGate"});
    }
};

/// Has the player choose an age, and accept the terms with it.
class AgeGatePopupView : public Described<AgeGatePopupView, GateQuestionView, IViewBlocksAndroidBackButton> {
public:
    /// Begins with that age.
    explicit AgeGatePopupView(int age) : Described("AgeGatePopup"), _age(age) {}

    static void describe(Description<AgeGatePopupView>& dialog) {
        dialog.asset("element", {"popupsUserFeedback", "PanelCoppa"})
            .assets<&AgeGatePopupView::_ageLabel>()
            .asset<&AgeGatePopupView::_anchorSlider>({.isOptional = true});
    }

    int age() const { return _age; }

protected:
    void onInitialize() override;

private:
    void showAge();

    int _age;
    std::shared_ptr<SlotsSlider> _slider;
    std::shared_ptr<AnchorView> _anchorSlider;
    std::shared_ptr<TextView> _ageLabel;
};

/// Leads back to what the player hasn't accepted.
class AgeGateDeclinePopupView : public Described<AgeGateDeclinePopupView, GateDialogView> {
public:
    AgeGateDeclinePopupView() : Described("AgeGateDeclinePopup") {}

    static void describe(Description<AgeGateDeclinePopupView>& dialog) {
        dialog.asset("element", {"popupsUserFeedback", "PanelCoppaFailedAlt"})
            .assets<&AgeGateDeclinePopupView::_btnReturn>();
    }

protected:
    void onInitialize() override { _btnReturn->clicked.add(bound<&GateDialogView::close>(this)); }

private:
    std::shared_ptr<UIButton> _btnReturn;
};

/// Whoever is too young gets no further for some time, and then can answer anew. The player can't close it.
class AgeGateFailPopupView : public Described<AgeGateFailPopupView, GateDialogView, IViewBlocksAndroidBackButton> {
public:
    explicit AgeGateFailPopupView(double lockedMs) : Described("AgeGateFailPopup"), _lockedMs(lockedMs) {}

    static void describe(Description<AgeGateFailPopupView>& dialog) {
        dialog.asset("element", {"popupsUserFeedback", "PanelCoppaFailed"})
            .assets<&AgeGateFailPopupView::_labelSubtitle>();
    }

protected:
    void onInitialize() override;

private:
    double _lockedMs;
    std::shared_ptr<ITextDisplayElement> _labelSubtitle;
};

} // namespace brisnel
