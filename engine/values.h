// Points, sizes, rectangles, colours and the transform between two node spaces.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

struct Point {
    float x = 0, y = 0;

    bool operator==(const Point&) const = default;
    Point operator+(Point other) const { return {x + other.x, y + other.y}; }
    Point operator-(Point other) const { return {x - other.x, y - other.y}; }
    Point operator*(float factor) const { return {x * factor, y * factor}; }
    float length() const { return std::hypot(x, y); }
};

struct Size {
    float width = 0, height = 0;

    bool operator==(const Size&) const = default;
    Size operator*(float factor) const { return {width * factor, height * factor}; }
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    Rect() = default;
    constexpr Rect(float x, float y, float width, float height) : x(x), y(y), width(width), height(height) {}
    Rect(Point origin, Size size) : Rect(origin.x, origin.y, size.width, size.height) {}

    bool operator==(const Rect&) const = default;
    Point origin() const { return {x, y}; }
    Size size() const { return {width, height}; }
    float right() const { return x + width; }
    float top() const { return y + height; }
    bool isEmpty() const { return !(width > 0 && height > 0); }

    // The edges belong to the rectangle; one without a width or height contains nothing.
    bool contains(Point p) const {
        return !isEmpty() && p.x >= x && p.x <= right() && p.y >= y && p.y <= top();
    }
    Rect intersection(const Rect& other) const {
        float left = std::max(x, other.x), bottom = std::max(y, other.y);
        return {left, bottom, std::max(0.0f, std::min(right(), other.right()) - left),
                std::max(0.0f, std::min(top(), other.top()) - bottom)};
    }
};

struct Rgb {
    uint8_t r = 255, g = 255, b = 255;

    bool operator==(const Rgb&) const = default;
};

struct Rgba {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    Rgba() = default;
    Rgba(uint8_t r, uint8_t g, uint8_t b, uint8_t a) : r(r), g(g), b(b), a(a) {}
    Rgba(Rgb colour, uint8_t a) : r(colour.r), g(colour.g), b(colour.b), a(a) {}

    bool operator==(const Rgba&) const = default;
    Rgb rgb() const { return {r, g, b}; }
};

// The upright rectangle around four points.
inline Rect boundsOf(Point p, Point q, Point r, Point s) {
    auto [left, right] = std::minmax({p.x, q.x, r.x, s.x});
    auto [bottom, top] = std::minmax({p.y, q.y, r.y, s.y});
    return {left, bottom, right - left, top - bottom};
}

// Leads from a node's space to its parent's: x' = a x + c y + tx, y' = b x + d y + ty.
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    bool operator==(const Transform&) const = default;
    Point operator()(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }

    // First the inner transform, then this one.
    Transform operator*(const Transform& inner) const {
        return {a * inner.a + c * inner.b,        b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,        b * inner.c + d * inner.d,
                a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }

    // Without an inverse (a scale of 0) everything leads to (0, 0), never to an infinite value.
    Transform inverse() const {
        float determinant = a * d - b * c;
        if (determinant == 0 || !std::isfinite(1 / determinant)) return {0, 0, 0, 0, 0, 0};
        float f = 1 / determinant;
        return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
    }

    // The upright rectangle around the transformed one.
    Rect operator()(const Rect& r) const {
        return boundsOf((*this)(r.origin()), (*this)(Point{r.right(), r.y}), (*this)(Point{r.x, r.top()}),
                        (*this)(Point{r.right(), r.top()}));
    }
};

}  // namespace engine
