/*
 * Covers the life of scene objects: activity, order among siblings, poses, delayed destruction,
 * and the release of memory in a scene full of references in circles. A Ref reads as null once its
 * object is destroyed, though the memory may live on while something holds it. Tracer shows what
 * components are told, and Tangle counts what is really freed.
 */
#include "tests/engine/scene/Tracer.h"

namespace {

class SceneObjectTest : public EngineTest {};

TEST_F(SceneObjectTest, OwnAndInheritedActivity) {
    const Ref<SceneObject> top = spawn("Top off\n  Middle\n    + Tracer\n    Leaf off\n      + Tracer");
    const Ref<SceneObject> middle = top->find("Middle");
    EXPECT_TRUE(middle->isSwitchedOn() && !middle->isActive());
    EXPECT_FALSE(World::find("Middle"));
    EXPECT_EQ(World::find("Top/Middle/Leaf", Search::includeInactive), top->findDescendant("Leaf"));
    // Middle's Tracer is found although Top is off, but Leaf's isn't.
    EXPECT_EQ(top->allBelow<Tracer>().size(), 1);
    EXPECT_EQ(World::all<Tracer>(Search::includeInactive).size(), 2);
    EXPECT_EQ(Tracer::takeTrace(), "");

    top->setActive(true);
    // The second call changes nothing. Middle is disabled again before the frame comes, so it
    // isn't started until later.
    top->setActive(true);
    middle->get<Tracer>()->setEnabled(false);
    frame();
    EXPECT_EQ(Tracer::takeTrace(), "Middle.created Middle.enabled Middle.disabled");

    middle->get<Tracer>()->setEnabled(true);
    frame();
    middle->setParent(nullptr);
    // Middle has left Top, so this doesn't reach it. Moving it back under the inactive Top
    // disables it, and no second "reparented" is noted.
    top->setActive(false);
    middle->setParent(top);
    top->destroyNow();
    EXPECT_EQ(Tracer::takeTrace(), "Middle.enabled Middle.started Middle.reparented Middle.disabled Middle.destroyed");
}

TEST_F(SceneObjectTest, ChildrenKeepTheirOrder) {
    const Ref<SceneObject> top = spawn("Top\n  A\n  B\n  C");
    const auto order = [&] {
        std::string names;
        for (const Ref<SceneObject>& child : top->children()) names += child->name;
        return names;
    };
    top->find("C")->setSiblingIndex(0);
    // An index past the end means the last place: C, A, B becomes C, B, A.
    top->find("A")->setSiblingIndex(99);
    EXPECT_EQ(order(), "CBA");
    top->setParent(top->find("B"));
    EXPECT_THAT(takeErrors(), ElementsAre("Top can't become a child of Top/B."));

    const Ref<SceneObject> b = top->find("B");
    EXPECT_NE(b->instanceId(), top->instanceId());
    top->destroyChildren();
    EXPECT_EQ(order(), "");
    frame();
    EXPECT_EQ(b, nullptr);
}

TEST_F(SceneObjectTest, PosesFollowTheParents) {
    const Ref<SceneObject> arm = spawn("Arm at=10,0,0 turn=0,90,0 scale=2\n  Hand at=0,0,1");
    const Ref<SceneObject> hand = arm->find("Hand");
    // The turn takes the hand's (0, 0, 1) to (1, 0, 0), the scale doubles it, and the arm adds 10.
    EXPECT_THAT(hand->position(), IsNear(Vec3{12, 0, 0}));
    const std::uint32_t version = hand->poseVersion();
    arm->setLocalPosition({10, 0, 0});
    // Setting the same position again leaves the version alone, while a real move of the parent
    // changes the child's.
    EXPECT_EQ(hand->poseVersion(), version);
    arm->setLocalPosition({10, 5, 0});
    EXPECT_NE(hand->poseVersion(), version);

    hand->setParent(nullptr, Keep::worldPose);
    EXPECT_THAT(hand->localPosition(), IsNear(Vec3{12, 5, 0}));
    EXPECT_THAT(hand->localScale(), IsNear(Vec3{2, 2, 2}));
    EXPECT_THAT(hand->forward(), IsNear(Vec3::right));
    hand->setParent(arm, Keep::localPose);
    // The local (12, 5, 0) turns to (0, 5, -12), doubles to (0, 10, -24) and is added to the arm's
    // (10, 5, 0).
    EXPECT_THAT(hand->position(), IsNear(Vec3{10, 15, -24}));
    hand->lookAt({10, 15, 0});
    // Two scales of 2 multiply, so one unit forward is 4 in the world: -24 + 4 = -20.
    EXPECT_THAT(hand->toWorld({0, 0, 1}), IsNear(Vec3{10, 15, -20}));
}

TEST_F(SceneObjectTest, DestructionWaitsForItsDelayAndTheEndOfTheFrame) {
    const Ref<SceneObject> object = spawn("Spark\n  + Tracer");
    const Action late{object->get<Tracer>(), &Tracer::ring};
    object->destroy(0.5f);
    frames(29);
    EXPECT_TRUE(object);
    frame();
    EXPECT_TRUE(object == nullptr && !object.get() && late.isOrphaned());
    Tracer::takeTrace();
    // The action still holds its Tracer, so the call gets through although every Ref to the object
    // reads null.
    late();
    EXPECT_EQ(Tracer::takeTrace(), "Spark.ring");
}

/// Holds on to others in every way there is, and does mischief in its handlers.
class Tangle : public Component {
public:
    static inline List<Tangle*> alive;
    // Constructor and destructor keep the list, so it shows freed memory and not merely destroyed
    // components.
    Tangle() { alive.add(this); }
    ~Tangle() override { alive.remove(this); }

