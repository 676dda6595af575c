/*
 * Describes the two asset types and ties the extensions .txt, .json and .bytes to a reader that
 * copies a file's bytes unchanged into a TextAsset.
 */
#include "engine/assets/Asset.h"

#include "engine/assets/Resources.h"

namespace engine {

DESCRIBE(Asset, name, path)
DESCRIBE(TextAsset, text)

namespace {

Result<Ref<Object>> readTextAsset(const AssetFile& file) {
    const auto asset = make<TextAsset>();
    asset->text = file.bytes;
    return Ref<Object>(asset);
}

const AssetFormat textFormat(described<TextAsset>, {".txt", ".json", ".bytes"}, readTextAsset);

} // namespace

} // namespace engine
