// Pathfinding on a world map: open cells, the shortest path over them, and its straight legs.
#pragma once
#include <optional>
#include <vector>

#include "app/models/worldmap/navmesh/shapes.h"
#include "rules/world/mapconfig.h"

class PathFinder {
  public:
    using Point = shapes::Vector2f;
    enum Direction { RIGHT, DOWN, LEFT, UP };
    struct PathNode {
        int column = 0, row = 0;  // counted from the lower left corner
        Point center;
        int64_t id = 0;  // 0: open ground, -1: blocked, otherwise the building that covers it
        PathNode* parent = nullptr;  // the next cell on the path of the last search
        double G = 0;
        uint32_t search = 0;  // the last search that has visited it
        bool isKnown = false;
    };
    struct Path {
        std::vector<const PathNode*> nodes;
        Point end;  // a path to a building ends at its edge
    };

    explicit PathFinder(std::shared_ptr<const WorldMapConfig> config);

    // A building that the player hasn't opened blocks the way, unless it is the target.
    bool IsPosOpen(Point point, int64_t targetBuilding = 0);
    // The point itself, or the middle of the nearest open cell, since no path can begin in a closed one.
    Point NearestOpenPoint(Point point);
    std::optional<Path> FindPath(Point start, Point end, int64_t targetBuilding = 0, double lengthLimit = 0);
    struct Leg {
        Point wayPoint;
        size_t cell;  // index in the path where the next leg begins
    };
    Leg FindNextWayPoint(Point point, size_t cell, const Path& path) const;

    PathNode* GetPathNode(int number);  // column + row * columns; null outside of the map
    shapes::Line2D GetGridSide(const PathNode& node, Direction side) const;

  private:
    PathNode* NodeAt(int column, int row);
    PathNode* FindStartNode(Point start);
    bool IsNodeOpen(const PathNode* node) const;
    int64_t CellValue(int column, int row) const;
    bool Search(PathNode& start, PathNode& end);
    std::vector<PathNode*> CellsOnLine(PathNode* from, Point start, const PathNode* to, Point end);
    std::vector<const PathNode*> Straighten(const std::vector<PathNode*>& nodes, Point start, Point end);
    void EndAtBuildingEdge(Path& path) const;

    std::shared_ptr<const WorldMapConfig> config_;
    int columns_, rows_;
    double width_, height_;  // size of a cell
    std::vector<PathNode> nodes_;
    int64_t target_ = 0;
    uint32_t search_ = 0;
};
