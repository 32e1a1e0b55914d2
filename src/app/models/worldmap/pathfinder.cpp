#include "app/models/worldmap/pathfinder.h"

#include <cmath>
#include <queue>

#include "base/log.h"
#include "rules/world/buildingmanager.h"

using namespace shapes;

namespace {

struct Step {
    int column, row;
};
constexpr Step steps[] = {{1, 0}, {0, -1}, {-1, 0}, {0, 1}};

// The direction from the next cell back to this one.
PathFinder::Direction DirectionBack(const PathFinder::PathNode& node, const PathFinder::PathNode& next) {
    if (node.column != next.column) return node.column > next.column ? PathFinder::RIGHT : PathFinder::LEFT;
    return node.row > next.row ? PathFinder::UP : PathFinder::DOWN;
}

}  // namespace

PathFinder::PathFinder(std::shared_ptr<const WorldMapConfig> config)
    : config_(std::move(config)),
      columns_(static_cast<int>(config_->width / config_->tilewidth)),
      rows_(static_cast<int>(config_->height / config_->tileheight)),
      width_(config_->tilewidth),
      height_(config_->tileheight),
      nodes_(static_cast<size_t>(columns_ * rows_)) {}

int64_t PathFinder::CellValue(int column, int row) const {
    const PathGridData& grid = config_->pathminigrid;
    const int index = (rows_ - 1 - row) * columns_ + column;
    if (const auto covered = grid.covered.find(index); covered != grid.covered.end())
        if (covered->second >= 0 && covered->second < static_cast<int>(grid.obsid.size()))
            return grid.obsid[static_cast<size_t>(covered->second)];
    const size_t digit = static_cast<size_t>(index / 4);
    if (digit >= grid.data.size()) return -1;
    const char letter = grid.data[digit];
    const int bits = letter <= '9' ? letter - '0' : (letter | 0x20) - 'a' + 10;
    return bits & 8 >> index % 4 ? 0 : -1;
}

PathFinder::PathNode* PathFinder::NodeAt(int column, int row) {
    if (column < 0 || row < 0 || column >= columns_ || row >= rows_) return nullptr;
    PathNode& node = nodes_[static_cast<size_t>(column + row * columns_)];
    if (!node.isKnown) {
        node.isKnown = true;
        node.column = column;
        node.row = row;
        node.center = {(column + 0.5) * width_, (row + 0.5) * height_};
        node.id = CellValue(column, row);
    }
    return &node;
}

PathFinder::PathNode* PathFinder::GetPathNode(int number) {
    return number < 0 ? nullptr : NodeAt(number % columns_, number / columns_);
}

bool PathFinder::IsNodeOpen(const PathNode* node) const {
    if (!node || node->id <= 0) return node && node->id == 0;
    return node->id == target_ || Buildings().IsBuildingOpened(node->id);
}

bool PathFinder::IsPosOpen(Point point, int64_t targetBuilding) {
    target_ = targetBuilding;
    const bool isOpen = IsNodeOpen(NodeAt(static_cast<int>(std::floor(point.x / width_)),
                                          static_cast<int>(std::floor(point.y / height_))));
    target_ = 0;
    return isOpen;
}

PathFinder::Point PathFinder::NearestOpenPoint(Point point) {
    if (FindStartNode(point)) return point;
    const int column = static_cast<int>(std::clamp(point.x / width_, 0.0, columns_ - 1.0)),
              row = static_cast<int>(std::clamp(point.y / height_, 0.0, rows_ - 1.0));
    for (int ring = 0; ring < std::max(columns_, rows_); ++ring) {
        const PathNode* nearest = nullptr;
        for (int x = -ring; x <= ring; ++x)
            for (int y = -ring; y <= ring; y += std::abs(x) == ring ? 1 : 2 * ring) {
                const PathNode* node = NodeAt(column + x, row + y);
                if (IsNodeOpen(node) &&
                    (!nearest || vec_distance(node->center, point) < vec_distance(nearest->center, point)))
                    nearest = node;
            }
        if (nearest) return nearest->center;
    }
    return point;
}

// Returns the open cell in which a path from this point begins. A point on a grid line belongs to the cells
// on both sides.
PathFinder::PathNode* PathFinder::FindStartNode(Point start) {
    const int column = static_cast<int>(std::floor(start.x / width_)),
              row = static_cast<int>(std::floor(start.y / height_));
    const int left = std::fmod(start.x, width_) == 0, below = std::fmod(start.y, height_) == 0;
    const std::pair<int, int> places[] = {{0, 0}, {left, 0}, {0, below}, {left, below}};
    for (const auto& [x, y] : places)
        if (PathNode* node = NodeAt(column - x, row - y); IsNodeOpen(node)) return node;
    return nullptr;
}

std::optional<PathFinder::Path> PathFinder::FindPath(Point start, Point end, int64_t targetBuilding,
                                                     double lengthLimit) {
    if (lengthLimit > 0 && vec_distance(start, end) > lengthLimit) {
        printInfo("reach max length");
        return {};
    }
    PathNode* first = FindStartNode(start);
    if (!first) {
        printMismatch("start node is not moveable!");
        return {};
    }
    target_ = targetBuilding;
    PathNode* last =
        NodeAt(static_cast<int>(std::floor(end.x / width_)), static_cast<int>(std::floor(end.y / height_)));
    std::optional<Path> path;
    if (IsNodeOpen(last) && Search(*first, *last)) {
        std::vector<PathNode*> nodes{first};
        while (nodes.back() != last) nodes.push_back(nodes.back()->parent);
        path = Path{Straighten(nodes, start, end), end};
    }
    target_ = 0;
    if (path && targetBuilding) EndAtBuildingEdge(*path);
    return path;
}

