#pragma once
#include "engine/assets/Bundle.h"
#include "game/foundation/Engine.h"

/// Writes what an asset server offers: a file for each bundle, and the three maps. A bundle's version is a checksum of
/// its content, so only a changed bundle is fetched again.
Result<> PublishBundles(const Dictionary<std::string, BundleContent>& bundles, const std::string& folder);

/// Gathers the files of a content folder into the bundles that its "Bundles.txt" plans.
Result<Dictionary<std::string, BundleContent>> GatherBundles(const std::string& contentFolder);
