/*
 * Implements the contracts of text, clippable and masked elements without any node behind them.
 * Setters go through remember(), which stores a value under a name together with the contract's
 * setter; getters look the value up under the same name. copyPropertiesToElement() later hands the
 * stored values to the real element. Operations that need a real element end in unsupported(),
 * whose result turns into an empty value of the type asked for, while a few calls are ignored
 * without a warning.
 */
#pragma once

#include "platform/display/Geometry.h"
#include "sorbel/display/element/IDisplayElementContainer.h"
#include "sorbel/display/element/ITextDisplayElement.h"

#include <any>
#include <functional>
#include <limits>

namespace sorbel {

/// Stands in a view for the element that is yet to be built. It passes for any kind of element but a flipbook, and
/// remembers what is set on it for the real one. What only a real element can do gives a warning and nothing else.
class DisplayElementProxy : public Described<DisplayElementProxy, Object, ITextDisplayElement,
                                             IClippableDisplayElementContainer, IMaskedDisplayElement> {
public:
    /// Sets all that was set here on the element, in the same order, and plays the display state that was asked for.
    void copyPropertiesToElement(IDisplayElement& element) const;

    // Numbers that were never set read as NaN, not 0, so a caller that calculates with them gets
    // NaN as well.
    double x() const override { return number("x"); }
    void setX(double x) override { remember("x", &IDisplayElement::setX, x); }
    double y() const override { return number("y"); }
    void setY(double y) override { remember("y", &IDisplayElement::setY, y); }
    double rotation() const override { return number("rotation"); }
    void setRotation(double radians) override { remember("rotation", &IDisplayElement::setRotation, radians); }
    double scaleX() const override { return number("scaleX"); }
    void setScaleX(double scale) override { remember("scaleX", &IDisplayElement::setScaleX, scale); }
    double scaleY() const override { return number("scaleY"); }
    void setScaleY(double scale) override { remember("scaleY", &IDisplayElement::setScaleY, scale); }
    // Width and scale are separate settings here: setting one doesn't change what the other reads.
    // They meet only on the real element, where the order of replay counts.
    double width() const override { return number("width"); }
    void setWidth(double width) override { remember("width", &IDisplayElement::setWidth, width); }
    double height() const override { return number("height"); }
    void setHeight(double height) override { remember("height", &IDisplayElement::setHeight, height); }
    double alpha() const override { return number("alpha"); }
    void setAlpha(double alpha) override { remember("alpha", &IDisplayElement::setAlpha, alpha); }
    // Reads false until it is set. An unset visibility isn't replayed either, so the real element
    // then keeps its own.
    bool isVisible() const override { return remembered<bool>("visible"); }
    void setVisible(bool isVisible) override { remember("visible", &IDisplayElement::setVisible, isVisible); }
    std::string name() const override { return remembered<std::string>("name"); }
    // Stored as a string, since the caller's view needn't outlive this call. The setters for text,
    // fonts and alignment do the same.
    void setName(std::string_view name) override { remember("name", &IDisplayElement::setName, std::string(name)); }
    bool isTickable() const override { return remembered<bool>("isTickable"); }
    void setTickable(bool isTickable) override { remember("isTickable", &IDisplayElement::setTickable, isTickable); }

    std::string text() const override { return remembered<std::string>("text"); }
    void setText(std::string_view text) override { remember("text", &ITextDisplayElement::setText, std::string(text)); }
    // Extends the remembered text and stores the whole again: "ab" and then "c" leave one setting,
    // "abc". The parameter hides the method of the same name, hence the this.
    void appendText(std::string_view text) override { setText(this->text().append(text)); }
    void setTextWithParameters(std::string_view text, std::shared_ptr<Record> parameters) override;
    // The record is shared, not copied, so changes made to it before the replay are seen by the
    // real element.
    void setTextParameters(std::shared_ptr<Record> parameters) override {
        remember("textParameters", &ITextDisplayElement::setTextParameters, std::move(parameters));
    }
    void setTextLocalizationEnabled(bool isEnabled) override {
        remember("textLocalizationEnabled", &ITextDisplayElement::setTextLocalizationEnabled, isEnabled);
    }
    void setFontSize(double size) override { remember("fontSize", &ITextDisplayElement::setFontSize, size); }
    void setFontName(std::string_view name) override {
        remember("fontName", &ITextDisplayElement::setFontName, std::string(name));
    }
    void setFontId(std::string_view id) override {
        remember("fontId", &ITextDisplayElement::setFontId, std::string(id));
    }
    void setColor(std::uint32_t color) override { remember("color", &ITextDisplayElement::setColor, color); }
    void setAutoScale(bool isScaled) override { remember("autoScale", &ITextDisplayElement::setAutoScale, isScaled); }
    void setSingleLine(bool isSingle) override {
        remember("singleLine", &ITextDisplayElement::setSingleLine, isSingle);
    }
    void setVAlign(std::string_view alignment) override {
        remember("vAlign", &ITextDisplayElement::setVAlign, std::string(alignment));
    }

    // None can mean never set or set to none. They read the same, but only the second is replayed
    // and passes none on to the real element.
    std::optional<Rect> clipRect() const override { return remembered<std::optional<Rect>>("clipRect"); }
    void setClipRect(const std::optional<Rect>& clip) override {
        remember("clipRect", &IClippableDisplayElementContainer::setClipRect, clip);
    }
    // Keeps the mask alive until another one is set or the placeholder goes.
    void setMask(const std::shared_ptr<IDisplayElement>& mask) override {
        remember("mask", &IMaskedDisplayElement::setMask, mask);
    }
    bool invertMask() const override { return remembered<bool>("invertMask"); }
    void setInvertMask(bool isInverted) override {
        remember("invertMask", &IMaskedDisplayElement::setInvertMask, isInverted);
    }

    // Default arguments go by the static type of the call, so they're repeated here for calls made
    // on the placeholder's own type.
    bool playDisplayState(std::string_view name, StateCallback onComplete = {}, int times = once,
                          double playbackSpeed = 1) override;
    void setPlaybackSpeed(double) override { unsupported("setPlaybackSpeed"); }
    // There is no layout to look in, so the answer is false and nothing is remembered.
    bool setUpDisplayState(std::string_view) override { return false; }
    // Takes back the request, so that the real element isn't told to play anything. The other
    // settings stay.
    void stopCurrentDisplayState() override { _playDisplayState = nullptr; }

    // This and the next two are quiet on purpose of their bodies: no warning is logged and nothing
    // is kept for the real element.
    void onTick(std::uint32_t) override {}
    void addChildContainer(std::shared_ptr<IDisplayElementContainer>) override {}
    // Doesn't hold even for the placeholder itself, so a search by equals() will not find it.
    bool equals(const IDisplayElement&) const override { return false; }
    /// A placeholder has nothing to dispose of.
    void dispose() override {}
    // Stays false after dispose(), which changes nothing.
    bool isDisposed() const override { return false; }

    // Logs a warning and answers null, so callers that walk up the tree stop here.
    std::shared_ptr<IDisplayElementContainer> parent() const override { return unsupported("parent"); }
    std::shared_ptr<const DisplayElementDescription> description() const override { return unsupported("description"); }
    std::shared_ptr<const DisplayElementChildDescription> instanceDescription() const override {
        return unsupported("instanceDescription");
    }
    Rect getBounds(const IDisplayElement&) const override { return unsupported("getBounds"); }
    std::shared_ptr<IDisplayElement> getChildElementByName(std::string_view, Search) const override {
        return unsupported("getChildElementByName");
    }
    void addEventListener(EventType, Listener) override { unsupported("addEventListener"); }
    void removeEventListener(EventType, const Listener&) override { unsupported("removeEventListener"); }
    void removeEventListeners(EventType) override { unsupported("removeEventListeners"); }
    void removeEventListeners() override { unsupported("removeEventListeners"); }
    bool hasEventListener(EventType) const override { return unsupported("hasEventListener"); }
    void dispatchEventWith(EventType, std::shared_ptr<Object>, bool) override { unsupported("dispatchEventWith"); }
    void addChildAt(const IDisplayElement&, int) override { unsupported("addChildAt"); }
    void removeChild(const IDisplayElement&) override { unsupported("removeChild"); }
    void removeChildAt(int) override { unsupported("removeChildAt"); }
    // Answers 0, so loops over the children end at once.
    int numChildren() const override { return unsupported("numChildren"); }
    bool contains(const IDisplayElement&) const override { return unsupported("contains"); }
    void setChildIndex(const IDisplayElement&, int) override { unsupported("setChildIndex"); }
    int getChildIndex(const IDisplayElement&) const override { return unsupported("getChildIndex"); }
    std::shared_ptr<IDisplayElement> getChildElementAt(int) const override { return unsupported("getChildElementAt"); }
    // Needs no children, so unlike the other container operations it is remembered. If the real
    // element is no container, the replay logs that and goes on.
    void setTouched(Touched touched) override { remember("touched", &IDisplayElementContainer::setTouched, touched); }
    void flatten() override { unsupported("flatten"); }
    void unflatten() override { unsupported("unflatten"); }
    // Only warns: the number is not turned into text, and text() stays as it was.
    void setTextWithInt(std::int64_t) override { unsupported("setTextWithInt"); }
    void setTextWithNumber(double) override { unsupported("setTextWithNumber"); }

protected:
    // The warnings from these three hooks carry other names than the hooks do, so a log line about
    // addGesture comes from here.
    std::shared_ptr<Node> gestureNode() const override { return unsupported("addGesture"); }
    std::shared_ptr<IDisplayElement> findChildElement(const Class&, Search) const override {
        return unsupported("getChildElementByClass");
    }
    std::vector<std::shared_ptr<IDisplayElement>> findChildrenElements(const Class&, Search) const override {
        return unsupported("getChildrenElementsByClass");
    }

private:
    // One remembered property. The value is kept apart from the function that applies it so that
    // getters can read it back.
    struct Setting {
        // Only a view, so it must point to text that outlives the placeholder. The names passed in
        // this class are string literals.
        std::string_view name;
        std::any value;
        /// Sets the value on a real element. Throws when the element doesn't have the property.
        std::function<void(IDisplayElement&, const std::any&)> apply;
    };

    /// Becomes the empty value of whatever type the operation answers with.
    struct Nothing {
        // T is deduced from the return type of the calling method, and T() gives 0, false, null or
        // an empty object. It must be default constructible.
        template <class T>
        operator T() const {
            return T();
        }
    };

    // Static, and so open to the const methods too.
    static Nothing unsupported(std::string_view operation);

    // T is the type stored and Parameter the type the setter takes. They may differ: a name is
    // stored as std::string and converts to a string view when it is applied. The cast to Contract
    // throws std::bad_cast if the element lacks that contract, which copyPropertiesToElement()
    // catches.
    template <class Contract, class Parameter, class T>
    void remember(std::string_view name, void (Contract::*set)(Parameter), T value) {
        remember({name, std::move(value), [set](IDisplayElement& element, const std::any& setting) {
                      (dynamic_cast<Contract&>(element).*set)(std::any_cast<const T&>(setting));
                  }});
    }
    void remember(Setting setting);

    // T must be exactly the type that the setter stored under this name, or any_cast throws. When
    // changing a setter's stored type, change its getter too.
    template <class T>
    T remembered(std::string_view name, T otherwise = {}) const {
        const Setting* setting = find(name);
        return setting ? std::any_cast<T>(setting->value) : otherwise;
    }
    // NaN tells a number that was never set from one set to 0.
    double number(std::string_view name) const { return remembered(name, std::numeric_limits<double>::quiet_NaN()); }
    // The pointer leads into the vector and holds only until the next remember().
    const Setting* find(std::string_view name) const;

    // In the order in which they were last set, with one entry for each name.
    std::vector<Setting> _settings;
    // Empty when no display state is wanted.
    std::function<void(IDisplayElementContainer&)> _playDisplayState;
};

} // namespace sorbel
