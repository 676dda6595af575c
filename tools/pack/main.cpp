// Makes the downloadable bundles and their maps from the content; the build runs it.
#include "game/assets/BundlePublisher.h"

int main(int argumentCount, char** arguments) {
    if (argumentCount != 3) {
        logError("Usage: dawnbrand-pack CONTENT_FOLDER TARGET_FOLDER");
        return 2;
    }
    const auto bundles = GatherBundles(arguments[1]);
    const Result<> published = bundles ? PublishBundles(*bundles, arguments[2]) : Failure{bundles.error()};
    if (!published) logError(published.error());
    return published ? 0 : 1;
}
