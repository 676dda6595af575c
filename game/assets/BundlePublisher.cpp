/*
 * Turns a content folder into the files an asset server hands out. GatherBundles reads the plan
 * and sorts the files into bundles; PublishBundles packs them, builds the three text maps and
 * writes it all. Names are checked and bundles packed in memory before the first write, so a name
 * clash leaves the target folder untouched, while a failed write can leave some files behind.
 */
#include "game/assets/BundlePublisher.h"

#include <fnmatch.h>

Result<> PublishBundles(const Dictionary<std::string, BundleContent>& bundles, const std::string& folder) {
    Dictionary<std::string, std::string> bundleOfAsset, files;
    std::string versions, sizes, assets;
    for (const auto& [name, content] : bundles) {
        // The key is the bare file name: "Model/tree.fbx" and "Icon/tree.png" both become "tree",
        // and the second ends the publishing.
        for (const auto& file : content.files)
            if (!bundleOfAsset.tryAdd(fileNameOf(withoutExtension(file.key)), name))
                return Failure{concat(file.key, ": another bundled asset has the same file name")};
        // The download screen asks for bundles as if they were assets.
        bundleOfAsset.tryAdd(name, name);
        // The tryAdd keeps an earlier entry, so a bundle may hold an asset of its own name but
        // can't share a name with an asset of an earlier bundle.
        if (bundleOfAsset.at(name) != name)
            return Failure{concat("The bundle ", name, " is named like another's asset.")};

        const std::string& bytes = files[name + ".vantor3d"] = content.pack();
        // Each bundle takes two lines here: its name and version, then its file count, such as "3
        // files".
        versions += concat(name, "\t", checksumOf(bytes) >> 1, "\n", content.files.size(), " files\n");
        sizes += concat(name, "\t", bytes.size(), "\n");
    }
    for (const auto& [asset, bundle] : bundleOfAsset) assets += concat(asset, "\t", bundle, "\n");
    files["assetMap.txt"] = assets;
    files["bundleSize.txt"] = sizes;
    files["bundleTable.txt"] = versions;

    for (const auto& [name, bytes] : files)
        if (Result<> written = writeFile(concat(folder, "/", name), bytes); !written) return written;
    return {};
}

Result<Dictionary<std::string, BundleContent>> GatherBundles(const std::string& contentFolder) {
    const Result<std::string> plan = readFile(contentFolder + "/Bundles.txt");
    if (!plan) return Failure{plan.error()};
    List<std::string> unpacked = listFiles(contentFolder);
    Dictionary<std::string, BundleContent> bundles;
    for (const std::string& line : split(*plan, "\n", EmptyPieces::drop)) {
        if (line.starts_with('#')) continue;
        const List<std::string> words = split(line, " ", EmptyPieces::drop);
        if (words.size() != 2) return Failure{concat("Bundles.txt: \"", line, "\" is not a name and a pattern")};
        for (const std::string& file : List(unpacked)) {
            if (fnmatch(words[1].c_str(), file.c_str(), 0) != 0) continue;
            const Result<std::string> bytes = readFile(concat(contentFolder, "/", file));
            if (!bytes) return Failure{bytes.error()};
            bundles[words[0]].files[file] = *bytes;
            // For a bundle "tree", the file "Model/tree.fbx" makes "Model/tree" the main asset.
            if (fileNameOf(withoutExtension(file)) == words[0]) bundles[words[0]].mainAsset = withoutExtension(file);
            unpacked.remove(file);
        }
    }
    return bundles;
}
