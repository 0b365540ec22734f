/*
 * Moves a pickable item through idling, anticipation, opening and reset, together with the content
 * behind it. The item's own states run on its tweenable, the award's in the container view, and
 * glitter in three flipbook groups. _isRevealed decides which calls have an effect: opening sets
 * it, reset clears it, and a closed item has to be opened before a verdict shows. Content should
 * be set before the item opens, as reset empties it.
 */
#include "brisnel/slots/atw/ATWPickableView.h"

#include "platform/tween/Tween.h"

#include <algorithm>

namespace brisnel {

ATWPickableAnimation::ATWPickableAnimation(std::shared_ptr<IDisplayElement> element)
    : _element(std::move(element)),
      _clips(_element->getChildrenElementsByClass<IAnimatedDisplayElement>(Search::descendants)) {
    // The search covers descendants only, so an element that is itself a flipbook is added here.
    if (auto clip = std::dynamic_pointer_cast<IAnimatedDisplayElement>(_element))
        _clips.push_back(std::move(clip));
}

void ATWPickableAnimation::play(std::string_view animation, int times, Callback<void()> onComplete) {
    _onComplete = std::move(onComplete);
    for (const auto& clip : _clips)
        if (clip->hasAnimation(animation))
            clip->startAnimation(animation, times, bound<&ATWPickableAnimation::onClipComplete>(this));
}

void ATWPickableAnimation::onClipComplete() {
    // Clips may differ in length, so every end but the last is passed over. Emptying the callback
    // first lets it start another animation with its own callback.
    if (_onComplete && std::ranges::none_of(_clips, &IAnimatedDisplayElement::isPlayingCurrentAnimation))
        std::exchange(_onComplete, nullptr)();
}

void ATWPickableAnimation::onTick(std::uint32_t deltaMs) {
    if (!_element->isVisible())
        return;
    for (const auto& clip : _clips)
        if (clip->isPlayingCurrentAnimation())
            clip->onTick(deltaMs);
}

void ATWRevealedItemContainerView::setContent(std::shared_ptr<View> award, std::shared_ptr<View> exposed,
                                              std::shared_ptr<View> strike) {
    _award->setView(std::move(award));
    _anchorAwardItemExpose->setView(std::move(exposed));
    _anchorAwardItemStrike->setView(std::move(strike));
}

void ATWRevealedItemContainerView::select(const char* followUp) {
    // followUp and _lastState refer to characters held elsewhere, which must outlast the animation
    // and the next reset. String literals do.
    _lastState = "select";
    _tweenable->playDisplayState(_lastState, bound(this, [this, followUp] {
                                     if (followUp)
                                         play(followUp);
                                 }));
}

void ATWRevealedItemContainerView::reset() {
    // An item that was exposed goes back by "resetExpose". One that was selected, also with a
    // follow-up such as "lose", goes back by "reset".
    _tweenable->playDisplayState(_lastState == "expose" ? "resetExpose" : "reset");
    setContent(nullptr, nullptr, nullptr);
}

ATWPickableView::ATWPickableView(const std::string& pack, int index, double introDelay)
    : Described(pack, "PickItemAnims", "ATWPickableView"), _index(index), _introDelay(introDelay),
      _content(create<ATWRevealedItemContainerView>(pack)) {}

void ATWPickableView::onInitialize() {
    // Names count from 1 while the index counts from 0: index 0 is "pick1".
    setName("pick" + std::to_string(_index + 1));
    addChildView(_content, 0);
    // It moves by itself what glitters in it, and nothing else needs the time.
    setShouldTickChildren(false);
    setUp(*_idleButton);
    setUp(*_anticipationButton);
    _idleAnimation = create<ATWPickableAnimation>(_idleButton->element());
    _anticipationAnimation = create<ATWPickableAnimation>(_anticipationButton->element());
    _revealAnimation = create<ATWPickableAnimation>(_revealClip);
    for (const auto& animation : {_idleAnimation, _anticipationAnimation, _revealAnimation})
        addTickHandler(animation);
    // Must exist before the first play, which kills it without a check. Any state played during
    // the delay thereby cancels the hop.
    _intro = delayedCall(_introDelay,
                         bound(this, [this] { play("button_intro", bound<&ATWPickableView::playIdle>(this)); }));
}

void ATWPickableView::setUp(UIButton& button) const {
    button.setClickEvent(PICKABLE_CLICKED, record({{"index", _index}}));
    // One tap sends one event; the button then stays off until setEnabled turns it on again.
    button.setDisableOnClick(true);
}

void ATWPickableView::setEnabled(bool isEnabled) {
    _idleButton->setEnabled(isEnabled);
    _anticipationButton->setEnabled(isEnabled);
}

void ATWPickableView::play(std::string_view state, Callback<void()> onComplete, int times) {
    _intro->kill();
    _tweenable->playDisplayState(state, std::move(onComplete), times);
}

void ATWPickableView::playIdle() {
    play("button_idle", nullptr, endless);
    _idleAnimation->play("anim", endless);
}

void ATWPickableView::playButtonAnticipation() {
    if (_isRevealed)
        return;
    play("button_anticipation", nullptr, endless);
    _anticipationAnimation->play("anim", endless);
}

void ATWPickableView::open(const char* followUp) {
    _isRevealed = true;
    play("button_select");
    _content->select(followUp);
    // Glitter runs beside the selection, not after it.
    playRevealClip();
}

void ATWPickableView::playRevealClip() {
    // Hidden when it ends, and from then on it gets no more ticks, since the animation skips an
    // invisible element.
    _revealAnimation->play("anim", once, bound(this, [this] { _revealClip->setVisible(false); }));
}

void ATWPickableView::playMatch(Closed closed) {
    if (_isRevealed)
        _content->play("match");
    else if (closed == Closed::open)
        open("match");
}

void ATWPickableView::playLose() {
    if (_isRevealed)
        _content->play("lose");
    else
        open("lose");
}

void ATWPickableView::performReveal() {
    // Sets the flag and tests its old value in one step, so a second call, or one on a picked
    // item, leaves the content as it is.
    if (std::exchange(_isRevealed, true))
        return;
    play("expose");
    _content->play("expose");
    playRevealClip();
}

void ATWPickableView::reset() {
    // An item that was never opened keeps idling undisturbed.
    if (!std::exchange(_isRevealed, false))
        return;
    _content->reset();
    play("reset", bound<&ATWPickableView::playIdle>(this));
}

void ATWPickableView::shuffle() {
    constexpr double seconds = 0.5;
    const View& grid = *parentView();
    const double x = element()->x();
    const double y = element()->y();
    // The start position is captured by value, because both moves end long after this method has
    // returned. The item goes to a quarter of its parent's size, say (200, 100) in a grid of 800
    // by 400, and back, half a second each way. Buttons come on only once it is home. It needs a
    // parent view.
    const auto comeBack = [this, x, y] {
        Tween::to(element(), seconds, {{"x", x}, {"y", y}},
                  {.ease = ease::sineInOut, .onComplete = bound(this, [this] { setEnabled(true); })});
    };
    Tween::to(element(), seconds, {{"x", grid.element()->width() / 4}, {"y", grid.element()->height() / 4}},
              {.ease = ease::bounceInOut, .onComplete = bound(this, comeBack)});
}

void ATWPickableGridView::addPickableViewEntry(std::shared_ptr<ATWPickableView> item) {
    // Copied here first; after the move below, item is empty.
    _items.push_back(item);
    _layout->addEntry(std::move(item));
}

} // namespace brisnel
