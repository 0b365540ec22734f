/*
 * Keeps three shared objects for the whole program and hands them out by reference. setup() puts
 * them into their slots by way of fill(), and the getters go through require(), so setup() has to
 * come before the first of them. The slots share ownership, which keeps the objects alive at least
 * until tearDown().
 */
#include "sorbel/display/DisplayGlobalContext.h"

#include "platform/runtime/Error.h"

namespace sorbel {

namespace {

struct Slots {
    std::shared_ptr<IDisplayElementFactory> elementFactory;
    std::shared_ptr<IDisplayInputManagerFactory> inputManagerFactory;
    std::shared_ptr<ScreenManager> screenManager;
};

Slots slots;

template <class T>
void fill(std::shared_ptr<T>& slot, std::shared_ptr<T> value) {
    // A second setup() changes nothing in a filled slot; to swap an object, call tearDown() first.
    // A null argument leaves its slot empty for a later setup() to fill.
    if (!slot)
        slot = std::move(value);
}

template <class T>
T& require(const std::shared_ptr<T>& slot, const char* name) {
    if (!slot)
        throw Error(std::string(name) + " has not been setup!");
    // The caller gets no share in the ownership, so the reference must not be kept beyond
    // tearDown() unless somebody else holds the object.
    return *slot;
}

} // namespace

void DisplayGlobalContext::setup(std::shared_ptr<IDisplayElementFactory> elementFactory,
                                 std::shared_ptr<IDisplayInputManagerFactory> inputManagerFactory,
                                 std::shared_ptr<ScreenManager> screenManager) {
    fill(slots.elementFactory, std::move(elementFactory));
    fill(slots.inputManagerFactory, std::move(inputManagerFactory));
    fill(slots.screenManager, std::move(screenManager));
}

bool DisplayGlobalContext::isSetup() {
    return slots.elementFactory && slots.inputManagerFactory && slots.screenManager;
}

void DisplayGlobalContext::tearDown() {
    slots = {};
}

IDisplayElementFactory& DisplayGlobalContext::elementFactory() {
    return require(slots.elementFactory, "DisplayElementFactory");
}

IDisplayInputManagerFactory& DisplayGlobalContext::inputManagerFactory() {
    return require(slots.inputManagerFactory, "DisplayInputManager");
}

ScreenManager& DisplayGlobalContext::screenManager() {
    return require(slots.screenManager, "ScreenManager");
}

} // namespace sorbel
