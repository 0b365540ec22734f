#pragma once

#include "brisnel/common/model/BrisnelConfigModel.h"

/// A model with a catalogue in text form. There, "packs" stands for the packs that each slot needs, and "money" for
/// those of a raining-money game.
inline std::shared_ptr<brisnel::BrisnelConfigModel> catalogue(const std::string& text) {
    const std::string packs = "define packs { audioPack: 'audio' resourcesPack: 'pictures' betcontrolsPack: 'bets'"
                              " layoutPack: 'layout' }"
                              "define money { audioPack: 'rain' collectionsPack: 'c' resourcesPack: 'r'"
                              " bonusPanelsPack: 'b' layoutPack: 'l' }";
    const auto model = platform::create<brisnel::BrisnelConfigModel>();
    model->setConfig(
        std::make_shared<proto::BrisnelConfig>(proto::parse<proto::BrisnelConfig>(packs + text, "catalogue")));
    model->setInitialized();
    return model;
}
