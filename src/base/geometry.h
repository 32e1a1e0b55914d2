// Points, sizes, boxes and colours. Angles are degrees, clockwise positive; y points up.
#pragma once
#include <cstdint>

namespace base {

struct Vec2 {
    float x = 0, y = 0;
    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    Vec2 operator/(float f) const { return {x / f, y / f}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    bool operator==(const Vec2&) const = default;
    float Length() const;
    float Distance(Vec2 o) const { return (*this - o).Length(); }
};

struct Size {
    float width = 0, height = 0;
    Size operator*(float f) const { return {width * f, height * f}; }
    bool operator==(const Size&) const = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    float Right() const { return x + width; }
    float Top() const { return y + height; }
    bool Contains(Vec2 p) const { return p.x >= x && p.x <= Right() && p.y >= y && p.y <= Top(); }
    bool Intersects(const Rect& o) const {
        return x < o.Right() && o.x < Right() && y < o.Top() && o.y < Top();
    }
    Rect Union(const Rect& o) const;         // the smallest box that holds both
    Rect Intersection(const Rect& o) const;  // width or height is 0 if they don't overlap
    bool operator==(const Rect&) const = default;
};

struct Color {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    bool operator==(const Color&) const = default;
};

}  // namespace base
