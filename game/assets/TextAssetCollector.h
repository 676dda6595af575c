#pragma once
#include "engine/assets/Asset.h"
#include "game/foundation/Engine.h"

/// Carries a list of texts in a template, so that they travel as one asset.
class TextAssetCollector : public Component {
public:
    List<Ref<TextAsset>> textCollects;

private:
    static const Type description;
};
