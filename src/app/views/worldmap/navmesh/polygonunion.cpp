// The union of two outlines: their crossings become common corners, and a walk along the outer one of both
// collects them.
#include <algorithm>

#include "app/views/worldmap/navmesh/shapes.h"

namespace shapes {
namespace {

struct Corner {
    Vector2f vertex;
    int next;        // in the same outline, -1 after the last
    int other = -1;  // the same crossing in the other outline
    bool isOut = false, isVisited = false;
};

struct Outline {
    explicit Outline(const Polygon& polygon) {
        const int count = static_cast<int>(polygon.vertexs.size());
        for (int i = 0; i < count; ++i)
            corners.push_back({polygon.vertexs[static_cast<size_t>(i)], i + 1 < count ? i + 1 : -1});
    }
    Corner& operator[](int at) { return corners[static_cast<size_t>(at)]; }
    int After(int at) { return std::max(0, (*this)[at].next); }
    Line2D Edge(int at) { return {(*this)[at].vertex, (*this)[After(at)].vertex}; }

    // The corner at this point, made behind `before` when there is none.
    std::pair<int, bool> Take(Vector2f point, int before) {
        for (size_t i = 0; i < corners.size(); ++i)
            if (vec_equal(corners[i].vertex, point)) return {static_cast<int>(i), false};
        corners.push_back({point, (*this)[before].next});
        const int made = static_cast<int>(corners.size()) - 1;
        (*this)[before].next = made;
        return {made, true};
    }

    std::vector<Corner> corners;
};

// True when the edge was cut: what is left of it may cross more.
bool CutEdge(Outline& main, Outline& second, int at) {
    const Line2D edge = main.Edge(at);
    for (int scanned = 0; scanned >= 0; scanned = second[scanned].next) {
        const Line2D crossed = second.Edge(scanned);
        const Crossing crossing = line_intersection(edge, crossed);
        if (crossing.pos != SEGMENTS_INTERSECT) continue;
        const auto [corner, isNew] = main.Take(crossing.point, at);
        if (main[corner].other >= 0) continue;  // found before
        const int twin = second.Take(crossing.point, scanned).first;
        main[corner].other = twin;
        second[twin].other = corner;
        main[corner].isOut = second[twin].isOut = line_classify_point(edge, crossed.b).pos == RIGHT;
        if (isNew) return true;
    }
    return false;
}

Polygon Trace(Outline& main, Outline& second, int start) {
    Polygon traced;
    bool onMain = true;
    int at = start;
    const size_t most = main.corners.size() + second.corners.size();
    do {
        Outline* outline = onMain ? &main : &second;
        (*outline)[at].isVisited = true;
        if (const int twin = (*outline)[at].other; twin >= 0) {
            (onMain ? second : main)[twin].isVisited = true;
            if ((*outline)[at].isOut != onMain) {
                onMain = !onMain;
                outline = onMain ? &main : &second;
                at = twin;
            }
        }
        traced.vertexs.push_back((*outline)[at].vertex);
        at = outline->After(at);
    } while (!vec_equal((onMain ? main : second)[at].vertex, traced.vertexs[0]) &&
             traced.vertexs.size() < most);
    return traced;
}

}  // namespace

std::vector<Polygon> polygon_union(const Polygon& first, const Polygon& other) {
    if (!polygon_rect(first).Intersects(polygon_rect(other))) return {};
    Outline main(first), second(other);
    for (int at = 0; at >= 0;)
        if (!CutEdge(main, second, at)) at = main[at].next;
    std::vector<Polygon> traced;
    for (size_t i = 0; i < main.corners.size(); ++i)
        if (main.corners[i].other >= 0 && !main.corners[i].isVisited)
            traced.push_back(Trace(main, second, static_cast<int>(i)));
    return traced;
}

void polygon_union_all(std::vector<Polygon>& polygons) {
    auto unite = [&] {
        for (size_t i = 0; i < polygons.size(); ++i)
            for (size_t j = 0; j < polygons.size(); ++j) {
                if (i == j || !polygon_is_clockwise(polygons[i]) || !polygon_is_clockwise(polygons[j]))
                    continue;
                const std::vector<Polygon> united = polygon_union(polygons[i], polygons[j]);
                if (united.empty()) continue;
                polygons.erase(polygons.begin() + static_cast<std::ptrdiff_t>(std::max(i, j)));
                polygons.erase(polygons.begin() + static_cast<std::ptrdiff_t>(std::min(i, j)));
                polygons.insert(polygons.end(), united.begin(), united.end());
                return true;
            }
        return false;
    };
    while (unite()) {
    }
}

}  // namespace shapes
