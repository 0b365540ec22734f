#pragma once

#include "brisnel/BrisnelMain.h"
#include "platform/ads/AdViews.h"
#include "platform/billing/PurchaseSheet.h"
#include "platform/context/Bus.h"
#include "platform/display/NativeAlertPanel.h"
#include "platform/extension/PushNotification.h"
#include "platform/facebook/FacebookSheet.h"
#include "platform/googlegames/GoogleGamesScreens.h"
#include "platform/runtime/Loop.h"
#include "platform/sound/Mixer.h"
#include "platform/sound/SoundWriter.h"

#include <fstream>

namespace brisnel {

/// A run of the program: its time, its window and what is played in it.
class Program {
public:
    explicit Program(const Options& options);
    ~Program();

    platform::Loop& loop() { return _loop; }
    const std::shared_ptr<platform::NativeStage>& stage() const { return _stage; }
    /// The bus of the application.
    const std::shared_ptr<platform::Bus>& bus() const;

private:
    void startSound(const Options& options);
    platform::SteppedClock* stepTime();

    platform::SteppedClock _clock;
    std::optional<platform::Clock::Replacement> _steppedTime;
    platform::Loop _loop;
    std::ofstream _soundFile;
    std::optional<platform::SoundWriter> _soundWriter;
    std::optional<platform::Mixer> _mixer;
    std::shared_ptr<platform::NativeStage> _stage;
    std::shared_ptr<platform::NativeAlertPanel> _alerts;
    std::shared_ptr<platform::PurchaseSheet> _purchases;
    std::shared_ptr<platform::AdViews> _advertisements;
    std::shared_ptr<platform::GoogleGamesScreens> _games;
    std::shared_ptr<platform::FacebookSheet> _facebook;
    std::shared_ptr<platform::PushNotification> _messages;
    std::shared_ptr<BrisnelMain> _main;
};

} // namespace brisnel