// The cells under a straight line between two cells; empty if one of them is closed.
std::vector<PathFinder::PathNode*> PathFinder::CellsOnLine(PathNode* from, Point start, const PathNode* to,
                                                           Point end) {
    std::vector<PathNode*> nodes;
    const Point way = vec_sub(end, start);
    for (PathNode* node = from; node != to; nodes.push_back(node)) {
        const int columns = to->column - node->column, rows = to->row - node->row;
        const double nextColumn = (node->column + (columns > 0)) * width_,
                     nextRow = (node->row + (rows > 0)) * height_;
        const bool sideways = rows == 0 || (columns != 0 && std::abs((nextColumn - start.x) * way.y) <=
                                                                std::abs((nextRow - start.y) * way.x));
        node = sideways ? NodeAt(node->column + (columns > 0 ? 1 : -1), node->row)
                        : NodeAt(node->column, node->row + (rows > 0 ? 1 : -1));
        if (!IsNodeOpen(node)) return {};
    }
    return nodes;
}

// Replaces parts of the path by straight lines. On open ground many paths have the same length, and the
// search finds one with steps.
std::vector<const PathFinder::PathNode*> PathFinder::Straighten(const std::vector<PathNode*>& nodes,
                                                                Point start, Point end) {
    std::vector<PathNode*> straight{nodes[0]};
    const size_t last = nodes.size() - 1;
    for (size_t at = 0; at < last;) {
        size_t next = last;
        std::vector<PathNode*> line;
        for (; next > at + 1; --next)
            if (line = CellsOnLine(nodes[at], start, nodes[next], next == last ? end : nodes[next]->center);
                !line.empty())
                break;
        if (next == at + 1) line = {nodes[next]};
        straight.insert(straight.end(), line.begin(), line.end());
        at = next;
        start = nodes[at]->center;
    }
    return {straight.begin(), straight.end()};
}

// Ends a path to a building at the building's edge. The building's own cells only counted as open during the
// search.
void PathFinder::EndAtBuildingEdge(Path& path) const {
    const PathNode* removed = nullptr;
    while (path.nodes.size() > 1 && !IsNodeOpen(path.nodes.back())) {
        removed = path.nodes.back();
        path.nodes.pop_back();
    }
    if (!removed) return;
    const PathNode& last = *path.nodes.back();
    const Direction arrival = DirectionBack(last, *removed);
    const Line2D side = GetGridSide(*removed, arrival);
    path.end = vec_mul(vec_add(side.a, side.b), 0.5);
    if (arrival == LEFT || arrival == RIGHT)
        path.end.x += path.end.x < last.center.x ? 1 : -1;
    else
        path.end.y += path.end.y < last.center.y ? 1 : -1;
}

// Searches from the end to the start, so that each cell knows the next one on the path.
bool PathFinder::Search(PathNode& start, PathNode& end) {
    struct Open {
        double F;
        uint32_t order;
        PathNode* node;
        bool operator<(const Open& other) const { return F != other.F ? F > other.F : order > other.order; }
    };
    std::priority_queue<Open> open;
    uint32_t order = 0;
    ++search_;
    end.G = 0;
    end.search = search_;
    end.parent = nullptr;
    open.push({0, order, &end});
    while (!open.empty()) {
        PathNode& node = *open.top().node;
        open.pop();
        if (&node == &start) return true;
        for (const Step& step : steps) {
            PathNode* next = NodeAt(node.column + step.column, node.row + step.row);
            if (!IsNodeOpen(next)) continue;
            const double cost = node.G + (step.column ? width_ : height_);
            if (next->search == search_ && cost >= next->G) continue;
            next->search = search_;
            next->G = cost;
            next->parent = &node;
            open.push({cost + vec_distance(next->center, start.center), ++order, next});
        }
    }
    return false;
}

Line2D PathFinder::GetGridSide(const PathNode& node, Direction side) const {
    const double left = node.column * width_, right = left + width_, bottom = node.row * height_,
                 top = bottom + height_;
    switch (side) {
        case RIGHT: return {{right, top}, {right, bottom}};
        case DOWN: return {{right, bottom}, {left, bottom}};
        case LEFT: return {{left, bottom}, {left, top}};
        default: return {{left, top}, {right, top}};
    }
}

// Finds the next corner of the path with a funnel. The funnel begins at the point and gets narrower with each
// cell side that the path crosses. Where it would close, the path has a corner. The side between the last two
// cells is left out: these cells form a rectangle, so the path has no corner between them.
PathFinder::Leg PathFinder::FindNextWayPoint(Point point, size_t cell, const Path& path) const {
    const size_t last = path.nodes.size() - 1;
    if (cell >= last) return {path.end, last};
    auto portal = [&](size_t from) {
        const PathNode& next = *path.nodes[from + 1];
        return GetGridSide(next, DirectionBack(*path.nodes[from], next));
    };
    Line2D left{point, portal(cell).b}, right{point, portal(cell).a};
    size_t leftCell = cell, rightCell = cell;
    for (size_t at = cell + 1; at < last; ++at) {
        const Line2D next = at + 1 < last ? portal(at) : Line2D{path.end, path.end};
        if (!vec_equal(next.b, left.b)) {
            if (line_classify_point(right, next.b).pos == shapes::RIGHT) return {right.b, rightCell};
            if (line_classify_point(left, next.b).pos != shapes::LEFT) {
                left.b = next.b;
                leftCell = at;
            }
        }
        if (!vec_equal(next.a, right.b)) {
            if (line_classify_point(left, next.a).pos == shapes::LEFT) return {left.b, leftCell};
            if (line_classify_point(right, next.a).pos != shapes::RIGHT) {
                right.b = next.a;
                rightCell = at;
            }
        }
    }
    return {path.end, last};
}
