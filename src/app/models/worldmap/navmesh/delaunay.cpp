#include "app/models/worldmap/navmesh/delaunay.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

using namespace shapes;

namespace delaunay {
namespace {

class Triangulation {
  public:
    explicit Triangulation(const std::vector<Polygon>& polygons) {
        for (const Polygon& polygon : polygons) {
            const auto& points = polygon.vertexs;
            vertices_.insert(vertices_.end(), points.begin(), points.end());
            for (size_t i = 0; points.size() >= 3 && i < points.size(); ++i)
                borders_.push_back({points[i], points[(i + 1) % points.size()]});
        }
        if (!polygons.empty()) outer_ = polygons[0].vertexs.size();
    }

    std::vector<Triangle> Run() {
        if (outer_ < 3) return {};
        open_ = {FirstEdge()};
        // With more triangles than this, some would overlap.
        const size_t most = 2 * (vertices_.size() + borders_.size());
        while (!open_.empty()) {
            if (triangles_.size() > most)
                throw std::runtime_error("the outlines can't be divided into triangles");
            const Line2D edge = open_.back();
            open_.pop_back();
            const auto point = FindPoint(edge);
            if (!point) continue;
            triangles_.push_back({{edge.a, edge.b, *point}});
            AddOpenEdge({edge.a, *point});
            AddOpenEdge({*point, edge.b});
        }
        return std::move(triangles_);
    }

  private:
    static std::vector<Line2D>::iterator Find(std::vector<Line2D>& edges, const Line2D& edge) {
        return std::find_if(edges.begin(), edges.end(),
                            [&](const Line2D& other) { return line_equal(other, edge); });
    }

    // Adds an edge of a new triangle to the open ones, whose far side still needs a triangle. An edge that
    // already has two triangles, or that is part of the border, isn't open.
    void AddOpenEdge(const Line2D& edge) {
        if (Find(borders_, edge) != borders_.end()) return;
        sides_.push_back(edge);
        if (const auto known = Find(open_, edge); known != open_.end())
            open_.erase(known);
        else
            open_.push_back(edge);
    }

    // An edge of the outer border without other corners on its line.
    Line2D FirstEdge() const {
        for (size_t i = 0; i + 1 < outer_; ++i) {
            const Line2D& edge = borders_[i];
            const bool isAlone = std::none_of(vertices_.begin(), vertices_.end(), [&](Vector2f point) {
                return !vec_equal(point, edge.a) && !vec_equal(point, edge.b) &&
                       line_classify_point(edge, point).pos == ONLINE;
            });
            if (isAlone) return edge;
        }
        return borders_[outer_ - 1];
    }

    // Whether the straight line between two corners crosses neither a border nor a triangle. Checking the
    // borders alone isn't enough: if several corners are on one circle, two edges may choose different ones,
    // and their triangles would overlap.
    bool CanSeeEachOther(Vector2f a, Vector2f b) const {
        const auto isBetween = [&](const Line2D& line) {
            const Crossing crossing = line_intersection({a, b}, line);
            return crossing.pos == SEGMENTS_INTERSECT && !vec_equal(crossing.point, a) &&
                   !vec_equal(crossing.point, b);
        };
        return std::none_of(borders_.begin(), borders_.end(), isBetween) &&
               std::none_of(sides_.begin(), sides_.end(), isBetween);
    }

    // The point that sees the edge under the largest angle: the circle through these three points contains no
    // other visible point.
    std::optional<Vector2f> FindPoint(const Line2D& edge) const {
        constexpr double more = 1e-9;
        std::optional<Vector2f> best;
        double widest = 0;
        for (Vector2f point : vertices_) {
            if (vec_equal(point, edge.a) || vec_equal(point, edge.b) ||
                line_classify_point(edge, point).pos != RIGHT)
                continue;
            const double angle = std::abs(lineAngle(edge.a, point, edge.b));
            if ((best && angle <= widest + more) || !CanSeeEachOther(point, edge.a) ||
                !CanSeeEachOther(point, edge.b))
                continue;
            best = point;
            widest = angle;
        }
        return best;
    }

    std::vector<Vector2f> vertices_;
    std::vector<Line2D> borders_, sides_, open_;
    std::vector<Triangle> triangles_;
    size_t outer_ = 0;
};

}  // namespace

std::vector<Triangle> create(const std::vector<Polygon>& polygons) { return Triangulation(polygons).Run(); }

double lineAngle(Vector2f a, Vector2f at, Vector2f b) {
    const Vector2f u = vec_sub(a, at), v = vec_sub(b, at);
    const double cross = vec_cross(u, v), dot = vec_dot(u, v);
    return cross == 0 && dot < 0 ? -std::numbers::pi : std::atan2(cross, dot);
}

std::optional<Circle> circumCircle(Vector2f a, Vector2f b, Vector2f c) {
    const Vector2f u = vec_sub(b, a), v = vec_sub(c, a);
    const double twice = 2 * vec_cross(u, v);
    if (std::abs(twice) < tolerance) return {};
    const Vector2f center = vec_add(a, {(v.y * vec_dot(u, u) - u.y * vec_dot(v, v)) / twice,
                                        (u.x * vec_dot(v, v) - v.x * vec_dot(u, u)) / twice});
    return Circle{center, vec_distance(center, b)};
}

}  // namespace delaunay
