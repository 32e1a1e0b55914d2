// Hex grids in cube coordinates (q + r + s = 0). Directions are numbered from 1 to 6.
#pragma once
#include <array>
#include <cstdint>
#include <cstdlib>
#include <vector>

#include "base/geometry.h"

namespace battle {

struct Hex {
    int q = 0, r = 0, s = 0;
    Hex() {}
    Hex(int q, int r) : q(q), r(r), s(-q - r) {}
    Hex(int q, int r, int s) : q(q), r(r), s(s) {}
    bool operator==(const Hex&) const = default;
};

struct FractionalHex {
    double q, r, s;
    FractionalHex(double q, double r, double s) : q(q), r(r), s(s) {}
    FractionalHex(const Hex& hex) : q(hex.q), r(hex.r), s(hex.s) {}
};

uint32_t HexHash(const Hex& hex);

inline Hex hex_add(const Hex& a, const Hex& b) { return {a.q + b.q, a.r + b.r, a.s + b.s}; }
inline Hex hex_subtract(const Hex& a, const Hex& b) { return {a.q - b.q, a.r - b.r, a.s - b.s}; }
Hex hex_direction(int direction);
inline Hex hex_neighbor(const Hex& hex, int direction) { return hex_add(hex, hex_direction(direction)); }
Hex hex_diagonal_neighbor(const Hex& hex, int direction);
inline int hex_distance(const Hex& a, const Hex& b) {
    return (std::abs(a.q - b.q) + std::abs(a.r - b.r) + std::abs(a.s - b.s)) / 2;
}
Hex hex_round(const FractionalHex& hex);
FractionalHex hex_lerp(const FractionalHex& a, const FractionalHex& b, double t);
std::vector<Hex> hex_linedraw(const Hex& a, const Hex& b);
// Returns the direction of the first step on the line from a to b, or 0 when they are equal.
int get_direction(const Hex& a, const Hex& b);

// Column and row on a board. Every other row (or column) is shifted by half a hex.
struct OffsetCoord {
    int col = 0, row = 0;
    bool operator==(const OffsetCoord&) const = default;
};
constexpr int EVEN = 1, ODD = -1;
OffsetCoord roffset_from_cube(int offset, const Hex& hex);
Hex roffset_to_cube(int offset, const OffsetCoord& coord);
OffsetCoord qoffset_from_cube(int offset, const Hex& hex);
Hex qoffset_to_cube(int offset, const OffsetCoord& coord);

using Point = base::Vec2;
double point_distance(Point a, Point b);

struct Orientation {
    double f0, f1, f2, f3;  // hex to point
    double b0, b1, b2, b3;  // point to hex
    double startAngle;      // angle of the first corner, in sixths of a turn
};
extern const Orientation layout_pointy, layout_flat;

struct Layout {
    Orientation orientation = layout_pointy;
    Point size, origin;
};
Point hex_to_pixel(const Layout& layout, const Hex& hex);
FractionalHex pixel_to_hex_exact(const Layout& layout, Point point);
Hex pixel_to_hex(const Layout& layout, Point point);
Point hex_corner_offset(const Layout& layout, int corner);
std::array<Point, 6> polygon_corners(const Layout& layout, const Hex& hex);

}  // namespace battle
