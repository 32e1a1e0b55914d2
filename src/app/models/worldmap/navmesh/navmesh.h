// Walks over a map that is cut into triangles. Its files are grid squares, loaded when they are needed;
// portals join them, so that a long way is found before its squares are there.
#pragma once
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "app/models/worldmap/navmesh/delaunay.h"
#include "script/value.h"

// Triangles as the map tools store them: {vertices, triangles, {a, b, side of a, side of b} for each pair of
// neighbours}.
script::Table NavMeshOf(const std::vector<shapes::Triangle>& triangles);

class NavMesh {
  public:
    using Point = shapes::Vector2f;
    struct Node {
        struct Link {
            Node* node;
            double cost;
        };
        int index = -1;  // of the triangle, unique over the map
        std::vector<Link> links;
        void AddLink(Node& node, double cost);  // a second call replaces the cost
        bool IsPortal() const { return !gridKey.empty(); }

        // A triangle's.
        shapes::Triangle triangle;
        Point inner;  // the middle of its inscribed circle
        std::string areaId;
        int64_t outpostId = 0;  // a building that must be open
        Node* portal = nullptr;

        // A portal's: the square that holds its triangle.
        std::string gridKey;
        Point center;

        // Of the last search.
        Node* parent = nullptr;
        double G = 0, F = 0;
        uint32_t search = 0;
    };
    struct Path {
        std::vector<Node*> nodes;
        Point end;
    };
    struct Leg {
        Point wayPoint;
        size_t node;  // of the path, where the next leg begins
    };

    explicit NavMesh(std::string mapId);

    std::optional<Path> FindPath(Point start, Point end, double lengthLimit = 0);
    // Portals ahead are replaced by the triangles behind them; where that fails, the way ends.
    Leg FindNextWayPoint(Point point, size_t node, Path& path);

    Node* GetNodeByPoint(Point point);
    void ClearGridMesh(Point point, double radius);  // forgets the squares beyond

  private:
    void LoadEdgeNodes();
    void CheckAndLoadGridMesh(const std::string& key);
    std::string KeyAt(Point point) const;
    Node* TriangleOf(const Node& portal);
    bool IsNodeOpen(const Node& node);
    std::vector<Node*> BuildNodePath(Node& start, Node& end, bool inSquare);
    bool Refine(Path& path, size_t node);
    std::optional<shapes::Line2D> Portal(const Path& path, size_t from) const;

    std::string mapId_;
    Point gridSize_;
    std::map<int, std::unique_ptr<Node>> triangles_, portals_;  // by the triangle's index
    std::map<std::string, std::vector<int>> squares_;           // loaded ones; one without a file is empty
    uint32_t search_ = 0;
};
