/*
 * Builds the shared states that symbols are put into. They are told apart by address, so each is
 * made once here, and a copy with the same animation would count as another state.
 */
#include "brisnel/slots/machine/reel/symbol/SymbolState.h"

namespace brisnel {
namespace {

SymbolState::Ptr playing(std::string animation, SymbolState::Ptr next = nullptr) {
    return std::make_shared<SymbolState>(SymbolState{std::move(animation), false, std::move(next)});
}
SymbolState::Ptr looping(std::string animation) {
    return std::make_shared<SymbolState>(SymbolState{std::move(animation), true});
}

} // namespace

const SymbolState::Ptr SymbolState::IDLE = playing("idle");
const SymbolState::Ptr SymbolState::WIN = looping("anim");
const SymbolState::Ptr SymbolState::LANDING = looping("landing");
const SymbolState::Ptr SymbolState::LANDING_NOLOOP = playing("landing");
// Grows once, then goes on to a looping state that has no constant of its own and is reached only
// through nextState.
const SymbolState::Ptr SymbolState::LANDING_EXPAND_DOWN = playing("expand_down", looping("expanddown_idle"));
const SymbolState::Ptr SymbolState::LANDING_EXPAND_MID = playing("expand_mid", looping("expandmid_idle"));
const SymbolState::Ptr SymbolState::LANDING_EXPAND_UP = playing("expand_up", looping("expandup_idle"));

} // namespace brisnel
