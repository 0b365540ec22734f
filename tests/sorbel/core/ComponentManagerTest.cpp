/*
 * Adds, removes and disposes of components, with one class that can be disposed of and one that
 * cannot.
 */
#include "sorbel/core/ComponentManager.h"

#include "sorbel/core/Contracts.h"

#include <gtest/gtest.h>

using namespace platform;
using namespace sorbel;

namespace {

class Plain : public Described<Plain, Object, IComponent> {};

class Disposable : public Described<Disposable, Object, IComponent, IDisposable> {
public:
    void dispose() override { ++disposals; }
    bool isDisposed() const override { return disposals > 0; }
    int disposals = 0;
};

} // namespace

TEST(ComponentManager, HoldsEachComponentOnceAndDisposesOfThem) {
    ComponentManager manager;
    const auto plain = create<Plain>();
    const auto disposable = create<Disposable>();
    // Duplicates are told by object and not by class: plain comes twice and counts once, while the
    // second Plain counts by itself, so four calls leave three components.
    for (const std::shared_ptr<IComponent>& component :
         std::initializer_list<std::shared_ptr<IComponent>>{plain, disposable, plain, create<Plain>()})
        manager.addComponent(component);
    EXPECT_EQ(manager.components().size(), 3u);
    EXPECT_TRUE(manager.hasComponentOfType(classOf<IDisposable>()));
    manager.removeComponent(disposable);
    EXPECT_FALSE(manager.hasComponentOfType(classOf<IDisposable>()));
    manager.addComponent(disposable);
    manager.dispose();
    manager.dispose();
    // The component was removed, added again and met two calls of dispose, yet its own dispose may
    // have run just once.
    EXPECT_EQ(disposable->disposals, 1);
    EXPECT_TRUE(manager.components().empty());
}
