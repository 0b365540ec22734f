#pragma once

#include "brisnel/access/AccessContext.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/rest/Server.h"
#include "platform/TemporaryStorage.h"
#include "platform/extension/NativeAlert.h"
#include "platform/runtime/Loop.h"
#include "server/Server.h"
#include "sorbel/LogRecorder.h"
#include "sorbel/assets/TextureDisposer.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

/// The client and the real server, with the client's time in the test's hands.
class AccessFixture : public testing::Test {
protected:
    AccessFixture() {
        platform::files::setApplicationDirectory(PACKED_CONTENT "/application");
        restart();
    }

    /// Ends the client, and starts it on the same device, with what it has kept.
    void restart() {
        context.reset();
        // There are no frames here, at whose end they would go.
        sorbel::TextureDisposer::startDisposer();
        context = platform::create<AccessContext>(port);
        context->bus()->on<brisnel::Authenticated>([this] { ++authenticated; });
        context->bus()->on([this](const brisnel::ShowInGameAlert& alert) { dialogs.push_back(alert); });
        context->bus()->on([this](const brisnel::ShowVersionCheckAlert& alert) { dialogs.push_back(alert); });
        context->bus()->on([this](const brisnel::AskForConfirmation& question) { dialogs.push_back(question); });
    }
    template <class T>
    T& get() {
        return *context->injector()->template get<T>();
    }
    brisnel::AuthService& auth() { return get<brisnel::AuthService>(); }
    AnalyticsRecorder& analytics() { return dynamic_cast<AnalyticsRecorder&>(get<brisnel::AnalyticsService>()); }
    FakeSaves& saves() { return dynamic_cast<FakeSaves&>(get<brisnel::SaveService>()); }
    void dispatch(platform::Event&& event) { context->bus()->dispatchEvent(event); }
    /// Calls with the values of each request to that endpoint, when it goes out.
    void onAsked(const std::string& endpoint, platform::Callback<void(const platform::Record&)> callback) {
        get<brisnel::Server>().asked.add(
            [endpoint, callback](const std::string& asked, const platform::Record& values) {
                if (asked == endpoint)
                    callback(values);
            });
    }

    bool waitFor(const std::function<bool()>& condition, double ms = 60'000) { return loop.runUntil(condition, ms); }
    bool signIn() {
        auth().beginAuth();
        return waitFor([this] { return isAuthorized(); });
    }
    bool isAuthorized() { return auth().state() == brisnel::AuthStates::AUTHORIZED; }
    bool waitForAlert() {
        return waitFor([] { return platform::NativeAlert::visible() != nullptr; });
    }
    /// The title of the alert that is up; empty when there is none.
    static std::string alert() {
        const auto* alert = platform::NativeAlert::visible();
        return alert ? alert->title() : "";
    }

    TemporaryStorage storage;
    LogRecorder log;
    /// Before the loop, whose end closes the connections that the server would wait for.
    server::Server server{PACKED_CONTENT "/downloads", storage / "server.db"};
    int port = server.start();
    platform::SteppedClock clock;
    platform::Clock::Replacement replacement{clock};
    platform::Loop loop{&clock};
    std::shared_ptr<AccessContext> context;
    int authenticated = 0;
    /// What dialogs the game would have opened.
    std::vector<brisnel::Alert> dialogs;
};
