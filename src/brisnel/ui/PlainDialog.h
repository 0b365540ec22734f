#pragma once

#include "platform/display/Sprite.h"

#include <functional>

namespace brisnel {

/// A dialog that needs no assets, for developers: a title, a text, and buttons below each other. It lies over the whole
/// game until close().
class PlainDialog : public Described<PlainDialog, Sprite> {
public:
    struct Button {
        std::string label;
        std::function<void()> onPressed;
    };

    PlainDialog(std::string title, std::string text, std::vector<Button> buttons);

    void close() { removeFromParent(); }

protected:
    void onCreated() override;

private:
    std::string _title;
    std::string _text;
    std::vector<Button> _buttons;
};

} // namespace brisnel
