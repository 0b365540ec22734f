/*
 * Shows one quest in a dialog and acts on the player's answer. QuestDialogKind picks the artwork
 * and what the answer leads to. The texts and the icon are set in onInitialize, the reward in
 * onPlacedInFront. Both buttons and the back key end in answer, which dispatches to
 * QuestDialogMediator and then closes; the mediator claims the milestone, asks for the next failed
 * quest or does nothing.
 */
#include "brisnel/quests/QuestDialogView.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/quests/QuestReward.h"
#include "sorbel/display/view/ViewEvents.h"

#include <algorithm>

namespace brisnel {
namespace {

/// A picture for the quest, which the dialog doesn't wait for.
class QuestIconView : public Described<QuestIconView, View> {
public:
    explicit QuestIconView(const std::string& name)
        : Described(nullptr, name), _symbol(create<AssetReference>("questIcons", name)) {}

    static void describe(Description<QuestIconView>& icon) {
        icon.property<&QuestIconView::_symbol>("symbol").asset("element", {.reference = "symbol"});
    }

private:
    std::shared_ptr<AssetReference> _symbol;
};

std::string noText(const proto::Award&) {
    return "";
}

/// The games service knows the player's language.
void showText(ITextDisplayElement& label, const std::string& text) {
    label.setTextLocalizationEnabled(false);
    label.setText(text);
}

/// How rewards are shown.
struct RewardLook {
    std::string_view type;
    const char* picture;
    std::string (*text)(const proto::Award& reward);
};
// A reward whose type has no row here gets no picture and is shown by its raw value. The names
// written out are the same as the tokens in QuestCommands.cpp and have to change with them.
constexpr RewardLook rewardLooks[] = {{proto::coinsName, "_Icons_icn_coins", amountText},
                                      {proto::diamondsName, "_Icons_icn_diamonds", amountText},
                                      {proto::xpName, "_Icons_icn_xp", amountText},
                                      {"collectible_pack", "_Icons_icn_luckyPacks", noText},
                                      {"collection_frequency", "_Icons_icn_bonusTime", noText},
                                      {"collection_frequency_end_time", "_Icons_icn_bonusTime", noText}};

} // namespace

// The kind is held by reference, so it must outlive the dialog, as the constants in the header do.
QuestDialogView::QuestDialogView(const QuestDialogKind& kind, std::shared_ptr<const Quest> quest)
    : Described(nullptr, kind.name), _kind(kind), _quest(std::move(quest)),
      _symbol(create<AssetReference>("popupsQuests", kind.symbol)) {}

void QuestDialogView::describe(Description<QuestDialogView>& dialog) {
    using Self = QuestDialogView;
    dialog.property<&Self::_symbol>("symbol")
        .asset("element", {.reference = "symbol"})
        .assets<&Self::_labelQuestName, &Self::_labelQuestDescription, &Self::_anchorIcon, &Self::_btnOK,
                &Self::_btnClose>()
        .extras<&Self::_anchorCurrency, &Self::_labelRewardAmt>();
}

void QuestDialogView::onInitialize() {
    for (const auto& button : {_btnOK, _btnClose})
        button->clicked.add(bound<&QuestDialogView::answer>(this));

    showText(*_labelQuestName, _quest->name);
    showText(*_labelQuestDescription, _quest->description);
    if (const auto& milestone = _quest->currentMilestone; milestone && !milestone->iconName().empty())
        _anchorIcon->setView(create<QuestIconView>(milestone->iconName()));
}

/// What it brings depends on the player's level, which can change until the dialog's turn has come.
void QuestDialogView::onPlacedInFront() {
    // Just the first reward is shown, though a milestone may bring several.
    if (const auto& milestone = _quest->currentMilestone; milestone && !milestone->rewards().empty())
        showReward(questReward(milestone->rewards().front()));
    Described::onPlacedInFront();
    if (_kind.answer == QuestDialogKind::Answer::claimReward)
        triggerNodeEvent("reward", UINodeClassifications::QUEST_COMPLETE);
}

void QuestDialogView::showReward(const proto::Award& reward) {
    const auto* const look = std::ranges::find(rewardLooks, reward.name, &RewardLook::type);
    const bool isKnown = look != std::end(rewardLooks);
    if (isKnown)
        _anchorCurrency->setAsset("popupsQuests", look->picture);
    showText(*_labelRewardAmt, isKnown ? look->text(reward) : reward.value);
}

void QuestDialogView::answer() {
    // Without this, a second press or the back key after the first answer could claim the reward
    // twice.
    if (isClosed())
        return;
    answered.dispatch();
    close();
}

void QuestDialogMediator::onRegister() {
    view().answered.add(bound<&QuestDialogMediator::onAnswered>(this));
}

void QuestDialogMediator::onAnswered() {
    using Answer = QuestDialogKind::Answer;
    // A kind that claims must come with a quest that has a current milestone, since it is used
    // here without a check. For a failure, QuestDialogs takes up the event and shows the next one
    // pending, so that they come one after another.
    if (view().kind().answer == Answer::claimReward)
        _service->claimMilestone(view().quest().questId, view().quest().currentMilestone->milestoneId);
    else if (view().kind().answer == Answer::tellOfNextFailure)
        bus().tell(ShowFailedQuests{});
}

} // namespace brisnel
