#include "app/models/worldmap/navmesh/navmesh.h"

#include <cmath>
#include <set>

#include "base/log.h"
#include "rules/tables/jsonfile.h"
#include "rules/world/buildingmanager.h"

using namespace shapes;

namespace {

script::Table ReadPart(const std::string& map, const std::string& part) {
    return ReadJsonFile("worldmap/navmesh/" + map + "/" + part + ".json");
}

Vector2f PointOf(const script::Table& pair) { return {pair.Number(1), pair.Number(2)}; }

Vector2f InscribedCenter(const Triangle& triangle) {
    Vector2f sum;
    double around = 0;
    for (int i = 0; i < 3; ++i) {
        const double side = line_length(triangle_side(triangle, i));
        sum = vec_add(sum, vec_mul(triangle.vertexs[i], side));
        around += side;
    }
    return around > 0 ? vec_mul(sum, 1 / around) : triangle.vertexs[0];
}

}  // namespace

void NavMesh::Node::AddLink(Node& node, double cost) {
    for (Link& link : links)
        if (link.node == &node) {
            link.cost = cost;
            return;
        }
    links.push_back({&node, cost});
}

NavMesh::NavMesh(std::string mapId) : mapId_(std::move(mapId)) { LoadEdgeNodes(); }

// ---- files

void NavMesh::LoadEdgeNodes() {
    const script::Table file = ReadPart(mapId_, "edges");
    if (!file) return printMismatch("no edge data for map %s", mapId_);
    std::vector<Node*> order;
    for (const script::Entry& entry : file.Sub(1).Entries()) {
        const script::Table row = entry.value.AsTable();
        auto portal = std::make_unique<Node>();
        portal->index = static_cast<int>(row.Int(1));
        portal->gridKey = row.Text(2);
        portal->center = PointOf(row.Sub(3));
        order.push_back(portal.get());
        portals_[portal->index] = std::move(portal);
    }
    for (const script::Entry& entry : file.Sub(2).Entries()) {
        const script::Table row = entry.value.AsTable();
        Node &a = *order.at(static_cast<size_t>(row.Int(1) - 1)),
             &b = *order.at(static_cast<size_t>(row.Int(2) - 1));
        a.AddLink(b, row.Number(3));
        b.AddLink(a, row.Number(3));
    }
    gridSize_ = PointOf(file.Sub(3));
}

void NavMesh::CheckAndLoadGridMesh(const std::string& key) {
    if (squares_.contains(key)) return;
    std::vector<int>& square = squares_[key];
    const script::Table file = ReadPart(mapId_, key);
    if (!file) return printMismatch("no navmesh for map %s grid %s", mapId_, key);
    const script::Table points = file.Sub(1);
    const std::vector<script::Entry> areas = file.Sub(2).Entries();
    for (const script::Entry& area : areas)
        for (const script::Entry& entry : area.value.AsTable().Sub(1).Entries()) {
            const script::Table row = entry.value.AsTable();
            auto node = std::make_unique<Node>();
            for (int i = 0; i < 3; ++i) node->triangle.vertexs[i] = PointOf(points.Sub(row.Int(i + 1)));
            node->index = static_cast<int>(row.Int(4));
            node->outpostId = row.Int(5);
            node->areaId = area.key.Text();
            node->inner = InscribedCenter(node->triangle);
            square.push_back(node->index);
            triangles_[node->index] = std::move(node);
        }
    for (const script::Entry& area : areas) {
        for (const script::Entry& entry : area.value.AsTable().Sub(2).Entries()) {
            const script::Table row = entry.value.AsTable();
            const auto a = triangles_.find(static_cast<int>(row.Int(1))),
                       b = triangles_.find(static_cast<int>(row.Int(2)));
            if (a == triangles_.end() || b == triangles_.end())
                continue;  // the other square's file has the link, too
            a->second->AddLink(*b->second, row.Number(3));
            b->second->AddLink(*a->second, row.Number(3));
        }
        for (double index : area.value.AsTable().Sub(3).Numbers()) {
            const auto triangle = triangles_.find(static_cast<int>(index));
            const auto portal = portals_.find(static_cast<int>(index));
            if (portal == portals_.end())
                printMismatch("can't find edge node!!! navmesh data error!!!! triIdx:%d",
                              static_cast<int>(index));
            else if (triangle != triangles_.end())
                triangle->second->portal = portal->second.get();
        }
    }
}

