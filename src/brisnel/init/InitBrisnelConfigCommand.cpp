/*
 * Asks for two configurations side by side, puts each into its model, and tells CatalogueLoaded
 * when both have arrived, in whichever order.
 */
#include "brisnel/init/InitBrisnelConfigCommand.h"

#include "brisnel/common/events/StartEvents.h"
#include "brisnel/config/ConfigIndex.h"
#include "brisnel/config/ConfigService.h"

namespace brisnel {

void InitBrisnelConfigCommand::execute() {
    _barrier.onComplete = [this] { bus().tell(CatalogueLoaded{}); };
    // Both tasks are added before the first load, or a quick first answer could complete the
    // barrier alone.
    _barrier.addPendingTask(BRISNEL_CONFIG);
    _barrier.addPendingTask(FIRSTTIME_EVENTS);
    load<proto::BrisnelConfig>(BRISNEL_CONFIG, _catalogue);
    load<proto::FirstTimeConfig>(FIRSTTIME_EVENTS, _firstTimeEvents);
}

template <class T, class Model>
void InitBrisnelConfigCommand::load(const std::string& name, std::shared_ptr<Model> model) {
    const auto self = sharedFrom(this);
    injector().get<ConfigService>()->getConfig<T>(name, [self, name, model](std::shared_ptr<const T> config) {
        model->setConfig(std::move(config));
        // Only after setConfig, so that whoever waits for the model finds its content.
        model->setInitialized();
        self->_barrier.completePendingTask(name);
    });
}

} // namespace brisnel
