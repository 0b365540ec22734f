#pragma once

#include "sorbel/assets/PackHold.h"
#include "sorbel/core/DataEvent.h"
#include "sorbel/core/LocalizationService.h"

namespace sorbel {

/// The texts of the player's language are there.
class LocalizationEvent : public platform::Described<LocalizationEvent, TarnelDataEvent> {
public:
    static inline const platform::EventType LANGUAGE_CHANGED = "LocalizationEvent_LANGUAGE_CHANGED";

    explicit LocalizationEvent(const std::string& languageName);

    const std::string& languageName() const { return get("languageName").text(); }
    std::shared_ptr<IDataEvent> cloneAsDataEvent() const override;
};

/// Fills the localiser with the texts of the pack "localization", and has the start go on. Without the pack it doesn't:
/// GameInitEvents::LOCALIZATION_FAILED tells, and the command can be run again.
class InitLocalizationFromAssetPackCommand
    : public platform::Described<InitLocalizationFromAssetPackCommand, platform::Command> {
public:
    InitLocalizationFromAssetPackCommand(std::shared_ptr<TextLocalizer> localizer,
                                         std::shared_ptr<IAssetManager> assetManager);

    void execute() override;

private:
    void onPackLoaded(IAssetPack* pack);
    void registerLanguage(IAssetPack& pack, const std::string& language);

    std::shared_ptr<TextLocalizer> _localizer;
    std::shared_ptr<IAssetManager> _assetManager;
    std::shared_ptr<PackHold> _texts;
    /// Itself, until the pack has answered.
    std::shared_ptr<Object> _waiting;
};

} // namespace sorbel
