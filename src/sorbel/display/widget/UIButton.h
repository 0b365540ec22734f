#pragma once

#include "sorbel/display/view/UIView.h"

namespace sorbel {

/// A view that can be clicked.
class UIButton : public platform::Described<UIButton, UIView, IClickHandler> {
public:
    /// The layout can set "txtLabel", "verticalAlignment" and "singleLine" for the label, and "btnClickEvent", with its
    /// data as JSON in "btnClickData".
    explicit UIButton(std::shared_ptr<IDisplayElement> element);

    /// The event that a click triggers, beside the sound. It bubbles up to whoever has bound it.
    void setClickEvent(platform::EventType type, std::shared_ptr<platform::Record> data = nullptr);

    void onClick() override;
    void dispose() override;

protected:
    void onInitialize() override;

private:
    void applyLayout(const platform::Record& params);

    std::optional<platform::EventType> _clickEventType;
    std::shared_ptr<platform::Record> _clickEventData;
};

} // namespace sorbel
