/*
 * Feeds extreme numbers to the numeric fields of the engine's components by way of templates. For
 * each field it builds an object, lets it live through two frames and the gathering of draws, and
 * destroys it before the next. Nothing is asserted: a failure is a hang, a crash or a sanitizer
 * report.
 */
#include "tests/support/WidgetTest.h"

namespace {

using OddSettingsTest = WidgetTest;

bool isEngineComponent(const Type& type) {
    // In the mangled names of GCC and Clang, N6engine opens a name nested in the namespace engine,
    // 6 being its length.
    return std::string_view(type.info.name()).starts_with("N6engine") && type.is(typeOf<Component>()) &&
           type.canCreate();
}

bool holdsNumbers(const Member& member) {
    using enum ValueType::Form;
    return !member.isOperation() && member.role != MemberRole::internal &&
           List{integer, number, floats, enumeration}.contains(member.type->form);
}

/// What makes a component do its work.
std::string_view usualSettingsOf(std::string_view type) {
    static const Dictionary<std::string, std::string_view> settings{
        {"Label", "text=\"Some words\" size=40,20 effect=outline"},
        {"Sprite", "sprite=ID_UI_p04 tiled"},
        {"Slider", "thumb=Part"},
        {"ScrollBar", "thumb=Part"},
        {"ParticleEmitter", "loops burst=5 perSecond=100"}};
    return settings.valueOr(type);
}

// A complaint in the log is fine. What counts is that the frames end, and that the sanitizers stay quiet.
TEST_F(OddSettingsTest, NoNumberInATemplateHangsOrCrashesAComponent) {
    Log::leastPrinted = LogKind::exception;
    spawn("Ball\n  + RigidBody usesGravity=false\n  + SphereCollider");
    for (const Type* type : Type::all())
        for (const Member& member : isEngineComponent(*type) ? type->members() : List<Member>())
            for (const char* odd : {"0", "-7", "2000000000", "inf", "nan"}) {
                if (!holdsNumbers(member)) break;
                // A field of several floats needs as many values: three floats give "nan,nan,nan".
                const int count = member.type->form == ValueType::Form::floats ? member.type->size / sizeof(float) : 1;
                const Ref<SceneObject> object =
                    spawn(concat("Odd\n  + ", type->name, " ", usualSettingsOf(type->name), " ", member.name, "=",
                                 join(List<std::string>(count, odd), ","),
                                 "\n  Part\n    + Widget size=9,9\n    + BoxCollider"),
                          camera);
                frames(2);
                gatherDraws();
                object->destroyNow();
            }
    takeErrors();
}

} // namespace
