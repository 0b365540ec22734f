#pragma once

#include "brisnel/common/model/BuildConfigModel.h"
#include "platform/context/Injector.h"
#include "sorbel/assets/BitmapAsset.h"
#include "sorbel/display/view/View.h"

namespace brisnel {

/// The picture that somebody has at Facebook.
class FacebookProfilePicLoader : public platform::Described<FacebookProfilePicLoader, platform::Object> {
public:
    explicit FacebookProfilePicLoader(const std::string& address);
    ~FacebookProfilePicLoader() override { _image->release(); }

    /// Calls back once the picture is there, maybe at once; never when it can't be had. Whoever waits tells where it is
    /// wanted, and holds it as `wanted`: when the view is gone by then, or wants another picture, nobody is called.
    void whenReady(const sorbel::View& view, const std::shared_ptr<FacebookProfilePicLoader>& wanted,
                   const platform::Callback<void()>& callback);
    /// The picture as a square, with its middle at its place.
    std::shared_ptr<sorbel::IDisplayElement> createDisplayElement(double side) const;

private:
    std::shared_ptr<sorbel::BitmapAsset> _image;
    platform::Signal<> _ready;
};

/// Has one loader for each picture, for as long as somebody shows it.
class ProfilePicLoaderCache : public platform::Described<ProfilePicLoaderCache, platform::Object> {
public:
    std::shared_ptr<FacebookProfilePicLoader> getLoaderForFacebookId(const std::string& id);

private:
    std::map<std::string, std::weak_ptr<FacebookProfilePicLoader>> _loaders;
    platform::Shared<BuildConfigModel> _build;
};

} // namespace brisnel
