#pragma once

#include "sorbel/display/view/UIView.h"
#include "sorbel/display/widget/UIGridManager.h"
#include "sorbel/display/widget/UIRadioGridManager.h"

namespace sorbel {

/// Shows views in a list or a grid.
class UIGridView : public Described<UIGridView, UIContainerView> {
public:
    using MadeAround = IDisplayElementContainer;

    /// The layout can set what GridDescription::of() reads, and the canvas alignment as "hListCanvasAlignment" and
    /// "vListCanvasAlignment".
    explicit UIGridView(std::shared_ptr<IDisplayElementContainer> element);
    /// The canvas alignment moves the entries back, by a share of the way from the first to the farthest: 0.5 has their
    /// origins around that of the grid.
    UIGridView(std::shared_ptr<IDisplayElementContainer> element, const GridDescription& description,
               Point canvasAlignment = {});

    static void describe(Description<UIGridView>& grid) { grid.setUp<&UIGridView::setUp>(); }

    /// Adds an entry after the others, as soon as it is initialised.
    void addEntry(std::shared_ptr<View> entry);
    /// The others close the gap.
    void removeEntry(View& entry);
    void removeEntryAtIndex(std::size_t index) { removeEntry(*_entries.at(index)); }
    enum class Removed { keep, dispose };
    void removeAllEntries(Removed removed = Removed::keep);

    std::size_t numEntries() const { return _entries.size(); }
    /// None when there is no such entry.
    std::shared_ptr<View> getEntryByIndex(std::size_t index) const {
        return index < _entries.size() ? _entries[index] : nullptr;
    }

private:
    void setUp();
    void placeEntry(View& entry);
    void reflow();
    void alignCanvas();

    UIGridManager _manager;
    Point _canvasAlignment;
    std::shared_ptr<IDisplayElementContainer> _canvas;
    std::vector<std::shared_ptr<View>> _entries;
    /// Those that are still to be initialised.
    std::vector<std::shared_ptr<View>> _awaited;
};

/// A grid of tabs, of which one is selected.
class UIRadioGridView : public Described<UIRadioGridView, UIGridView> {
public:
    using Described::Described;

    void addRadioButton(const std::shared_ptr<UITabButton>& button);
    UIRadioGridManager& radioGroup() const { return *_radioGroup; }

private:
    std::shared_ptr<UIRadioGridManager> _radioGroup = create<UIRadioGridManager>();
};

} // namespace sorbel
