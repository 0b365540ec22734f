/*
 * Takes a new view from its class's metadata to a finished, initialised object. The symbols and
 * packs that it needs are gathered in one Needs object, the packs are loaded one at a time, and
 * only then are the members made, in the order of the metadata, because one member may be looked
 * up in the element of another. Needs is shared by the loading callbacks, so each pack that
 * arrives goes on where the last one stopped. A failure on the way disposes of the view, through
 * fail() or through the catch in proceed().
 */
#include "sorbel/assets/injector/ViewAssetInjector.h"

#include "platform/core/Log.h"
#include "platform/runtime/Error.h"
#include "sorbel/assets/PackHold.h"
#include "sorbel/core/TextUtils.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/DisplayElementProxy.h"
#include "sorbel/display/element/DisplayElementUtils.h"
#include "sorbel/display/element/IDisplayElementFactory.h"
#include "sorbel/display/element/IParticleDisplayElement.h"
#include "sorbel/display/element/VitrelDisplayUtils.h"

#include <algorithm>

namespace sorbel {

namespace {

/// The element that a member is, or that its view has.
std::shared_ptr<IDisplayElement> elementOf(const Value& member) {
    // A view is asked for first, since a member that is a view is not an element itself but has
    // one.
    const auto view = member.object<View>();
    return view ? view->element() : member.object<IDisplayElement>();
}

/// A placeholder stands for a member that is still to be made.
bool isMade(const Value& member) {
    return !member.isNone() && !member.object<DisplayElementProxy>();
}

/// What the member's element has to be: what its view is made around, or the member's own contract.
const Class& elementClassOf(const AssetMetadata& member) {
    const Class* around = member.type().madeAround();
    return around ? *around : member.type();
}

/// Whether the view means to play something in the member, and not only to place it.
bool canPlay(const AssetMetadata& member) {
    // The addresses of the classes are compared, so the declared type has to be exactly one of
    // these three; a type derived from them doesn't count.
    const Class& type = member.type();
    return &type == &classOf<IDisplayElementContainer>() || &type == &classOf<IAnimatedDisplayElement>() ||
           &type == &classOf<IParticleDisplayElement>();
}

/// The container that a member is to be found in. None, and a line in the log, when it isn't there.
std::shared_ptr<IDisplayElementContainer> parentOf(const View& view, const AssetMetadata& member) {
    // The parent is named as a property of the view and read at this moment, which is why parents
    // have to be made and set before what is found in them.
    const Property* property = view.objectClass().property(member.source().parent);
    const auto element = property ? elementOf(property->get(view)) : nullptr;
    auto parent = std::dynamic_pointer_cast<IDisplayElementContainer>(element);
    if (element && !parent)
        logError("{} is not an IDisplayElementContainer", Value(element).toText());
    // Without a parentContainer the parent's own element is searched; with one, the search moves
    // on to its child of that name.
    if (!parent || member.source().parentContainer.empty())
        return parent;
    const std::string name(member.source().parentContainer);
    auto inner = std::dynamic_pointer_cast<IDisplayElementContainer>(parent->getChildElementByName(name));
    if (!inner)
        logError("\nParent container named {} not found inside of {}.", name, Value(element).toText());
    return inner;
}

// Looks the member up in the layout by its name or, when it has none, by the type of element that
// it needs.
std::shared_ptr<IDisplayElement> findInParent(const View& view, const AssetMetadata& member) {
    const auto parent = parentOf(view, member);
    if (!parent)
        return nullptr;
    const std::string name(member.source().name);
    const Class& kind = elementClassOf(member);
    auto element = name.empty() ? parent->findChildElement(kind) : parent->getChildElementByName(name);
    if (const auto container = std::dynamic_pointer_cast<IDisplayElementContainer>(element))
        parent->addChildContainer(container);
    if (!element && !member.source().isOptional && !member.source().isExtra)
        logError("Element could not find child DisplayObject with {} for metadata {}\nLooking in:\n{}",
                 name.empty() ? fmt::format("type {}", kind.name()) : "name " + name, member.memberName(),
                 formatHierarchyAsString(*parent, 5, 5));
    return element;
}

/// Takes the place of what the layout leaves out. Whatever is shown in it, nobody sees.
std::shared_ptr<IDisplayElement> makeStandIn(const View& view, const Class& kind) {
    IDisplayElementFactory& factory = DisplayGlobalContext::elementFactory();
    const auto hidden = factory.createDisplayElementContainer();
    std::shared_ptr<IDisplayElement> standIn;
    // Anything that is neither exactly text nor exactly an animation gets an empty container.
    if (&kind == &classOf<ITextDisplayElement>())
        standIn = factory.createTextDisplayElement();
    else if (&kind == &classOf<IAnimatedDisplayElement>())
        standIn = factory.createAnimatedDisplayElement();
    else
        standIn = factory.createDisplayElementContainer();
    hidden->addChild(*standIn);
    hidden->setVisible(false);
    view.elementAsContainer()->addChild(*hidden);
    return standIn;
}

/// Where the view of a member belongs: to that of its parent member, if it is one.
View& parentViewOf(View& view, const AssetMetadata& member) {
    // A parent that is a bare element has no view, so the child then goes to the view that is
    // being filled.
    const Property* property = view.objectClass().property(member.source().parent);
    const auto parent = property ? property->get(view).object<View>() : nullptr;
    return parent ? *parent : view;
}

// A member with a symbol is reported with the library and packs to look in, another one with the
// names it was searched by.
void tellOfMissing(const View& view, const AssetMetadata& member) {
    if (const auto reference = member.assetReference(view))
        logError("\nFailed to create an instance for member={}, from library={}, name={}, pack={}", member.memberName(),
                 reference->library, reference->name, reference->packs);
    else
        logError("\nFailed to create an instance for element named={}, with parent named={} and code instance "
                 "name={}.",
                 member.source().name, member.source().parent, member.memberName());
}

// Gives the view up. The callers do nothing more with it: fill() returns right after, and the
// loading callback throws.
void fail(View& view, const std::string& message) {
    logError("Target = [class {}] {}", view.objectClass().name(), message);
    view.dispose();
}

} // namespace

/// The packs that a view needs, for itself and for the views that will be its members.
struct ViewAssetInjector::Needs {
    /// The symbols that these are made from.
    std::vector<std::shared_ptr<const AssetReference>> symbols;
    std::vector<std::string> packs;
    // How many of the packs, from the front, have been requested. New names are only appended, so
    // this index stays right when the list grows.
    std::size_t loadedPacks = 0;

