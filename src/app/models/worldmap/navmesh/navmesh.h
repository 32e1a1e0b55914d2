// Pathfinding on a map that is divided into triangles. Its files are grid squares, which are loaded when they
// are needed. Portals connect them, so that a long path can be found before its squares are loaded.
#pragma once
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "app/models/worldmap/navmesh/delaunay.h"
#include "script/value.h"

// Converts triangles to the format of the map tools: {vertices, triangles, {a, b, side of a, side of b} for
// each pair of neighbours}.
script::Table NavMeshTable(const std::vector<shapes::Triangle>& triangles);

class NavMesh {
  public:
    using Point = shapes::Vector2f;
    struct Node {
        struct Link {
            Node* node;
            double cost;
        };
        int index = -1;  // the triangle's index, unique in the map
        std::vector<Link> links;
        void AddLink(Node& node, double cost);  // a second call replaces the cost
        bool IsPortal() const { return !gridKey.empty(); }

        // For a triangle:
        shapes::Triangle triangle;
        Point inner;  // the middle of its inscribed circle
        std::string areaId;
        int64_t outpostId = 0;  // the triangle is closed until this building is open; 0: always open
        Node* portal = nullptr;

        // For a portal: the square that contains its triangle.
        std::string gridKey;
        Point center;

        // Data of the last search:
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
        size_t node;  // index in the path where the next leg begins
    };

    explicit NavMesh(std::string mapId);

    std::optional<Path> FindPath(Point start, Point end, double lengthLimit = 0);
    // Returns the next straight leg of the path. Replaces the portals on it by the triangles behind them. If
    // that fails, the path ends there.
    Leg FindNextWayPoint(Point point, size_t node, Path& path);

    Node* GetNodeByPoint(Point point);
    void ClearGridMesh(Point point, double radius);  // unloads the squares farther away

  private:
    void LoadEdgeNodes();
    void CheckAndLoadGridMesh(const std::string& key);
    std::string GridKeyAt(Point point) const;
    Node* TriangleOf(const Node& portal);
    bool IsNodeOpen(const Node& node);
    std::vector<Node*> BuildNodePath(Node& start, Node& end, bool inSquare);
    bool ReplacePortals(Path& path, size_t node);
    std::optional<shapes::Line2D> SharedSide(const Path& path, size_t from) const;

    std::string mapId_;
    Point gridSize_;
    std::map<int, std::unique_ptr<Node>> triangles_, portals_;  // by the triangle's index
    std::map<std::string, std::vector<int>> squares_;  // loaded squares; a square without a file is empty
    uint32_t search_ = 0;
};
