#pragma once

#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/view/View.h"
#include "sorbel/display/widget/IUILayoutEntryView.h"

namespace sorbel {

/// How an anchor shows its content.
struct AnchorFit {
    /// What the content is scaled to fit; it keeps its own scale when either is 0.
    double width = 0;
    double height = 0;
    /// Where the content's left and top edges are from the anchor, as a share of its size: -0.5 centres it.
    Point alignment;
    /// Keeps the content from being shown larger than it was drawn.
    bool restrictMaxScale = false;
    /// The content keeps its own place otherwise.
    bool isAligned = true;
};

/// A place in a layout for what is chosen at run time: a symbol, an element or a view.
class AnchorView : public Described<AnchorView, View, IUILayoutEntryView> {
public:
    using MadeAround = IDisplayElementContainer;
    /// What happens to a view that the anchor shows no longer.
    enum class FormerView { dispose, keep };

    /// The layout can set "anchorWidth", "anchorHeight", "anchorHAlignment", "anchorVAlignment",
    /// "anchorRestrictMaxScale" and "anchorAlignDisplayObject". What it puts into the anchor is removed.
    explicit AnchorView(std::shared_ptr<IDisplayElementContainer> element);
    AnchorView(std::shared_ptr<IDisplayElementContainer> element, AnchorFit fit);

    /// Shows a symbol of a loaded pack. When there is none of that name, the anchor stays as it is, and tries no more
    /// for as long as it is asked for the same.
    void setAssetByReference(std::shared_ptr<const AssetReference> reference);
    void setAsset(std::string library, std::string name) {
        setAssetByReference(create<AssetReference>(std::move(library), std::move(name)));
    }
    /// An element that lies in another container stays there.
    void setDisplayElement(std::shared_ptr<IDisplayElement> element);
    /// Shows the view as a child view, once it is initialised; until then, and if it fails, the anchor stays as it is.
    /// None clears it.
    void setView(std::shared_ptr<View> view, FormerView former = FormerView::dispose);
    void clear(FormerView former = FormerView::dispose);

    const AnchorFit& fit() const { return _fit; }
    void setFit(const AnchorFit& fit);
    Point layoutSize() const override { return {_fit.width, _fit.height}; }

    void onStageResize() override;
    void dispose() override;

private:
    std::shared_ptr<View> stopAwaiting();
    void hostAwaitedView();
    void onAwaitedViewFailed();
    void forgetDepartedView();
    void fitContent();
    double largestScale() const;

    AnchorFit _fit;
    std::shared_ptr<const AssetReference> _reference;
    std::shared_ptr<IDisplayElement> _content;
    /// The view that the content belongs to, if it is one's.
    std::shared_ptr<View> _view;
    std::shared_ptr<View> _awaitedView;
    FormerView _former = FormerView::dispose;
};

} // namespace sorbel
