#pragma once

#include "platform/display/DisplayList.h"
#include "platform/display/NativeStage.h"
#include "platform/display/Sprite.h"

namespace brisnel {

/// Shows everything that can be on the screen, until there is a lobby to show.
class Showcase : public platform::Described<Showcase, platform::Object> {
public:
    explicit Showcase(const std::shared_ptr<platform::NativeStage>& stage);

    const std::shared_ptr<platform::EventDispatcher>& bus() const { return _bus; }

protected:
    void onCreated() override;

private:
    void fillStage();
    void build();

    std::shared_ptr<platform::EventDispatcher> _bus = platform::create<platform::EventDispatcher>();
    std::shared_ptr<platform::Sprite> _root = platform::create<platform::Sprite>();
    std::shared_ptr<platform::DisplayList> _displayList;
};

} // namespace brisnel
