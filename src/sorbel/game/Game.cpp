#include "sorbel/game/Game.h"

#include "platform/runtime/Application.h"
#include "sorbel/assets/TextureDisposer.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/ServerTime.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/GlidelPlus.h"
#include "sorbel/display/element/DisplayObjectDisposer.h"
#include "sorbel/game/GameEvents.h"

namespace sorbel {

namespace {

/// The build's flags are read by the members that are made first.
GameOptions setUpBuild(GameOptions options) {
    BuildGlobalProperties::setup(options.isDebug, options.isDevelopment);
    return options;
}

} // namespace

Game::Game(std::shared_ptr<NativeStage> nativeStage, MakeContext makeContext, GameOptions options)
    : _nativeStage(std::move(nativeStage)), _makeContext(std::move(makeContext)), _options(setUpBuild(options)) {}

Game::~Game() {
    GlidelPlus::initGlidel();
    DisplayGlobalContext::tearDown();
    LogTarget::install(nullptr);
}

void Game::onCreated() {
    setUpLog();
    ServerTime::instance() = ServerTime();
    GlidelPlus::initGlidel();
    // Until there are assets, a view has nothing to wait for.
    View::signalViewConstructed.add(bound(this, [](View& view) { view.initialize(); }));
    _initDisplay =
        create<InitGameWithVitrelCommand>(_nativeStage, _options.assetCoordinateSpace, _options.originAlignment);
    _initDisplay->signalComplete.addOnce(bound<&Game::initialize>(this));
    _initDisplay->execute();
}

void Game::setUpLog() {
    const LogLevel releaseThreshold = LogLevel::error;
    const LogLevel developmentThreshold = _options.isDebug ? LogLevel::debug : LogLevel::info;
    LogTarget::install(&_logTarget, _options.isDevelopment ? developmentThreshold : releaseThreshold);
    _nativeStage->setKeptAwake(_options.isDevelopment && _options.isDebug);
}

void Game::initialize(std::shared_ptr<DisplayList> displayList) {
    _displayList = std::move(displayList);
    _context = _makeContext(_displayList);
    _logTarget.setBus(_context->bus());
    _eventHandler = create<GameEventHandler>(*this, *_nativeStage);
    _displayList->stage()->addEventListener(FrameEvent::enterFrame, bound<&Game::tick>(this));
    _displayList->start();
    // The player may have left meanwhile.
    if (Application::current().isInBackground())
        onPause();
}

/// Everything moves on by the same time. What was given up on the way is destroyed at the end.
void Game::tick() {
    ServerTime& time = ServerTime::instance();
    time.update();
    // A view or a tween that fails in every frame is not to stop all others.
    Loop& loop = Loop::current();
    loop.guard([&] { _context->rootView().onTick(time.tick()); });
    loop.guard([&] { GlidelPlus::tick(time.tick()); });
    TextureDisposer::startDisposer();
    DisplayObjectDisposer::startDisposer();
}

void Game::onPause() {
    if (std::exchange(_isPaused, true))
        return;
    constexpr double pausedFrameRate = 1;
    _displayList->stop();
    _frameRate = _nativeStage->frameRate();
    _nativeStage->setFrameRate(pausedFrameRate);
    ServerTime::instance().onPause();
    tell<GamePaused>();
}

void Game::onResume() {
    if (!std::exchange(_isPaused, false))
        return;
    _nativeStage->setFrameRate(_frameRate);
    _displayList->start();
    ServerTime::instance().onResume();
    tell<GameResumed>();
}

template <class Event>
void Game::tell() {
    _context->bus()->tell(Event{});
    _context->rootView().triggerEvent(Event::TYPE);
}

bool Game::onBackButtonPressed() {
    bool isAnswered = false;
    _context->bus()->tell(BackKeyPressed{isAnswered});
    return !isAnswered;
}

} // namespace sorbel
