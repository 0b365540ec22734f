/*
 * Fetches two configurations into two shared models, with a barrier that joins the answers.
 */
#pragma once

#include "brisnel/common/Barrier.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/model/FirstTimeConfigModel.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Loads the catalogue, and what happens at first-time events.
class InitBrisnelConfigCommand : public Described<InitBrisnelConfigCommand, Command> {
public:
    void execute() override;

private:
    template <class T, class Model>
    void load(const std::string& name, std::shared_ptr<Model> model);

    Shared<BrisnelConfigModel> _catalogue;
    Shared<FirstTimeConfigModel> _firstTimeEvents;
    // Lives and dies with the command, which the callbacks in load hold until their answers have
    // come.
    Barrier _barrier;
};

} // namespace brisnel
