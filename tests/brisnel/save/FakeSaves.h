#pragma once

#include "brisnel/common/SaveService.h"
#include "proto/SaveChange.h"

/// Keeps the changes for the test, and saves when the test says so.
class FakeSaves : public platform::Described<FakeSaves, brisnel::SaveService> {
public:
    void batchChange(const proto::Change& change) override { changes.push_back(change); }
    void batchTogether(const std::function<void()>& work) override { work(); }
    bool isSaveToServerInProgress() const override { return isSaving; }
    bool shouldCommit() const override { return false; }
    bool commitToServer() override { return ++commits > 0; }
    void syncSaveToServer(SyncCallback callback) override { callback(Sync::sent); }
    void sendWhatWaits(const proto::PlayerStats&, platform::Callback<void()> completed) override { completed(); }
    void addWhatWaits(proto::PlayerState&) override {}

    std::vector<proto::Change> changes;
    bool isSaving = false;
    int commits = 0;
};
