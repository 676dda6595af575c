#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"

namespace {

class BenchSpinner : public Component {
    static const Type description;
    Ref<SceneObject> Partner;
    float degrees = 0;

    void update() override { object().setLocalEuler({0, degrees += Clocks::scaled.delta(), 0}); }
};
DESCRIBE(BenchSpinner, Partner, degrees)

class SceneBench : public EngineTest {};

TEST_F(SceneBench, CopyAndRun) {
    addFile("Crowd.tree", "Crowd\n  Member{} repeat=250\n    + BenchSpinner\n    Partner");
    const Ref<SceneObject> crowd = instantiate("Crowd");
    frames(2);
    reportBudget("A frame of 250 updating components", millisecondsOf([&] { frame(); }), 0.1);
    reportBudget("Allocations in that frame", allocationsDuring([&] { frame(); }), 0, "");
    reportBudget("Copying and destroying a template of 500 objects",
                 millisecondsOf([] { instantiate("Crowd")->destroyNow(); }), 2);
}

} // namespace
