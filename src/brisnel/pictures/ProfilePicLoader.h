#pragma once

#include "brisnel/common/model/BuildConfigModel.h"
#include "platform/context/Injector.h"
#include "platform/runtime/Wish.h"
#include "sorbel/assets/BitmapAsset.h"
#include "sorbel/display/view/View.h"

namespace brisnel {

/// The picture that somebody has at Facebook.
class FacebookProfilePicLoader : public Described<FacebookProfilePicLoader, Object> {
public:
    explicit FacebookProfilePicLoader(const std::string& address);
    ~FacebookProfilePicLoader() override { _image->release(); }

    /// Calls back once the picture is there, maybe at once. Whoever waits tells where it is wanted, and holds it as
    /// `wanted`: when the view is gone by then, or wants another picture, nobody is called.
    void whenReady(const View& view, const std::shared_ptr<FacebookProfilePicLoader>& wanted,
                   const Callback<void()>& callback);
    /// The picture as a square, with its middle at its place.
    std::shared_ptr<IDisplayElement> createDisplayElement(double side) const;

private:
    void load();

    std::shared_ptr<BitmapAsset> _image;
    const std::shared_ptr<Wish> _wish = create<Wish>(bound<&FacebookProfilePicLoader::load>(this));
    Signal<> _ready;
};

/// Has one loader for each picture, for as long as somebody shows it.
class ProfilePicLoaderCache : public Described<ProfilePicLoaderCache, Object> {
public:
    std::shared_ptr<FacebookProfilePicLoader> getLoaderForFacebookId(const std::string& id);

private:
    std::map<std::string, std::weak_ptr<FacebookProfilePicLoader>> _loaders;
    Shared<BuildConfigModel> _build;
};

} // namespace brisnel
