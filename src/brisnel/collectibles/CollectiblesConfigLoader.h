/*
 * Fetches the two configurations of the collections once the catalogue is initialized, and passes
 * each to its model. The rules get the catalogue's config along with their own; the look gets its
 * own alone.
 */
#pragma once

#include "brisnel/collectibles/CollectiblesConfigModel.h"
#include "brisnel/collectibles/CollectiblesUIConfigModel.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/config/ConfigService.h"
#include "platform/context/Injector.h"

namespace brisnel {

/// Loads the configurations of the collections as soon as there is a catalogue.
class CollectiblesConfigLoader : public Described<CollectiblesConfigLoader, Object> {
public:
    CollectiblesConfigLoader() { _catalogue->whenInitialized(bound<&CollectiblesConfigLoader::load>(this)); }

private:
    void load() {
        // Both callbacks hold copies of the shared pointers instead of this, so they don't depend
        // on the loader still being there. The catalogue's config is read when the rules arrive.
        _configurations->getConfig<proto::CollectiblesConfig>(
            "collectibles_config", [rules = _rules, catalogue = _catalogue](auto config) {
                rules->initWithConfig(std::move(config), catalogue->config());
            });
        _configurations->getConfig<proto::CollectiblesUIConfig>(
            "collectibles_ui_config", [look = _look](auto config) { look->initFromConfig(std::move(config)); });
    }

    Shared<BrisnelConfigModel> _catalogue;
    Shared<ConfigService> _configurations;
    Shared<CollectiblesConfigModel> _rules;
    Shared<CollectiblesUIConfigModel> _look;
};

} // namespace brisnel
