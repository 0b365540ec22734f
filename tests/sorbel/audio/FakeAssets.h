/*
 * Stands in for the asset system with packs held in memory. A test creates packs through
 * AssetManager::add() and fills them, and code under test finds them by name and asks for them
 * with enqueuePack(). The manager, not the pack, decides when loading ends and then dispatches the
 * pack's success or failure signal. Assets can be found whether or not their pack has been loaded.
 */
#pragma once

#include "platform/files/Xml.h"
#include "sorbel/assets/IAssetManager.h"

#include <map>

/// Packs that a test fills, which load when it says so.
namespace sorbel::fake {

class XMLAsset : public IXMLAsset {
public:
    XMLAsset(std::string name, std::string text) : _name(std::move(name)), _text(std::move(text)) {}
    const std::string& name() const override { return _name; }
    // Parses the text anew on each call and replaces the document, so nodes from an earlier call
    // must not be used after the next one.
    pugi::xml_node xml() override {
        _document = platform::parseXml(_text);
        return _document.document_element();
    }

private:
    std::string _name;
    std::string _text;
    pugi::xml_document _document;
};

class SoundAsset : public ISoundAsset {
public:
    SoundAsset(std::string name, std::shared_ptr<const platform::Sound> sound)
        : _name(std::move(name)), _sound(std::move(sound)) {}
    const std::string& name() const override { return _name; }
    std::shared_ptr<const platform::Sound> sound() const override { return _sound; }

private:
    std::string _name;
    std::shared_ptr<const platform::Sound> _sound;
};

class AssetPack : public platform::Described<AssetPack, RetainableObject, IAssetPack> {
public:
    explicit AssetPack(std::string name) : _name(std::move(name)) {}

    void addXml(const std::string& name, const std::string& text) {
        _assets.push_back(std::make_shared<XMLAsset>(name, text));
    }
    /// A sound whose frames all hold the same value.
    void addSound(const std::string& name, double ms, float level = 0.5) {
        const auto count = static_cast<std::size_t>(ms * platform::Sound::framesPerMs);
        std::vector<platform::SoundFrame> frames(count, {level, level});
        _assets.push_back(std::make_shared<SoundAsset>(name, std::make_shared<platform::Sound>(std::move(frames))));
    }

    const std::string& name() const override { return _name; }
    // The first asset added under a name wins, and a later one of the same name is reached only
    // through assets(). An unknown name gives null, where the manager's asset() throws.
    std::shared_ptr<IAsset> asset(std::string_view name) override {
        for (const auto& asset : _assets)
            if (asset->name() == name)
                return asset;
        return nullptr;
    }
    const std::vector<std::shared_ptr<IAsset>>& assets() const override { return _assets; }
    LoadingSignal& loadingSuccessSignal() override { return _success; }
    LoadingSignal& loadingFailureSignal() override { return _failure; }

    // Both bases declare these three, so they are joined here to one count, that of
    // RetainableObject.
    void retain() override { RetainableObject::retain(); }
    void release() override { RetainableObject::release(); }
    std::uint32_t retainCount() const override { return RetainableObject::retainCount(); }

private:
    std::string _name;
    std::vector<std::shared_ptr<IAsset>> _assets;
    LoadingSignal _success;
    LoadingSignal _failure;
};

class AssetManager : public IAssetManager {
public:
    std::shared_ptr<AssetPack> add(const std::string& name) { return _packs[name] = platform::create<AssetPack>(name); }

    /// Without this, a pack has loaded as soon as it is asked for.
    bool isSlow = false;
    void finishLoading(bool isLoaded = true) {
        // The queue is emptied before the first signal goes out, so a listener may ask for another
        // pack without changing the list being walked.
        for (const auto& pack : std::exchange(_loading, {}))
            (isLoaded ? pack->loadingSuccessSignal() : pack->loadingFailureSignal()).dispatch(*pack);
    }

    std::shared_ptr<IAssetPack> assetPack(std::string_view name) override {
        const auto found = _packs.find(name);
        if (found == _packs.end())
            throw std::runtime_error("Package not found");
        return found->second;
    }
    // Returns false, without retaining again, for a pack that is still waiting. Each accepted
    // request retains the pack once, and the manager does not release it, even when loading fails.
    // Unless isSlow is set, the signal is dispatched before this returns, so listeners have to be
    // connected first.
    bool enqueuePack(const std::shared_ptr<IAssetPack>& pack) override {
        if (std::find(_loading.begin(), _loading.end(), pack) != _loading.end())
            return false;
        pack->retain();
        _loading.push_back(pack);
        if (!isSlow)
            finishLoading();
        return true;
    }
    // Ignores the second argument and searches the packs in the order of their names, so of two
    // assets with the same name the one in "configAudio" comes before that in "globalAudio".
    std::shared_ptr<IAsset> asset(std::string_view assetName, std::string_view) override {
        for (const auto& [name, pack] : _packs)
            if (auto asset = pack->asset(assetName))
                return asset;
        throw std::runtime_error("Asset is not present");
    }

private:
    std::map<std::string, std::shared_ptr<AssetPack>, std::less<>> _packs;
    std::vector<std::shared_ptr<IAssetPack>> _loading;
};

} // namespace sorbel::fake
