#pragma once

#include "sorbel/assets/PackHold.h"
#include "sorbel/core/DataEvent.h"
#include "sorbel/core/LocalizationService.h"

namespace sorbel {

/// The texts of the player's language are there.
struct LanguageChanged {
    static constexpr const char* TYPE = "LocalizationEvent_LANGUAGE_CHANGED";
    std::string language;
};

/// Fills the localiser with the texts of the pack "localization", and has the start go on. Without the pack it doesn't:
/// TextsFailed tells, and the command can be run again.
class InitLocalizationFromAssetPackCommand : public Described<InitLocalizationFromAssetPackCommand, Command> {
public:
    void execute() override;

private:
    void onPackLoaded(IAssetPack* pack);
    void registerLanguage(IAssetPack& pack, const std::string& language);

    Shared<TextLocalizer> _localizer;
    Shared<IAssetManager> _assetManager;
    std::shared_ptr<PackHold> _texts;
};

} // namespace sorbel
