#include "game/battle/characters/animation/attachments/WingParameter.h"

DESCRIBE(WingParameter::Data, parentName, localPosition, localRotation, localScale)
DESCRIBE(WingParameter, ids, datas)

WingParameter::Data::Data(const Ref<SceneObject>& placed) {
    if (!placed) return;
    if (placed->parent()) parentName = toLower(placed->parent()->name);
    localPosition = placed->localPosition();
    localRotation = placed->localRotation();
    localScale = placed->localScale();
}

int WingParameter::GetIndex(int id) const {
    int index = ids.size() - 1;
    while (index >= 0 && ids[index] != id) --index;
    return index;
}

WingParameter::Data WingParameter::GetData(int id) const {
    if (const int index = GetIndex(id); datas.hasIndex(index)) return *datas[index];
    Data none;
    none.localRotation.w = 0;
    none.localScale = {};
    return none;
}
