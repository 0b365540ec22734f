#pragma once

#include "platform/context/CommandMap.h"
#include "platform/context/MediatorMap.h"
#include "sorbel/core/ClassMap.h"
#include "sorbel/core/DataEvent.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/display/view/ViewComponentBuilderDirector.h"
#include "sorbel/game/MainVitrelSprite.h"

namespace sorbel {

/// Brings what views tell to the bus.
class ViewEventRelay : public Described<ViewEventRelay, Actor> {
public:
    /// From now on, the bus hears events of that type from every view in the tree. When layouts send one, its struct
    /// reads itself from what they give with it:
    ///
    ///     void read(const Record& data) { tab = data.get("tab").as<int>(); }
    template <class Content>
    void hear() {
        hear(Content::TYPE, [](const IDataEvent& event, Bus& bus) {
            Content content;
            if constexpr (requires(const Record& data) { content.read(data); })
                if (const auto data = event.data<Record>())
                    content.read(*data);
            bus.tell(std::move(content));
        });
    }

private:
    using Tell = void (*)(const IDataEvent& event, Bus& bus);
    void hear(EventType type, Tell tell);

    Shared<MainVitrelSprite> _main;
};

/// Opens a dialog in front, which takes the event in its constructor if it wants to know more. One that derives from
/// Current is there once, however often it is asked for.
template <class Dialog, class Content>
class OpenDialogCommand : public CommandOn<OpenDialogCommand<Dialog, Content>, Content> {
public:
    void execute(const Content& event) override {
        if constexpr (requires { Dialog::current(); })
            if (Dialog::current() && !Dialog::current()->isClosed())
                return;
        if constexpr (std::is_constructible_v<Dialog, const Content&>)
            _views->dialogManager().openDialogInFront(create<Dialog>(event));
        else
            _views->dialogManager().openDialogInFront(create<Dialog>());
    }

private:
    Shared<MainViewManager> _views;
};

/// The base of each feature's set-up command, which says on one screen what the feature has and does.
class FeatureSetupCommand : public Described<FeatureSetupCommand, Command> {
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

    /// What is done about the event that the command's class names or, when it takes none, about each of these.
    template <class C, class... Heard>
    void on(CommandMap::Lasting lasting = CommandMap::Lasting::always) {
        commandMap().map<C, Heard...>(lasting);
    }
    template <class Dialog, class Content>
    void openOn() {
        on<OpenDialogCommand<Dialog, Content>>();
    }

    /// What views tell about, wherever they are, the bus hears too. So a view that only asks for something needs no
    /// mediator.
    template <class... Content>
    void hearViews() {
        (injector().get<ViewEventRelay>()->hear<Content>(), ...);
    }

    /// Who speaks for a view, where that takes more.
    template <class View, class Mediator>
    void mediate() {
        injector().get<MediatorMap>()->map<View, Mediator>();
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
