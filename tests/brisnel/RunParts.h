/*
 * Remembers the main objects of the current run by name, so that a test can ask later which of
 * them still exist. It has to be made while a run is on, and left() is to be asked after that run
 * has ended; an empty answer means that all of them are gone.
 */
#pragma once

#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/rest/Server.h"
#include "platform/core/TypeName.h"
#include "platform/display/DisplayList.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/game/MainVitrelSprite.h"

#include <map>

/// What the run is made of that is on. Nothing of it may outlive its end.
class RunParts {
public:
    RunParts() {
        add<platform::Injector, platform::Bus, sorbel::MainVitrelSprite, brisnel::PlayerStatsModel, brisnel::Server,
            sorbel::AssetManager, sorbel::MainViewManager>();
        _parts["the screen"] = platform::Shared<sorbel::MainViewManager>()->currentScreenView();
        _parts["the display list"] = platform::sharedFrom(platform::DisplayList::current());
    }

    std::vector<std::string> left() const {
        std::vector<std::string> left;
        for (const auto& [name, part] : _parts)
            if (!part.expired())
                left.push_back(name);
        return left;
    }

private:
    template <class... T>
    void add() {
        ((_parts[platform::typeName(typeid(T))] = platform::Shared<T>()), ...);
    }

    // Weak, so that watching a part doesn't keep it alive, and of void, so that parts of unrelated
    // types fit into one map.
    std::map<std::string, std::weak_ptr<void>> _parts;
};
