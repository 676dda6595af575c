#include "game/data/bsc/BscTable.h"

#include "game/assets/TextAssetCollector.h"

bool BscTable::ParseObject(const Ref<Object>& obj) {
    const Ref<SceneObject> container = obj.as<SceneObject>();
    if (!container) return false;
    if (const Ref<TextAssetCollector> collector = container->get<TextAssetCollector>())
        for (const Ref<TextAsset>& text : collector->textCollects)
            if (text) BscData.ParseJson(text->text, text->name);
    return true;
}
