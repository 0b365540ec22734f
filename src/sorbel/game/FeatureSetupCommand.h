#pragma once

#include "platform/context/CommandMap.h"
#include "platform/context/MediatorMap.h"
#include "sorbel/core/ClassMap.h"
#include "sorbel/core/DataEvent.h"
#include "sorbel/core/EventOf.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/display/view/ViewComponentBuilderDirector.h"
#include "sorbel/game/MainVitrelSprite.h"

namespace sorbel {

/// Brings what views tell to the bus.
class ViewEventRelay : public platform::Described<ViewEventRelay, platform::Actor> {
public:
    /// From now on, the bus hears events of that type from every view in the tree: as what the struct reads from
    /// their data, or as they are.
    template <class Content>
    void hear() {
        hear(Content::TYPE, [](const IDataEvent& event, platform::Bus& bus) {
            bus.dispatchEvent(readEvent<Content>(event.data().get()));
        });
    }
    void hear(platform::EventType type);

private:
    using PassOn = void (*)(const IDataEvent& event, platform::Bus& bus);
    void hear(platform::EventType type, PassOn passOn);

    platform::Shared<MainVitrelSprite> _main;
};

/// Opens a dialog in front, made for the event by the injector.
template <class Dialog>
class OpenDialogCommand : public platform::Described<OpenDialogCommand<Dialog>, platform::Command> {
public:
    explicit OpenDialogCommand(const platform::Event& event) : _event(event) {}

    void execute() override {
        const auto dialog = this->injector().make(platform::classOf<Dialog>(), &_event);
        _views->dialogManager().openDialogInFront(std::static_pointer_cast<Dialog>(dialog));
    }

private:
    const platform::Event& _event;
    platform::Shared<MainViewManager> _views;
};

/// The base of each feature's set-up command, which says on one screen what the feature has and does.
class FeatureSetupCommand : public platform::Described<FeatureSetupCommand, platform::Command> {
protected:
    /// A model or service that everybody can ask for, made when it is first needed.
    template <class T, class Implementation = T>
    void share() {
        injector().mapSingleton<T, Implementation>();
    }

    /// The same, for one that works by itself: it is made at once, and listens from then on.
    template <class T>
    void start() {
        share<T>();
        injector().get<T>();
    }

    /// What is done about the event that the command's class names.
    template <class C>
    requires requires { typename C::Heard; }
    void on(platform::CommandMap::Lasting lasting = platform::CommandMap::Lasting::always) {
        commandMap().map<C>(lasting);
    }
    /// What is done about an event of the bus.
    template <class C, class E = platform::Event>
    void on(platform::EventType type, platform::CommandMap::Lasting lasting = platform::CommandMap::Lasting::always) {
        commandMap().map<C, E>(type, lasting);
    }
    /// The same for events of one struct, which the command's constructor takes as an EventOf it.
    template <class C, class Content>
    void on(platform::CommandMap::Lasting lasting = platform::CommandMap::Lasting::always) {
        commandMap().map<C, EventOf<Content>>(Content::TYPE, lasting);
    }
    template <class Dialog, class Content>
    void openOn() {
        on<OpenDialogCommand<Dialog>, Content>();
    }
    template <class Dialog, class E = platform::Event>
    void openOn(platform::EventType type) {
        on<OpenDialogCommand<Dialog>, E>(type);
    }

    /// What views tell about, wherever they are, the bus hears too. So a view that only asks for something needs no
    /// mediator.
    void hearViews(std::initializer_list<platform::EventType> types) {
        for (const platform::EventType type : types)
            injector().get<ViewEventRelay>()->hear(type);
    }
    template <class... Content>
    void hearViews() {
        (injector().get<ViewEventRelay>()->hear<Content>(), ...);
    }

    /// Who speaks for a view, where that takes more.
    template <class View, class Mediator>
    void mediate() {
        injector().get<platform::MediatorMap>()->map<View, Mediator>();
    }

    /// The views and loaders that configurations call by name.
    template <class... T>
    void nameClasses() {
        injector().get<ClassMap>()->map<T...>();
    }

    /// A word that layouts can say below a child, to make it a view of that class.
    template <class View>
    void addLayoutWord(const std::string& word) {
        injector().get<ViewComponentBuilderDirector>()->mapKeyToClass<View>(word);
    }
};

} // namespace sorbel
