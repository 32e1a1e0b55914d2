// The search over triangles and portals, and the straight legs of the path that it finds.
#include <queue>

#include "app/models/worldmap/navmesh/navmesh.h"
#include "base/log.h"

using namespace shapes;

namespace {

double NearestVertexDistance(Vector2f point, const Triangle& triangle) {
    return std::min({vec_distance(point, triangle.vertexs[0]), vec_distance(point, triangle.vertexs[1]),
                     vec_distance(point, triangle.vertexs[2])});
}

}  // namespace

// Searches from the end to the start, so that each node knows the next one on the path. A triangle with a
// portal is entered together with the portal, which leads to portals of squares that might not be loaded.
std::vector<NavMesh::Node*> NavMesh::BuildNodePath(Node& start, Node& end, bool inSquare) {
    struct Open {
        double F;
        uint32_t order;
        Node* node;
        bool operator<(const Open& other) const { return F != other.F ? F > other.F : order > other.order; }
    };
    std::priority_queue<Open> open;
    uint32_t order = 0;
    ++search_;
    auto left = [&](const Node& node) {
        if (node.IsPortal()) return NearestVertexDistance(node.center, start.triangle);
        double least = NearestVertexDistance(node.triangle.vertexs[0], start.triangle);
        for (int i = 1; i < 3; ++i)
            least = std::min(least, NearestVertexDistance(node.triangle.vertexs[i], start.triangle));
        return least;
    };
    auto enter = [&](Node& node, double cost, Node* parent) {
        if (node.search == search_ && cost >= node.G) return;
        node.search = search_;
        node.G = cost;
        node.parent = parent;
        open.push({node.F = cost + left(node), ++order, &node});
    };
    auto expand = [&](const Node& links, Node& from) {
        for (const Node::Link& link : links.links) {
            if (!IsNodeOpen(*link.node)) continue;
            enter(*link.node, from.G + link.cost, &from);
            if (link.node->portal && !inSquare) enter(*link.node->portal, from.G + link.cost, &from);
        }
    };
    enter(end, 0, nullptr);
    if (end.portal && !inSquare) enter(*end.portal, 0, nullptr);
    bool isFound = false;
    while (!open.empty() && !isFound) {
        Node& node = *open.top().node;
        open.pop();
        if (&node == &start) {
            isFound = true;
        } else if (!node.IsPortal()) {
            expand(node, node);
        } else if (node.index == start.index) {
            start.parent = node.parent;
            isFound = true;
        } else {
            const Node* triangle = TriangleOf(node);
            if (triangle && triangle->areaId == start.areaId) expand(*triangle, node);
            expand(node, node);
        }
    }
    if (!isFound) {
        printInfo("path not find!");
        return {};
    }
    std::vector<Node*> path{&start};
    while (path.back() != &end && path.back()->parent) path.push_back(path.back()->parent);
    if (path.back()->IsPortal()) path.back() = &end;  // the search has left the end through its portal
    return path;
}

// Replaces portals until the node after this one is a triangle.
bool NavMesh::ReplacePortals(Path& path, size_t at) {
    while (at + 1 < path.nodes.size() && path.nodes[at + 1]->IsPortal()) {
        const Node& portal = *path.nodes[at + 1];
        CheckAndLoadGridMesh(portal.gridKey);
        Node* triangle = TriangleOf(portal);
        std::vector<Node*> between;
        if (triangle && IsNodeOpen(*triangle)) between = BuildNodePath(*path.nodes[at], *triangle, true);
        if (between.empty()) return false;
        const auto place = path.nodes.begin() + static_cast<std::ptrdiff_t>(at);
        path.nodes.insert(path.nodes.erase(place, place + 2), between.begin(), between.end());
    }
    return true;
}

// The side that this node and the next one share, in the direction that it has in the next one.
std::optional<Line2D> NavMesh::SharedSide(const Path& path, size_t from) const {
    const auto shared = triangle_is_adjacent(path.nodes[from]->triangle, path.nodes[from + 1]->triangle);
    if (!shared) return {};
    return triangle_side(path.nodes[from + 1]->triangle, shared->second);
}

NavMesh::Leg NavMesh::FindNextWayPoint(Point point, size_t node, Path& path) {
    auto endAt = [&](size_t last) {
        path.nodes.resize(last + 1);
        path.end = path.nodes[last]->inner;
        return Leg{path.end, last};
    };
    if (!ReplacePortals(path, node)) return endAt(node);
    if (node + 1 >= path.nodes.size()) return {path.end, path.nodes.size() - 1};
    const auto first = SharedSide(path, node);
    if (!first) return endAt(node);
    Line2D left{point, first->b}, right{point, first->a};
    size_t leftNode = node, rightNode = node;
    for (size_t at = node + 1; at < path.nodes.size(); ++at) {
        if (!ReplacePortals(path, at)) return endAt(at);
        const bool isLast = at + 1 == path.nodes.size();
        const auto next = isLast ? Line2D{path.end, path.end} : SharedSide(path, at);
        if (!next) return endAt(at);
        if (!vec_equal(next->b, left.b)) {
            if (line_classify_point(right, next->b).pos == RIGHT) return {right.b, rightNode};
            if (line_classify_point(left, next->b).pos != LEFT) {
                left.b = next->b;
                leftNode = at;
            }
        }
        if (!vec_equal(next->a, right.b)) {
            if (line_classify_point(left, next->a).pos == LEFT) return {left.b, leftNode};
            if (line_classify_point(right, next->a).pos != RIGHT) {
                right.b = next->a;
                rightNode = at;
            }
        }
    }
    return {path.end, path.nodes.size() - 1};
}
