#pragma once

#include "brisnel/ui/AvatarView.h"

namespace brisnel {

/// The mascot, with buttons for what the player can do to it. Each answer leads to a mood that goes on.
class MascotPanel : public platform::Described<MascotPanel, sorbel::View> {
public:
    using Described::Described;

    static void describe(platform::Description<MascotPanel>& panel) { panel.assets<&MascotPanel::_mascot>(); }

protected:
    void onInitialize() override;

private:
    /// Plays a pose once, and goes on with a happy mood.
    void answerGladly(const char* pose);
    void sadden();
    bool isSad() const { return _mascot->currentPoseName() == "sad" || _mascot->currentPoseName() == "happyToSad"; }

    std::shared_ptr<AvatarView> _mascot;
};

} // namespace brisnel
