/*
 * Shows the game's version and a switch for sharing usage that changes only through a
 * confirmation. A press makes the mediator send AskForShareUsage, which is answered over the bus
 * with SetShareUsage. The mediator then puts the answer into both the switch and the options
 * model.
 */
#include "brisnel/screens/options/SettingsDialogView.h"

#include "sorbel/core/TextLocalizer.h"

namespace brisnel {

void SettingsDialogView::onInitialize() {
    _btnShareUsage->setClickEvent(SHARE_USAGE_BUTTON_HIT);
}

void SettingsDialogView::showVersion(const std::string& version) {
    // The text is already put together from a localized part and the version, so it must not be
    // looked up as a key.
    _info->setTextLocalizationEnabled(false);
    _info->setText(TextLocalizer::current()->getText("options_info") + ' ' + version);
}

void SettingsDialogMediator::onRegister() {
    view().shareUsageButton().setSelected(_options->shareUsage());
    view().showVersion(_build->displayedVersion());
    view().bindEvent(SettingsDialogView::SHARE_USAGE_BUTTON_HIT,
                     bound<&SettingsDialogMediator::askForShareUsage>(this));
    bus().on(bound<&SettingsDialogMediator::setShareUsage>(this));
}

/// The switch stays where it was until the player has confirmed.
void SettingsDialogMediator::askForShareUsage() {
    view().shareUsageButton().setSelected(_options->shareUsage());
    bus().tell(AskForShareUsage{});
}

void SettingsDialogMediator::setShareUsage(const SetShareUsage& answer) {
    view().shareUsageButton().setSelected(answer.isShared);
    _options->setShareUsage(answer.isShared);
}

void ShareUsageDialogView::onInitialize() {
    const bool isShared = _options->shareUsage();
    _body->setText(isShared ? "options_share_usage_on" : "options_share_usage_off");
    // Each button sends the resulting state: while sharing is on, yes sends false and no sends
    // true, which repeats the present state.
    _btnYes->clicked.add(bound(this, [this, isShared] { answer(!isShared); }));
    _btnNo->clicked.add(bound(this, [this, isShared] { answer(isShared); }));
}

void ShareUsageDialogView::answer(bool isShared) {
    close();
    _bus->tell(SetShareUsage{isShared});
}

} // namespace brisnel
