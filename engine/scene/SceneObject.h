#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// Whether a search also goes into objects that are switched off.
enum class Search { activeOnly, includeInactive };
/// What stays the same when an object gets another parent.
enum class Keep { worldPose, localPose };

/// A named node of the scene's tree, with a place in space and the components that make it do something.
///
/// Its parent owns it, and the scene owns the objects at the top. A `Ref` elsewhere keeps nothing alive in the game:
/// once the object has been destroyed, that `Ref` equals nothing. `destroy` takes effect at the end of the frame, and
/// until then the object stays in the tree, runs and is found.
///
/// A loaded template is such a tree too, but dormant: it is in no scene and never active, and `instantiate` copies it.
class SceneObject final : public Object {
public:
    /// A new, active object at its parent's origin and on its layer; at the top of the scene without a parent.
    static Ref<SceneObject> create(std::string name, const Ref<SceneObject>& parent = nullptr);
    /// The top of a new template; for the readers of content files.
    static Ref<SceneObject> createDormant(std::string name);
    /// Moves a dormant object's children to the top of the scene, all before any handler runs, and destroys it.
    void releaseChildrenIntoScene();

    std::string name;
    std::string tag;

    int instanceId() const noexcept { return id; }
    /// The names from the top down: "Root/UIShop/BuyButton".
    std::string path() const;
    int layer() const noexcept { return layerIndex; }
    void setLayer(int layer) noexcept { layerIndex = layer; }
    void setLayerOfTree(int layer);

    // Activity

    /// The object's own switch.
    bool isSwitchedOn() const noexcept { return switchedOn; }
    /// Switched on, as all its ancestors are, and in a scene.
    bool isActive() const noexcept { return active; }
    /// Sets the own switch. The components' handlers run before it returns.
    void setActive(bool on);
    bool isDormant() const noexcept { return root()->dormant; }

    // The tree

    Ref<SceneObject> parent() const noexcept { return parentObject; }
    Ref<SceneObject> root() const noexcept;
    /// The live list: walk a copy when the walk adds, moves or at once destroys children.
    const List<Ref<SceneObject>>& children() const noexcept { return childList; }
    /// Makes room, so that up to that many can come and go without an allocation.
    void expectChildren(int count) { childList.reserve(count); }
    /// Becomes the parent's last child; nothing moves it to the top of the scene.
    void setParent(const Ref<SceneObject>& parent, Keep keep = Keep::worldPose);
    /// True for the object itself too.
    bool isWithin(const SceneObject& ancestor) const noexcept;
    int siblingIndex() const;
    void setSiblingIndex(int index);
    /// Follows a path of names downwards, such as "Row/0"; objects that are switched off count.
    Ref<SceneObject> find(std::string_view path) const;
    /// The nearest descendant with that name, switched on or not.
    Ref<SceneObject> findDescendant(std::string_view name) const;
    /// Calls `visit(SceneObject&)` for the object and all below it, parents first. It must leave the tree's shape
    /// alone.
    template<class F> void visitTree(F&& visit, Search search = Search::includeInactive) {
        visit(*this);
        for (const Ref<SceneObject>& child : childList)
            if (child->switchedOn || search == Search::includeInactive) child->visitTree(visit, search);
    }

    // Components

