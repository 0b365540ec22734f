#pragma once

#include "platform/display/Sprite.h"

#include <functional>
#include <vector>

namespace brisnel {

/// A card for each thing that the display list can show, around the middle of the screen. The packs "showcase" and "ui"
/// have to be loaded.
class Showcase : public platform::Described<Showcase, platform::Sprite> {
public:
    void advance(double seconds);

protected:
    void onCreated() override;

private:
    /// Moves what is on a card, by the seconds since the start.
    using Motion = std::function<void(double)>;

    /// An empty card, with its origin in the middle of its room.
    std::shared_ptr<platform::Sprite> addCard(const std::string& title);

    void addImages();
    void addNineSlice();
    void addFlipbook();
    void addMasks();
    void addBlendModes();
    void addClip();
    void addText();
    void addCrowd();

    std::size_t _numCards = 0;
    std::vector<Motion> _motions;
    double _time = 0;
};

} // namespace brisnel
