#pragma once

#include "Measure.h"
#include "brisnel/Program.h"
#include "server/Server.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

/// The whole game, and what its frames cost.
class GameFrames {
public:
    /// Starts the game, and waits for its home. What the server and the storage are is set here.
    explicit GameFrames(Options options = {}, const std::function<void()>& onStarted = [] {});
    ~GameFrames();
    GameFrames(const GameFrames&) = delete;
    GameFrames& operator=(const GameFrames&) = delete;

    void enter(const std::string& screen);
    void advance(double ms) { _program->loop().advance(ms); }
    /// A command for the driver. Throws when that can't be done.
    void carryOut(const std::string& command);
    platform::NativeStage& stage() { return *_program->stage(); }
    /// Throws when it takes longer than anything that a measure waits for.
    void waitFor(const std::function<bool()>& isDone);
    sorbel::ScreenView& screen() const;

    /// How long a frame takes, after a change: what moves the game on, walks its display tree and hands over
    /// the quads, against a bare loop that only hands them over. What the GPU does with them isn't measured.
    double ratio(const std::function<void()>& change = [] {});

private:
    void play();
    void handOver();

    const std::filesystem::path _storage =
        std::filesystem::temp_directory_path() / ("game-frames-" + std::to_string(getpid()));
    server::Server _server{PACKED_CONTENT "/downloads"};
    std::optional<Program> _program;
    platform::Painter _painter;
    platform::Drawing _bare;
};

} // namespace brisnel
