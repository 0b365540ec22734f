/*
 * Tries the run-time descriptions of classes and the injector that builds objects from them. The
 * small classes below declare properties, assets and constructor arguments in describe, and the
 * tests reach these by name through classOf. The injector tests then let the same classes be made
 * with their shared members filled in.
 */
#include "platform/context/Injector.h"
#include "platform/core/Event.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace platform;

namespace {

class IWheel {
public:
    virtual ~IWheel() = default;
    virtual int spokes() const = 0;
};

class Wheel : public Described<Wheel, Object, IWheel> {
public:
    int spokes() const override { return 12; }
};

class Vehicle : public Described<Vehicle, Object> {
public:
    // The name has a getter and no setter, so its property can be read but its set is null.
    static void describe(Description<Vehicle>& vehicle) {
        vehicle.property<&Vehicle::speed, &Vehicle::setSpeed>("speed")
            .property<&Vehicle::name>("name")
            .asset<&Vehicle::_body>({"cars", "body"});
    }

    double speed() const { return _speed; }
    void setSpeed(double speed) { _speed = speed; }
    std::string name() const { return "vehicle"; }

private:
    double _speed = 0;
    std::shared_ptr<Vehicle> _body;
};

class Car : public Described<Car, Vehicle> {
public:
    explicit Car(std::shared_ptr<IWheel> spare) : _spare(std::move(spare)) {}

    // The asset is inherited, and naming it again changes how it is declared for cars alone. The
    // constructor has to be declared with its argument types for make to build a car from a list
    // of values.
    static void describe(Description<Car>& car) {
        car.asset("body", {.name = "carBody"}).constructor<std::shared_ptr<IWheel>>();
    }

    std::shared_ptr<IWheel> spare() const { return _spare; }

private:
    std::shared_ptr<IWheel> _spare;
};

class Garage : public Described<Garage, Object> {
public:
    // Filled by the injector that makes the garage.
    Shared<IWheel> wheel;
};

} // namespace

TEST(Class, KnowsWhatAnObjectIs) {
    const Wheel wheel;
    EXPECT_EQ(classOf<Car>().name(), "Car");
    EXPECT_EQ(&wheel.objectClass(), &classOf<Wheel>());
    EXPECT_TRUE(classOf<IWheel>().isInstance(wheel));
    EXPECT_FALSE(classOf<Vehicle>().isInstance(wheel));
    EXPECT_TRUE(classOf<Vehicle>().isInstance(*create<Car>(nullptr)));
}

TEST(Class, ReadsAndWritesPropertiesByName) {
    const auto car = create<Car>(nullptr);
    const Property* speed = car->objectClass().property("speed");
    speed->set(*car, 5);
    EXPECT_EQ(speed->get(*car), Value(5.0));
    EXPECT_EQ(car->objectClass().property("name")->set, nullptr);
    EXPECT_EQ(car->objectClass().property("wings"), nullptr);
}

TEST(Class, DeclaresAMemberAgainForADerivedClass) {
    const auto properties = classOf<Car>().properties();
    // Speed, name and body make three: the body that Car declares again takes the place of the
    // inherited one and does not become a fourth.
    ASSERT_EQ(properties.size(), 3u);
    EXPECT_EQ(properties[0]->asset->name, "carBody");
}

TEST(Class, RefusesAMemberThatHidesOneOfABase) {
    // The member has the name of the one in Vehicle but is a different member. The error comes
    // when the class is first asked for, not when it is compiled.
    struct Van : Described<Van, Vehicle> {
        static void describe(Description<Van>& van) { van.assets<&Van::_body>(); }
        std::shared_ptr<Vehicle> _body;
    };
    EXPECT_THROW(classOf<Van>(), std::logic_error);
}

TEST(Class, IsMadeFromAListOfValues) {
    // The value holds a Wheel, while the constructor wants an IWheel, so the conversion to the
    // interface is covered too.
    const std::vector<Value> values{create<Wheel>()};
    const auto car = std::dynamic_pointer_cast<Car>(classOf<Car>().make(values));
    ASSERT_TRUE(car);
    EXPECT_EQ(car->spare()->spokes(), 12);
    // A list that does not fit the constructor gives null and no exception.
    EXPECT_EQ(classOf<Car>().make(std::vector<Value>(11)), nullptr);
}

TEST(Injector, GivesAnObjectWhatItAsksFor) {
    const auto injector = create<Injector>();
    injector->mapSingleton<IWheel, Wheel>();
    EXPECT_EQ(injector->make<Garage>()->wheel, injector->get<IWheel>());
    EXPECT_TRUE(std::dynamic_pointer_cast<Garage>(injector->make(classOf<Garage>())));
    // A car needs a constructor argument, so the injector cannot make one from its class alone.
    EXPECT_THROW(injector->make(classOf<Car>()), std::logic_error);

    // A child finds what its parent has mapped until it has a mapping of its own. Its wheel is
    // then another object, and the parent's stays as it was.
    const auto child = create<Injector>(injector);
    EXPECT_TRUE(child->has<IWheel>());
    child->mapSingleton<IWheel, Wheel>();
    EXPECT_NE(child->get<IWheel>(), injector->get<IWheel>());
    // With the mapping gone, the garage has a member that nothing can fill, so making it fails.
    injector->unmap<IWheel>();
    EXPECT_THROW(injector->make<Garage>(), std::runtime_error);
}