    // The view exists already, so its members are asked for the symbol they get in this very view.
    // The views below it don't exist yet, and for them only the symbols that their classes name
    // can be gathered.
    explicit Needs(const View& view) {
        for (const AssetMetadata& member : AssetMetadata::of(view.objectClass()))
            if (const auto reference = member.assetReference(view))
                add(reference);
        addNeedsOf(view.objectClass());
    }

    // A reference without further packs thus adds its library alone, and a pack that several
    // symbols share is loaded once.
    void addPack(std::string name) {
        if (!name.empty() && std::ranges::find(packs, name) == packs.end())
            packs.push_back(std::move(name));
    }

private:
    // The same reference object is taken once. Two objects that name the same symbol are both
    // listed, but their packs are not doubled.
    void add(const std::shared_ptr<const AssetReference>& symbol) {
        if (std::ranges::find(symbols, symbol) != symbols.end())
            return;
        symbols.push_back(symbol);
        addPack(symbol->library);
        for (std::string& pack : split(symbol->packs, ','))
            addPack(std::move(pack));
    }
    // Follows members that are views down to any depth. The list of known classes ends the walk
    // when a class contains itself, directly or through others, which would otherwise recurse
    // without end.
    void addNeedsOf(const Class& viewClass) {
        if (std::ranges::find(_known, &viewClass) != _known.end())
            return;
        _known.push_back(&viewClass);
        for (const AssetMetadata& member : AssetMetadata::of(viewClass)) {
            if (member.designedReference())
                add(member.designedReference());
            if (member.type().madeAround())
                addNeedsOf(member.type());
        }
    }

