#pragma once

#include "sorbel/display/view/TextView.h"

namespace brisnel {

/// What the mascot says. It stays as long as it takes to read.
class BasicSlotMrQCaptionView : public Described<BasicSlotMrQCaptionView, View> {
public:
    using Described::Described;

    static void describe(Description<BasicSlotMrQCaptionView>& caption) {
        caption.assets<&BasicSlotMrQCaptionView::_label>();
    }

    /// A text, or the id of one.
    void showWithCaption(std::string_view text, std::shared_ptr<Record> parameters = nullptr);

    void onTick(std::uint32_t deltaMs) override;

protected:
    void onInitialize() override;

private:
    std::shared_ptr<TextView> _label;
    double _scale = 1;
    double _labelY = 0;
    std::int64_t _timeLeft = 0;
};

} // namespace brisnel
