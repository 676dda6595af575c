#pragma once
#include "game/foundation/Engine.h"

/// Where wings hang on a hero's model. The table of the wings' looks picks a placement by its id.
///
///     + WingParameter ids=1 datas=[{parentName=spine localPosition=0,0.3,-0.15}]
class WingParameter : public Component {
public:
    /// A bone, and a pose below it.
    class Data : public FieldGroup {
    public:
        Data() = default;
        /// Notes how an object hangs now.
        explicit Data(const Ref<SceneObject>& placed);

        std::string parentName; ///< in lower case
        Vec3 localPosition;
        Quat localRotation;
        Vec3 localScale = Vec3::one;

    private:
        static const Type description;
    };

    /// Of two with that id the later; -1 without one.
    int GetIndex(int id) const;
    /// For an unknown id: no bone, and all numbers 0.
    Data GetData(int id) const;

    /// Place by place.
    List<int> ids;
    List<Ref<Data>> datas;

private:
    static const Type description;
};