    Ref<Tangle> rival;
    List<Ref<Tangle>> allies;
    Dictionary<int, Ref<SceneObject>> places;
    Event<void(int)> onHit;
    static const Type description;

    void hit(int) {}
    Routine brood(Ref<Tangle> other) {
        // The first hit comes before the first wait, while run() is still starting the routine.
        for (;; co_await nextFrame()) other->onHit(1);
    }

private:
    void update() override { meddle(20); }
    void whenDisabled() override { meddle(4); }
    void whenDestroyed() override { meddle(4); }
    void whenReparented() override { meddle(4); }

    void meddle(int oneIn) {
        if (!rival || Random::shared().range(0, oneIn) > 0) return;
        SceneObject& other = rival->object();
        switch (Random::shared().range(0, 6)) {
        case 0: return other.destroy();
        case 1: return other.destroyNow();
        case 2: return rival->destroyNow();
        case 3: return other.setActive(!other.isSwitchedOn());
        case 4: return other.setSiblingIndex(0);
        default:
            // The check avoids a circle of parents.
            if (!object().isWithin(other)) other.setParent(&object());
        }
    }
};
DESCRIBE(Tangle, ("private"), rival, allies, places, onHit)

TEST_F(SceneObjectTest, ATangledSceneLeavesNothingBehind) {
    {
        List<Ref<Tangle>> all;
        for (int i = 0; i < 400; ++i)
            all.add(SceneObject::create("Knot", i % 3 ? &all[i / 2]->object() : nullptr)->add<Tangle>());
        for (int i = 0; i < all.size(); ++i) {
            // As 7 and 400 share no factor, each Tangle is the rival of exactly one other, and
            // none is its own: for i = 0 it is number 3.
            const Ref<Tangle> self = all[i], other = all[(i * 7 + 3) % all.size()];
            self->rival = other;
            self->allies = {self, other};
            self->places[1] = &other->object();
            self->onHit += {other, &Tangle::hit};
            self->onHit += {self, [other](int) {}};
            self->run(self->brood(other));
        }
    }
    frames(10);
    // Some must be gone and some left, or the shutdown below would prove little. The list of Refs
    // is out of scope by now, so it keeps nothing alive.
    EXPECT_THAT(World::all<Tangle>(Search::includeInactive).size(), testing::AllOf(testing::Gt(20), testing::Lt(380)));
    FrameLoop::shutDown();
    EXPECT_THAT(Tangle::alive, IsEmpty());
}

} // namespace