    template<std::derived_from<Component> T> Ref<T> add() {
        const Ref<T> component = make<T>();
        attach(component);
        return component;
    }
    /// Raises a `Fault` when the type is no component that can be created.
    Ref<Component> add(const Type& type);
    const List<Ref<Component>>& components() const noexcept { return componentList; }
    /// The first component that is a T, or nothing.
    template<class T> Ref<T> get() const {
        for (const Ref<Component>& component : componentList)
            if (T* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    Ref<Component> get(const Type& type) const;
    template<class T> Ref<T> getOrAdd() {
        const Ref<T> found = get<T>();
        return found ? found : add<T>();
    }
    /// The first T on this object or the nearest ancestor that has one.
    template<class T> Ref<T> getAbove() const {
        const Ref<T> found = get<T>();
        return found || !parentObject ? found : parentObject->getAbove<T>();
    }
    /// The first T on this object or below it, depth first. The object's own switch doesn't matter.
    template<class T> Ref<T> getBelow(Search search = Search::activeOnly) const {
        Ref<T> found = get<T>();
        for (int i = 0; !found && i < childList.size(); ++i)
            if (childList[i]->switchedOn || search == Search::includeInactive)
                found = childList[i]->getBelow<T>(search);
        return found;
    }
    /// Every T on this object and below it, in the same order.
    template<class T> List<Ref<T>> allBelow(Search search = Search::activeOnly) {
        List<Ref<T>> found;
        collectBelow(found, search);
        return found;
    }
    /// The same, appended to the caller's list.
    template<class T> void collectBelow(List<Ref<T>>& found, Search search = Search::activeOnly) {
        const auto collect = [&found](const SceneObject& object) {
            for (const Ref<Component>& component : object.componentList)
                if (T* each = dynamic_cast<T*>(component.get())) found.add(each);
        };
        visitTree(collect, search);
    }
    /// Calls the described operation of that name on every component that has one, in order, while the object is
    /// active. False when nobody had it.
    bool send(std::string_view operation, const ValueList& arguments = {});

    // The pose, relative to the parent

    Vec3 localPosition() const noexcept { return offset; }
    Quat localRotation() const noexcept { return turn; }
    Vec3 localEuler() const { return turn.euler(); }
    Vec3 localScale() const noexcept { return scale; }
    void setLocalPosition(Vec3 position) noexcept { setLocalPose(position, turn, scale); }
    void setLocalRotation(Quat rotation) noexcept { setLocalPose(offset, rotation.normalized(), scale); }
    void setLocalEuler(Vec3 degrees) noexcept { setLocalPose(offset, Quat::fromEuler(degrees), scale); }
    void setLocalScale(Vec3 newScale) noexcept { setLocalPose(offset, turn, newScale); }
    /// The rotation must be of unit length. Without arguments: back to the parent's origin.
    void setLocalPose(Vec3 position = {}, Quat rotation = {}, Vec3 newScale = Vec3::one) noexcept;

    // The pose in the world

    const Mat4& localToWorld() const noexcept;
    /// Changes whenever `localToWorld` does: what is derived from the pose can be kept until then.
    std::uint32_t poseVersion() const noexcept;
    Vec3 position() const noexcept { return localToWorld().translation(); }
    Quat rotation() const noexcept { return parentObject ? parentObject->rotation() * turn : turn; }
    Vec3 euler() const { return rotation().euler(); }
    /// Exact unless an ancestor is scaled unevenly and a child of it turned.
    Vec3 worldScale() const noexcept { return parentObject ? parentObject->worldScale() * scale : scale; }
    Vec3 forward() const noexcept { return rotation() * Vec3::forward; }
    Vec3 right() const noexcept { return rotation() * Vec3::right; }
    Vec3 up() const noexcept { return rotation() * Vec3::up; }
    Vec3 toWorld(Vec3 localPoint) const noexcept { return localToWorld().point(localPoint); }
    Vec3 toLocal(Vec3 worldPoint) const noexcept { return localToWorld().inverse().point(worldPoint); }
    void setPosition(Vec3 position) noexcept;
    void setRotation(Quat rotation) noexcept;
    void setEuler(Vec3 degrees) noexcept { setRotation(Quat::fromEuler(degrees)); }
    void lookAt(Vec3 point, Vec3 worldUp = Vec3::up) noexcept;

    // The end

    /// Lets the object outlive scene loads for as long as it has no parent.
    void keepAcrossScenes() noexcept { kept = true; }
    bool isKeptAcrossScenes() const noexcept { return kept; }
    /// Destroys the object and all below it at the end of the frame, or of the one in which that game time is over.
    void destroy(float delaySeconds = 0);
    void destroyNow();
    /// Takes all children out of the tree at once, so that a layout no longer counts them, and destroys them.
    void destroyChildren();

private:
    friend class Component;
    template<class T, class... A> friend Ref<T> make(A&&... arguments);
    static const Type description;

    explicit SceneObject(std::string name);

    List<Ref<SceneObject>>& siblings() const;
    void attach(const Ref<Component>& component);
    void tellOfNewPlace();
    void matchActivity();
    static void tellComponentsFrom(int first);
    void spreadActivity();
    void markMoved() noexcept;

    int id;
    int layerIndex = 0;
    bool switchedOn = true, active = false, dormant = false, kept = false, dying = false;
    mutable bool moved = true;
    mutable std::uint32_t version = 0;
    SceneObject* parentObject = nullptr; ///< owns this object through its `childList`
    List<Ref<SceneObject>> childList;
    List<Ref<Component>> componentList;
    Vec3 offset;
    Quat turn;
    Vec3 scale = Vec3::one;
    mutable Mat4 worldMatrix;
};

} // namespace engine
