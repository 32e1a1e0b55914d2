#include "battle/hex.h"

#include <cmath>
#include <numbers>

namespace battle {
namespace {

const std::array<Hex, 6> directions{Hex(1, 0, -1), Hex(1, -1, 0), Hex(0, -1, 1),
                                    Hex(-1, 0, 1), Hex(-1, 1, 0), Hex(0, 1, -1)};
const std::array<Hex, 6> diagonals{Hex(2, -1, -1), Hex(1, -2, 1),  Hex(-1, -1, 2),
                                   Hex(-2, 1, 1),  Hex(-1, 2, -1), Hex(1, 1, -2)};

const Hex& ElementAt(const std::array<Hex, 6>& list, int number) {
    return list[static_cast<size_t>(((number - 1) % 6 + 6) % 6)];
}

int Half(int value) { return value >> 1; }  // rounds down, also negative numbers

int Odd(int value) { return value & 1; }

}  // namespace

const Orientation layout_pointy{
    std::sqrt(3.0), std::sqrt(3.0) / 2, 0.0, 3.0 / 2, std::sqrt(3.0) / 3, -1.0 / 3, 0.0, 2.0 / 3, 0.5};
const Orientation layout_flat{
    3.0 / 2, 0.0, std::sqrt(3.0) / 2, std::sqrt(3.0), 2.0 / 3, 0.0, -1.0 / 3, std::sqrt(3.0) / 3, 0.0};

uint32_t HexHash(const Hex& hex) {
    const uint32_t q = static_cast<uint32_t>(hex.q), r = static_cast<uint32_t>(hex.r);
    return q ^ (r + 2654435769u + (q << 6) + (q >> 2));
}

Hex hex_direction(int direction) { return ElementAt(directions, direction); }
Hex hex_diagonal_neighbor(const Hex& hex, int direction) {
    return hex_add(hex, ElementAt(diagonals, direction));
}

Hex hex_round(const FractionalHex& hex) {
    int q = static_cast<int>(std::floor(hex.q + 0.5));
    int r = static_cast<int>(std::floor(hex.r + 0.5));
    int s = static_cast<int>(std::floor(hex.s + 0.5));
    const double dq = std::abs(q - hex.q), dr = std::abs(r - hex.r), ds = std::abs(s - hex.s);
    if (dq > dr && dq > ds)
        q = -r - s;
    else if (dr > ds)
        r = -q - s;
    else
        s = -q - r;
    return {q, r, s};
}

FractionalHex hex_lerp(const FractionalHex& a, const FractionalHex& b, double t) {
    return {a.q + (b.q - a.q) * t, a.r + (b.r - a.r) * t, a.s + (b.s - a.s) * t};
}

std::vector<Hex> hex_linedraw(const Hex& a, const Hex& b) {
    const int steps = hex_distance(a, b);
    std::vector<Hex> line;
    for (int i = 0; i <= steps; ++i)
        line.push_back(hex_round(hex_lerp(a, b, static_cast<double>(i) / (steps ? steps : 1))));
    return line;
}

int get_direction(const Hex& a, const Hex& b) {
    const int steps = hex_distance(a, b);
    if (steps == 0) return 0;
    const Hex first = hex_subtract(hex_round(hex_lerp(a, b, 1.0 / steps)), a);
    for (int direction = 1; direction <= 6; ++direction)
        if (hex_direction(direction) == first) return direction;
    return 0;
}

OffsetCoord roffset_from_cube(int offset, const Hex& hex) {
    return {hex.q + Half(hex.r + offset * Odd(hex.r)), hex.r};
}
Hex roffset_to_cube(int offset, const OffsetCoord& coord) {
    return {coord.col - Half(coord.row + offset * Odd(coord.row)), coord.row};
}
OffsetCoord qoffset_from_cube(int offset, const Hex& hex) {
    return {hex.q, hex.r + Half(hex.q + offset * Odd(hex.q))};
}
Hex qoffset_to_cube(int offset, const OffsetCoord& coord) {
    return {coord.col, coord.row - Half(coord.col + offset * Odd(coord.col))};
}

double point_distance(Point a, Point b) {
    const double dx = static_cast<double>(b.x) - a.x, dy = static_cast<double>(b.y) - a.y;
    return std::sqrt(dx * dx + dy * dy);
}

Point hex_to_pixel(const Layout& layout, const Hex& hex) {
    const Orientation& o = layout.orientation;
    return {static_cast<float>((o.f0 * hex.q + o.f1 * hex.r) * layout.size.x + layout.origin.x),
            static_cast<float>((o.f2 * hex.q + o.f3 * hex.r) * layout.size.y + layout.origin.y)};
}

FractionalHex pixel_to_hex_exact(const Layout& layout, Point point) {
    const Orientation& o = layout.orientation;
    const double x = (point.x - layout.origin.x) / layout.size.x,
                 y = (point.y - layout.origin.y) / layout.size.y;
    const double q = o.b0 * x + o.b1 * y, r = o.b2 * x + o.b3 * y;
    return {q, r, -q - r};
}

Hex pixel_to_hex(const Layout& layout, Point point) { return hex_round(pixel_to_hex_exact(layout, point)); }

Point hex_corner_offset(const Layout& layout, int corner) {
    const double angle = 2 * std::numbers::pi * (corner + layout.orientation.startAngle) / 6;
    return {static_cast<float>(layout.size.x * std::cos(angle)),
            static_cast<float>(layout.size.y * std::sin(angle))};
}

std::array<Point, 6> polygon_corners(const Layout& layout, const Hex& hex) {
    std::array<Point, 6> corners;
    for (int i = 0; i < 6; ++i)
        corners[static_cast<size_t>(i)] = hex_to_pixel(layout, hex) + hex_corner_offset(layout, i + 1);
    return corners;
}

}  // namespace battle