    std::vector<const Class*> _known;
};

void ViewAssetInjector::inject(View& view) {
    // Every pack is looked up before the first one is requested, so an exception from a lookup
    // leaves here before this view has begun to load.
    const auto needs = std::make_shared<Needs>(view);
    for (const std::string& pack : needs->packs)
        _assetManager->assetPack(pack);
    proceed(view, needs);
}

void ViewAssetInjector::proceed(View& view, const std::shared_ptr<Needs>& needs) {
    try {
        // Once all listed packs are there, the symbols are asked which others they take pieces
        // from. That can lengthen the list, so the count is compared again below: with 2 of 2
        // loaded and one new name it is 2 of 3, and the third is loaded. After that the question
        // is put again, until no name is added.
        if (needs->loadedPacks == needs->packs.size())
            for (const auto& symbol : needs->symbols)
                for (std::string& pack : _builder->furtherPacksOf(*symbol, needs->packs))
                    needs->addPack(std::move(pack));
        if (needs->loadedPacks == needs->packs.size())
            fill(view);
        else
            loadNextPack(view, needs);
    } catch (...) {
        // An exception while the members are made or the view initialises must not leave a
        // half-made view behind.
        view.dispose();
        throw;
    }
}

/// One after the other, as the asset manager does it, too.
void ViewAssetInjector::loadNextPack(View& view, const std::shared_ptr<Needs>& needs) {
    // Counted before the loading starts, because a pack that is there already may answer within
    // load(), and proceed() then compares the count.
    const std::string name = needs->packs[needs->loadedPacks++];
    const auto hold = create<PackHold>(_assetManager, name);
    // The view gets the hold before load() is called, since that call may already finish the view.
    view.holdAssetPack(hold);
    // The name and the needs are captured by value, as the answer may come long after this method
    // has returned. A null pack means that loading failed.
    hold->load(bound(this, [this, &view, name, needs](IAssetPack* pack) {
        if (pack) {
            proceed(view, needs);
            return;
        }
        const std::string fault = "Error while loading package : " + name;
        fail(view, fault);
        // Thrown as well as logged, so that a caller still on the stack learns of it.
        throw Error(fault);
    }));
}

void ViewAssetInjector::fill(View& view) const {
    // Each member has to be a view made around an element, or an element contract. All are checked
    // before the first is made, so a class that fails here has had no member set.
    const Members& members = AssetMetadata::of(view.objectClass());
    for (const AssetMetadata& member : members)
        if (!member.type().madeAround() && !isElementContract(member.type())) {
            fail(view, fmt::format("Requesting an instance builders for {} that does not have a one registered.",
                                   member.type().name()));
            return;
        }
    // The loop goes on after a missing member, so that the log names all of them before the view
    // is given up.
    bool isWhole = true;
    for (const AssetMetadata& member : members) {
        const Value made = buildMember(view, member);
        if (!made.isNone()) {
            // Set at once, because the members that follow read their parent through this
            // property.
            member.set(view, made);
            if (canPlay(member))
                view.addTickHandler(made.object<ITickHandler>());
        } else if (!member.source().isOptional) {
            tellOfMissing(view, member);
            isWhole = false;
        }
    }
    if (!isWhole) {
        fail(view, "Not all components were set up");
        return;
    }
    // Bound when all members are set, and before initialize(), which can then count on both.
    bindChildren(view, members);
    view.initialize();
}

/// None when there is nothing to make the member from.
Value ViewAssetInjector::buildMember(View& view, const AssetMetadata& member) const {
    // What the view already has is kept; only an empty member or a placeholder is replaced.
    if (const Value current = member.get(view); isMade(current))
        return current;
    // A manual member has to be set before this point or be optional, otherwise fill() counts it
    // as missing.
    if (member.source().isManual)
        return {};
    // A named parent decides: the member is then searched for there, even if its class names a
    // symbol as well.
    Value element = !member.source().parent.empty() ? findInParent(view, member) : buildSymbol(view, member);
    const Class& needed = elementClassOf(member);
    if (!element.isNone() && !needed.isInstance(*element.object())) {
        logError("{} is not an {}, which the member {} of {} needs", element.toText(), needed.name(),
                 member.memberName(), view.objectClass().name());
        element = {};
    }
    if (element.isNone() && member.source().isExtra)
        element = makeStandIn(view, needed);
    if (element.isNone())
        return {};
    if (!member.type().madeAround())
        return element;
    const auto made = std::dynamic_pointer_cast<View>(member.type().make({&element, 1}));
    // The new view is disposed of when its own members couldn't be made. This member then counts
    // as missing, too, and the failure travels up to the outer view unless the member is optional.
    if (made->isDisposed())
        return {};
    if (!member.source().isAddedByHand)
        parentViewOf(view, member).addChildView(made);
    return made;
}

std::shared_ptr<IDisplayElement> ViewAssetInjector::buildSymbol(const View& view, const AssetMetadata& member) const {
    // Only an optional symbol is looked for beforehand; one that is required goes straight to the
    // builder.
    const auto reference = member.assetReference(view);
    if (!reference || (member.source().isOptional && !_builder->has(*reference)))
        return nullptr;
    return _builder->build(*reference);
}

/// What the layout gives settings to in the elements that came with the view becomes views, too.
void ViewAssetInjector::bindChildren(View& view, const Members& members) const {
    if (members.empty() || view.hasPlaceholder())
        return;
    _components->bindElementChildren(*view.element(), view);
    for (const AssetMetadata& member : members) {
        const Value made = member.get(view);
        const auto element = elementOf(made);
        // A member found inside another one brings no element of its own, and the view's own
        // element was bound above; without the last check, a member holding that element would
        // have it bound twice.
        if (!member.bringsElement() || !isMade(made) || element == view.element())
            continue;
        const auto memberView = made.object<View>();
        // What is bound in the element of a member view belongs to that view; in a bare element,
        // to this one.
        _components->bindElementChildren(*element, memberView ? *memberView : view);
    }
}

} // namespace sorbel
