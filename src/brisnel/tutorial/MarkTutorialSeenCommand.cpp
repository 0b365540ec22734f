#include "brisnel/tutorial/MarkTutorialSeenCommand.h"

#include "brisnel/common/events/FeatureEvents.h"

namespace brisnel {

void TutorialSetupCommand::execute() {
    on<MarkTutorialSeenCommand, sorbel::IDataEvent>(TutorialPopupEvents::MARK_TUTORIAL_SEEN);
}

} // namespace brisnel
