/*
 * Builds an unbalanced k-d tree in two parallel lists, and searches it for nodes within a sphere
 * and above a height. The first node is the root, and the order of the list alone shapes the rest:
 * nodes at one and the same spot form a chain, along which `Visit` recurses. `RangeSearch` empties
 * both result lists before `Visit` fills them.
 */
#include "game/fx/rendering/MeshRenderer3DTree.h"

namespace {

/// The coordinate by which the nodes of that depth split.
float SplitCoordinate(Vec3 point, int depth) { return depth % 3 == 0 ? point.x : depth % 3 == 1 ? point.y : point.z; }

} // namespace

MeshRenderer3DTree::MeshRenderer3DTree(Nodes list, float heightLimit) : heightDistance(heightLimit) {
    Insert(std::move(list));
}

void MeshRenderer3DTree::Insert(Nodes list) {
    m_nodes = std::move(list);
    m_children = List<Children>(m_nodes.size());
    for (int added = 1; added < m_nodes.size(); ++added) {
        // Goes down from the root until a free link takes the new node; then `place` equals
        // `added` and the walk ends.
        for (int place = 0, depth = 0; place != added; ++depth) {
            const bool isLess =
                SplitCoordinate(m_nodes[added].position, depth) < SplitCoordinate(m_nodes[place].position, depth);
            int& link = isLess ? m_children[place].less : m_children[place].atLeast;
            if (link < 0) link = added;
            place = link;
        }
    }
}

const MeshRenderer3DTree::Nodes& MeshRenderer3DTree::RangeSearch(Vec3 position, float radius, float height) {
    rangeSearchOutput.clear();
    rangeSearchExclude.clear();
    Visit(0, 0, {position, radius, height - heightDistance});
    return rangeSearchOutput;
}

void MeshRenderer3DTree::Visit(int place, int depth, const Query& query) {
    if (!m_nodes.hasIndex(place)) return;
    const MeshRendererNode& node = m_nodes[place];
    const bool found = distance(node.position, query.position) < query.radius && node.position.y > query.lowestHeight;
    (found ? rangeSearchOutput : rangeSearchExclude).add(node);

    Visit(m_children[place].atLeast, depth + 1, query);
    // The lesser side lies below this node's coordinate. With the query at x = 10, radius 3 and a
    // node at x = 6, that whole side is more than 3 away and is skipped.
    if (SplitCoordinate(node.position, depth) >= SplitCoordinate(query.position, depth) - query.radius)
        Visit(m_children[place].less, depth + 1, query);
}
