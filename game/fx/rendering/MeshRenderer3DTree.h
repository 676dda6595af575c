#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class MeshRenderer;
}

/// A piece of scenery, and where it stood when it was noted.
struct MeshRendererNode {
    Vec3 position;
    Ref<MeshRenderer> mesh;
    int InstanceID = 0;
};

/// Finds the scenery near a point. Each node splits those below it by one axis: the root by x, its children by y,
/// theirs by z, and so on.
class MeshRenderer3DTree {
public:
    using Nodes = List<MeshRendererNode>;

    /// Nodes that lie `heightLimit` or more below a search's height are never found.
    explicit MeshRenderer3DTree(Nodes list = {}, float heightLimit = 3);

    /// Replaces all that it holds.
    void Insert(Nodes list);
    void Clear() { Insert({}); }
    int Count() const { return m_nodes.size(); }
    const Nodes& nodes() const { return m_nodes; }

    /// Valid until the next search.
    const Nodes& RangeSearch(Vec3 position, float radius, float height);
    /// Those that the last search looked at and turned down. The branches that it skipped are in neither list.
    const Nodes& GetExclude() const { return rangeSearchExclude; }

private:
    /// Places in `m_nodes`, or -1.
    struct Children {
        int less = -1, atLeast = -1;
    };
    struct Query {
        Vec3 position;
        float radius, lowestHeight;
    };

    void Visit(int place, int depth, const Query& query);

    Nodes m_nodes, rangeSearchOutput, rangeSearchExclude;
    List<Children> m_children;
    float heightDistance;
};
