/*
 * Runs a screen's loading as a queue of steps that share one barrier. load() fills the queue,
 * runNextStep() takes the front step, and the barrier calls runNextStep() again once nothing is
 * pending. With the queue empty, the completion event goes out and loadComplete() follows a frame
 * later. unload() swaps the barrier, which cuts off what the former run still has coming.
 */
#include "brisnel/game/screens/BrisnelScreenLoaderBase.h"

#include "platform/core/Log.h"
#include "platform/runtime/Timer.h"
#include "sorbel/core/DataEvent.h"

namespace brisnel {

using platform::bound;
using platform::create;
using sorbel::PackHold;

namespace {

constexpr platform::Logger logger("BrisnelScreenLoaderBase");

} // namespace

void BrisnelScreenLoaderBase::beforeLoad() {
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
    // This barrier has no onComplete, so finishing a key on it starts no step. A loadComplete()
    // still waiting for its frame finds another barrier than its own and does nothing.
    _barrier = std::make_shared<Barrier>();
    for (const std::string& name : std::exchange(_audioGroups, {}))
        _audioManager->unloadGroup(name);
    _packs.clear();
    ScreenLoader::unload();
}

std::deque<BrisnelScreenLoaderBase::Step> BrisnelScreenLoaderBase::getLoadSteps() {
    return {[this] { loadAssetsAndAudio(); }, [this] { loadConfigurations(); }};
}

void BrisnelScreenLoaderBase::runNextStep() {
    if (_steps.empty()) {
        _bus->dispatchEvent(sorbel::TarnelDataEvent(EVENT_COMPLETE));
        // The screen is a long piece of work. A frame before it shows what the event has changed.
        platform::after(1, bound(this, [this, barrier = _barrier] {
                            if (barrier == _barrier)
                                loadComplete();
                        }));
        return;
    }
    const Step step = std::move(_steps.front());
    _steps.pop_front();
    // What answers at once doesn't end the step before all of it has begun.
    const auto barrier = _barrier;
    // The key is added to and taken from the same barrier, even when the step itself leads to
    // unload() and the member is replaced.
    barrier->addPendingTask("step");
    // After an exception "step" stays pending, so the steps left in the queue don't run.
    if (attempt(step))
        barrier->completePendingTask("step");
}

bool BrisnelScreenLoaderBase::attempt(const Step& work) {
    try {
        work();
        return true;
    } catch (const std::exception& error) {
        loadFailed(error.what());
        return false;
    }
}

void BrisnelScreenLoaderBase::loadAssetsAndAudio() {
    for (const std::string& name : getAssetPackNames())
        loadPack(name);
    _audioGroups = getAudioPackNames();
    for (const std::string& name : _audioGroups)
        loadAudioGroup(name);
}

void BrisnelScreenLoaderBase::loadPack(const std::string& name) {
    const std::string key = "pack " + name;
    addLoadingBlock(key);
    // A null pack fails the load and leaves its block in place.
    _packs.emplace_back(create<PackHold>(_assetManager, name))->load(bound(this, [this, key](sorbel::IAssetPack* pack) {
        if (pack)
            removeLoadingBlock(key);
        else
            loadFailed("there is no " + key);
    }));
}

/// A screen without its sounds is better than none.
void BrisnelScreenLoaderBase::loadAudioGroup(const std::string& name) {
    const std::string key = "audio " + name;
    addLoadingBlock(key);
    const auto request = create<sorbel::LoadAudioGroupRequest>(name);
    // Both handlers are attached before the request goes out, so an answer that comes at once
    // isn't missed.
    request->signalCompleted.add(bound(this, [this, key] { removeLoadingBlock(key); }));
    request->signalFailed.add(bound(this, [this, key](sorbel::DataRequest&, const std::string& why) {
        logger.error("{}", why);
        removeLoadingBlock(key);
    }));
    _audioManager->loadGroupWithRequest(request);
}

} // namespace brisnel