std::string NavMesh::GridKeyAt(Point point) const {
    if (gridSize_.x <= 0 || gridSize_.y <= 0) return {};
    return std::to_string(static_cast<int>(std::floor(point.x / gridSize_.x))) + "_" +
           std::to_string(static_cast<int>(std::floor(point.y / gridSize_.y)));
}

void NavMesh::ClearGridMesh(Point point, double radius) {
    std::set<std::string> kept;
    for (double x = std::floor((point.x - radius) / gridSize_.x);
         x <= std::floor((point.x + radius) / gridSize_.x); ++x)
        for (double y = std::floor((point.y - radius) / gridSize_.y);
             y <= std::floor((point.y + radius) / gridSize_.y); ++y)
            kept.insert(GridKeyAt({(x + 0.5) * gridSize_.x, (y + 0.5) * gridSize_.y}));
    std::set<Node*> gone;
    std::erase_if(squares_, [&](const auto& square) {
        if (kept.contains(square.first)) return false;
        for (int index : square.second) gone.insert(triangles_[index].get());
        return true;
    });
    for (const auto& [index, node] : triangles_)
        std::erase_if(node->links, [&](const Node::Link& link) { return gone.contains(link.node); });
    std::erase_if(triangles_, [&](const auto& entry) { return gone.contains(entry.second.get()); });
}

// ---- queries

NavMesh::Node* NavMesh::TriangleOf(const Node& portal) {
    const auto found = triangles_.find(portal.index);
    return found == triangles_.end() ? nullptr : found->second.get();
}

bool NavMesh::IsNodeOpen(const Node& node) {
    const Node* triangle = node.IsPortal() ? TriangleOf(node) : &node;
    return !triangle || triangle->outpostId == 0 || Buildings().IsBuildingOpened(triangle->outpostId);
}

NavMesh::Node* NavMesh::GetNodeByPoint(Point point) {
    for (const auto& [index, node] : triangles_)
        if (triangle_ispointin(node->triangle, point) && IsNodeOpen(*node)) return node.get();
    printInfo("can't find node for pt(%.1f, %.1f)", point.x, point.y);
    return nullptr;
}

std::optional<NavMesh::Path> NavMesh::FindPath(Point start, Point end, double lengthLimit) {
    if (lengthLimit > 0 && vec_distance(start, end) > lengthLimit) {
        printInfo("reach max length");
        return {};
    }
    if (GridKeyAt(start).empty()) return {};
    CheckAndLoadGridMesh(GridKeyAt(start));
    CheckAndLoadGridMesh(GridKeyAt(end));
    Node *from = GetNodeByPoint(start), *to = GetNodeByPoint(end);
    if (!from || !to) return {};
    Path path{BuildNodePath(*from, *to, false), end};
    if (path.nodes.empty()) return {};
    return path;
}

script::Table NavMeshTable(const std::vector<Triangle>& triangles) {
    script::Table points = script::Table::New(), corners = script::Table::New(),
                  neighbours = script::Table::New();
    std::map<std::pair<double, double>, int> numbers;
    for (const Triangle& triangle : triangles) {
        script::Table row = script::Table::New();
        for (Vector2f point : triangle.vertexs) {
            const auto [known, isNew] =
                numbers.try_emplace({point.x, point.y}, static_cast<int>(numbers.size()) + 1);
            if (isNew) points.Append(script::Table::New({{"x", point.x}, {"y", point.y}}));
            row.Append(known->second);
        }
        corners.Append(row);
    }
    for (size_t a = 0; a < triangles.size(); ++a)
        for (size_t b = a + 1; b < triangles.size(); ++b)
            if (const auto sides = triangle_is_adjacent(triangles[a], triangles[b]))
                neighbours.Append(script::Table::List(
                    {static_cast<int>(a + 1), static_cast<int>(b + 1), sides->first, sides->second}));
    return script::Table::List({points, corners, neighbours});
}
