#pragma once

#include "brisnel/login/IGoogleGamesService.h"
#include "brisnel/ui/IViewBlocksAndroidBackButton.h"
#include "platform/context/Injector.h"
#include "proto/Award.h"
#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/view/UIDialogView.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/display/widget/UIButton.h"
#include "sorbel/googlegames/Quest.h"

namespace brisnel {

/// What there is to tell of a quest.
struct QuestDialogKind {
    /// What follows when the player has read it, by whichever button.
    enum class Answer { none, claimReward, tellOfNextFailure };

    const char* name;
    const char* symbol;
    Answer answer;
};
inline constexpr QuestDialogKind questAccepted{"QuestAcceptedDialogView", "ScreenQuestAccept",
                                               QuestDialogKind::Answer::none};
inline constexpr QuestDialogKind questCompleted{"QuestCompletedDialogView", "ScreenQuestCompleted",
                                                QuestDialogKind::Answer::claimReward};
/// One that tells a story.
inline constexpr QuestDialogKind questStoryTold{"QuestNarrativeDialogView", "ScreenNarrativeQuestCompleted",
                                                QuestDialogKind::Answer::claimReward};
inline constexpr QuestDialogKind questFailed{"QuestFailedDialogView", "ScreenQuestExpired",
                                             QuestDialogKind::Answer::tellOfNextFailure};

/// Tells the player of a quest and its reward.
class QuestDialogView : public Described<QuestDialogView, UIDialogView, IViewBlocksAndroidBackButton> {
public:
    QuestDialogView(const QuestDialogKind& kind, std::shared_ptr<const Quest> quest);

    static void describe(Description<QuestDialogView>& dialog);

    const QuestDialogKind& kind() const { return _kind; }
    const Quest& quest() const { return *_quest; }

    /// The player has read it, and the dialog is about to close.
    Signal<> answered;
    void answer();
    void onBackKey() override { answer(); }
    void onPlacedInFront() override;

protected:
    void onInitialize() override;

private:
    void showReward(const proto::Award& reward);

    const QuestDialogKind& _kind;
    std::shared_ptr<const Quest> _quest;
    std::shared_ptr<AssetReference> _symbol;

    std::shared_ptr<ITextDisplayElement> _labelQuestName;
    std::shared_ptr<ITextDisplayElement> _labelQuestDescription;
    std::shared_ptr<AnchorView> _anchorIcon;
    /// A quest that is over brings nothing, and a story doesn't tell how much it brings.
    std::shared_ptr<AnchorView> _anchorCurrency;
    std::shared_ptr<ITextDisplayElement> _labelRewardAmt;
    std::shared_ptr<UIButton> _btnOK;
    std::shared_ptr<UIButton> _btnClose;
};

class QuestDialogMediator : public Described<QuestDialogMediator, ViewMediator<QuestDialogView>> {
public:
    void onRegister() override;

private:
    void onAnswered();

    Shared<IQuestsService> _service;
};

} // namespace brisnel
