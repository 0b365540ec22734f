/*
 * Holds the player back until the terms are accepted and the age suffices. Each lobby entry or
 * request to show the gate leads to askNext(), which opens a dialog for the first thing that is
 * missing. When that dialog closes, its callback comes back to askNext(), directly or by way of
 * another dialog, until nothing is missing and admit() runs.
 */
#include "brisnel/agegate/AgeGate.h"

#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "proto/SaveChange.h"
#include "sorbel/core/ServerTime.h"

namespace brisnel {
namespace {

constexpr double minuteMs = 60'000;

std::uint64_t minutesNow() {
    return static_cast<std::uint64_t>(ServerTime::instance().time() / minuteMs);
}

} // namespace

AgeGate::AgeGate() {
    // Whoever comes to the first lobby is asked at once.
    _bus->once<ConfigIndexLoaded>(bound<&AgeGate::loadConfig>(this));
    _bus->on<LobbyEntered>(bound<&AgeGate::look>(this));
    _bus->on<ShowAgeGate>(bound<&AgeGate::look>(this));
}

void AgeGate::loadConfig() {
    // If the config can't be had, the one before stays in force.
    const auto take = [this](const auto& config) {
        _config = *config;
        _terms->isAsked = !_config.simpleGateDisabled;
    };
    // The next lobby brings another attempt.
    _configs->getConfig<proto::AgeCheckConfig>("age_check_config", bound(this, take), [] {});
}

void AgeGate::look() {
    loadConfig();
    _player->whenInitialized(bound<&AgeGate::askNext>(this));
}

void AgeGate::askNext() {
    // A second trigger while a dialog is up must not open another over it.
    if (_open && !_open->isClosed())
        return;
    _admission->withdraw();
    // Kept through all the questions, and released only in admit().
    if (!_hold)
        _hold.emplace();
    if (_terms->isMissing())
        askForTerms();
    else if (_config.ageGateDisabled || isOldEnough())
        admit();
    else if (const double ms = lockedMs(); ms > 0)
        open(create<AgeGateFailPopupView>(ms), bound<&AgeGate::askNext>(this));
    else
        askForAge();
}

void AgeGate::askForTerms() {
    const auto question = create<SimpleGatePopupView>();
    // The callback is stored in the question's own signal, so it takes a reference; a shared
    // pointer there would keep the question alive through itself.
    open(question, bound(this, [this, &question = *question] {
             if (!question.isAccepted())
                 return tellOfDecline();
             _terms->setValue("true");
             _hasAnswered = true;
             askNext();
         }));
}

void AgeGate::askForAge() {
    const auto question = create<AgeGatePopupView>(*_chosenAge);
    open(question, bound(this, [this, &question = *question] {
             // Kept after a decline too, so the slider returns to the same age.
             _chosenAge = question.age();
             if (question.isAccepted())
                 judge(*_chosenAge);
             else
                 tellOfDecline();
         }));
}

void AgeGate::judge(int age) {
    const proto::AgeCheck answer{.age = static_cast<std::uint32_t>(age), .timestamp = minutesNow()};
    _changes->record(proto::AgeCheckChange{.age = answer.age, .timestamp = answer.timestamp});
    _changes->flush();
    // Set here as well, so that isOldEnough() and lockedMs() see the answer at once.
    _player->ageCheck = answer;
    // An age too low also clears what accepting the terms had set, so PlayerRegistered waits for
    // an answer that admits.
    _hasAnswered = isOldEnough();
    askNext();
}

void AgeGate::tellOfDecline() {
    open(create<AgeGateDeclinePopupView>(), bound<&AgeGate::askNext>(this));
}

void AgeGate::admit() {
    if (std::exchange(*_hasAnswered, false))
        _bus->tell(PlayerRegistered{});
    _hold.reset();
    _admission->give();
}

bool AgeGate::isOldEnough() const {
    return _player->ageCheck.has() && _player->ageCheck->age >= _config.minimumAge;
}

double AgeGate::lockedMs() const {
    const double answered = static_cast<double>(*_player->ageCheck->timestamp) * minuteMs;
    if (!_player->ageCheck.has() || ServerTime::instance().isFuture(answered))
        return 0;
    // Answered in minute 1000 with a delta of 60, and now in minute 1045, this gives 15 minutes,
    // or 900,000 ms. Once the time is over it is zero or negative, and askNext() asks for the age
    // again.
    return answered + _config.checkMinutesDelta * minuteMs - static_cast<double>(minutesNow()) * minuteMs;
}

/// What the game closes isn't the player's answer. Whoever leaves is asked again in the next lobby.
bool AgeGate::isPlayerHere() const {
    return _session->isHere(_player->id) && !_session->isAwaitingPlayer();
}

void AgeGate::open(std::shared_ptr<GateDialogView> dialog, Callback<void()> onClosed) {
    _open = std::move(dialog);
    // If the player has gone, nothing follows: the hold stays and admission is not given until
    // look() runs again.
    _open->closed.add(bound(this, [this, onClosed = std::move(onClosed)] {
        if (isPlayerHere())
            onClosed();
    }));
    _views->dialogManager().openDialogInFront(_open);
}

} // namespace brisnel
