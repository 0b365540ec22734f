#pragma once

#include "brisnel/login/LoginModel.h"
#include "sorbel/core/DataEvent.h"

namespace brisnel {

/// Moves the sign-in with another account on.
class LoginEvent : public platform::Described<LoginEvent, sorbel::TarnelDataEvent> {
public:
    /// Sign out there and in again, then start a new session.
    static constexpr const char* REAUTHORIZE = "LoginEvent_REAUTHORIZE";

    /// Have the player sign in there and link that account, for a reward if the parameters have `isIncentivized`.
    static constexpr const char* START_LOGIN_FLOW = "LoginEvent_StartLoginFlow";

    /// Ask the player to sign in.
    static constexpr const char* SHOW_START_DIALOG = "LoginEvent_SHOW_START_DIALOG";

    LoginEvent(platform::EventType type, LoginEndpointType endpointType,
               std::shared_ptr<platform::Object> parameters = nullptr)
        : Described(type, std::move(parameters)), endpointType(endpointType) {}

    const LoginEndpointType endpointType;

    std::shared_ptr<sorbel::IDataEvent> cloneAsDataEvent() const override {
        return platform::create<LoginEvent>(type(), endpointType, data());
    }
};

} // namespace brisnel
