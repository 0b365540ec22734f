/*
 * Runs the load of a screen as a queue of steps that share one barrier. load() makes the barrier
 * and the queue, runNextStep() takes out a step and runs it, and the barrier calls runNextStep()
 * again when no task is pending. Packs, sounds, configurations and downloads each add a task of
 * their own. Answers compare the barrier that they began with to the current one, so those to an
 * earlier load do nothing.
 */
#include "brisnel/common/screens/BrisnelScreenLoaderBase.h"

#include "brisnel/login/LoginModel.h"
#include "platform/core/Log.h"
#include "platform/runtime/Timer.h"
#include "sorbel/assets/XMLAsset.h"
#include "sorbel/core/BuildGlobalProperties.h"

#include <set>

namespace brisnel {

void BrisnelScreenLoaderBase::beforeLoad() {
    // Takes a hold only on packs that are loaded already, so nothing has to wait here.
    // afterUnload() lets these holds go.
    for (const std::string& name : getAssetPackNames())
        if (_assetManager->assetPack(name)->isLoaded())
            _kept.emplace_back(create<PackHold>(_assetManager, name))->load(nullptr);
}

void BrisnelScreenLoaderBase::load() {
    _barrier = std::make_shared<Barrier>();
    _barrier->onComplete = [this] { runNextStep(); };
    _steps = getLoadSteps();
    runNextStep();
}

void BrisnelScreenLoaderBase::unload() {
    // With a new barrier, answers that are still under way no longer match and can't continue the
    // load that was given up.
    _barrier = std::make_shared<Barrier>();
    // The exchange empties the list, so a second unload() doesn't release the same groups again.
    for (const std::string& name : std::exchange(_audioGroups, {}))
        _audioManager->unloadGroup(name);
    _packs.clear();
    // The download isn't stopped here, only marked as no longer awaited.
    if (const auto download = std::exchange(_download, nullptr))
        download->isAwaited = false;
    ScreenLoader::unload();
}

std::deque<BrisnelScreenLoaderBase::Step> BrisnelScreenLoaderBase::getLoadSteps() {
    return {[this] { loadAssetsAndAudio(); }, [this] { loadConfigurations(); }};
}

void BrisnelScreenLoaderBase::addLoginPack(std::vector<std::string>& names) const {
    if (BuildGlobalProperties::isAndroid() && !Shared<LoginModel>()->isEndpointLoggedIn(LoginEndpointType::FACEBOOK))
        names.push_back("login");
}

void BrisnelScreenLoaderBase::runNextStep() {
    if (_steps.empty()) {
        _bus->tell(ScreenLoaded{});
        // The screen is a long piece of work. A frame before it shows what the event has changed.
        after(1, bound(this, [this, barrier = _barrier] {
                  // In the frame between, load() or unload() may have replaced the barrier. This
                  // load is then over and must not make its screen.
                  if (barrier == _barrier)
                      loadComplete();
              }));
        return;
    }
    const Step step = std::move(_steps.front());
    _steps.pop_front();
    // What answers at once doesn't end the step before all of it has begun.
    const auto barrier = _barrier;
    barrier->addPendingTask("step");
    // When the step throws, its task stays pending, so the barrier doesn't complete and no later
    // step runs.
    if (attempt(step))
        barrier->completePendingTask("step");
}

bool BrisnelScreenLoaderBase::attempt(const Step& work) {
    // Only what derives from std::exception is turned into a failed load. Anything else passes
    // through to the caller.
    try {
        work();
        return true;
    } catch (const std::exception& error) {
        loadFailed(error.what());
        return false;
    }
}

Callback<void()> BrisnelScreenLoaderBase::addLoadingBlock(const std::string& key) {
    _barrier->addPendingTask(key);
    return bound(this, [this, key, barrier = _barrier] {
        if (barrier == _barrier)
            barrier->completePendingTask(key);
    });
}

void BrisnelScreenLoaderBase::waitFor(std::shared_ptr<ResourceDownloadQueue> download) {
    _download = std::move(download);
    _download->isAwaited = true;
    _download->signalComplete.addOnce(addLoadingBlock("download"));
}

void BrisnelScreenLoaderBase::loadAssetsAndAudio() {
    for (const std::string& name : getAssetPackNames())
        loadPack(name);
    // Kept in a member because unload() has to release the same groups.
    _audioGroups = getAudioPackNames();
    for (const std::string& name : _audioGroups)
        loadAudioGroup(name);
}

void BrisnelScreenLoaderBase::loadPack(const std::string& name) {
    // For a missing pack the block stays in place, so the load fails here and doesn't go on to the
    // next step.
    const auto onAnswered = [this, name, done = addLoadingBlock("pack " + name)](IAssetPack* pack) {
        if (pack)
            done();
        else
            loadFailed("there is no pack " + name);
    };
    _packs.emplace_back(create<PackHold>(_assetManager, name))->load(bound(this, onAnswered));
}

void BrisnelScreenLoaderBase::loadPiecesOf(const std::string& pack) {
    const auto layout = _assetManager->assetPack(pack)->asset<XMLAsset>(pack);
    // The set drops duplicates: a library that ten children name is loaded once.
    std::set<std::string> others;
    if (layout)
        for (const auto& other : layout->xml().select_nodes("//child/@library"))
            others.insert(other.attribute().value());
    for (const std::string& other : others)
        loadPack(other);
}

/// A screen without its sounds is better than none.
void BrisnelScreenLoaderBase::loadAudioGroup(const std::string& name) {
    const auto done = addLoadingBlock("audio " + name);
    const auto request = create<LoadAudioGroupRequest>(name);
    // Both handlers are added before the request is handed over, so that an answer that comes at
    // once isn't missed.
    request->signalCompleted.add(done);
    request->signalFailed.add([done](DataRequest&, const std::string& why) {
        logError("{}", why);
        done();
    });
    _audioManager->loadGroupWithRequest(request);
}

} // namespace brisnel
