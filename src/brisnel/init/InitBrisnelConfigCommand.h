#pragma once

#include "brisnel/common/Barrier.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/model/FirstTimeConfigModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Loads the catalogue, and what happens at first-time events.
class InitBrisnelConfigCommand : public platform::Described<InitBrisnelConfigCommand, platform::Command> {
public:
    static constexpr const char* COMPLETE = "InitBrisnelConfigCommand_COMPLETE";

    InitBrisnelConfigCommand(std::shared_ptr<BrisnelConfigModel> catalogue,
                             std::shared_ptr<FirstTimeConfigModel> firstTimeEvents)
        : _catalogue(std::move(catalogue)), _firstTimeEvents(std::move(firstTimeEvents)) {}

    void execute() override;

private:
    template <class T, class Model>
    void load(const std::string& name, std::shared_ptr<Model> model);

    std::shared_ptr<BrisnelConfigModel> _catalogue;
    std::shared_ptr<FirstTimeConfigModel> _firstTimeEvents;
    Barrier _barrier;
};

} // namespace brisnel
