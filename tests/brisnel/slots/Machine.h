/*
 * Sets up an evaluator for a machine's math without a running game, together with the objects it
 * is built on.
 */
#pragma once

#include "brisnel/save/FakeSaves.h"
#include "brisnel/slots/evaluator/MachineModeEvaluator.h"

/// An evaluator with the player, the rides and the changes that it works with.
struct Machine {
    // Without a mode the evaluator has no model until load() is called.
    explicit Machine(std::string_view mode = "") {
        if (!mode.empty())
            load(mode);
    }

    /// Loads a math model in text form.
    void load(std::string_view mode) {
        evaluator->setModel(std::make_shared<proto::MachineModeDescription>(
            proto::parse<proto::MachineModeDescription>(mode, "machine")));
        // The level keeps its value; it is set again because the model has changed.
        evaluator->setXpLevel(evaluator->xpLevel());
    }

    // Members are created in the order in which they stand here, and later ones are built from
    // earlier ones, so none may move above what it uses.
    std::shared_ptr<brisnel::BasePlayerModel> player = platform::create<brisnel::BasePlayerModel>();
    std::shared_ptr<brisnel::PlayerStatsModel> stats =
        platform::create<brisnel::PlayerStatsModel>(platform::create<brisnel::BrisnelConfigModel>(), nullptr, nullptr);
    std::shared_ptr<FakeSaves> saves = platform::create<FakeSaves>();
    std::shared_ptr<brisnel::SaveDeltaHelper> changes = platform::create<brisnel::SaveDeltaHelper>(saves, player);
    std::shared_ptr<brisnel::RideModel> rides = platform::create<brisnel::RideModel>(player, stats, changes);
    std::shared_ptr<brisnel::MachineModeEvaluator> evaluator = platform::create<brisnel::MachineModeEvaluator>(rides);
};
