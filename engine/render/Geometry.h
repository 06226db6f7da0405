/*
 * Plain values for places, sizes and colors, with the arithmetic on them. Rectangles can be
 * joined, cut and shrunk, a Matrix carries points and rectangles from one space into another, and
 * mix() tints a color. Every operation returns a new value and leaves its operands alone. y grows
 * downwards, so bottom() is the larger one.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

struct Point {
  float x = 0, y = 0;
  Point operator+(Point other) const { return {x + other.x, y + other.y}; }
  Point operator-(Point other) const { return {x - other.x, y - other.y}; }
  Point operator*(float factor) const { return {x * factor, y * factor}; }
  bool operator==(const Point&) const = default;
  float length() const { return std::hypot(x, y); }
};

struct Size {
  float width = 0, height = 0;
  bool operator==(const Size&) const = default;
};

// Room between the edges of something and what lies in it.
struct Padding {
  float left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const Padding&) const = default;
};

struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  bool operator==(const Rect&) const = default;
  float right() const { return x + width; }
  float bottom() const { return y + height; }
  Point center() const { return {x + width / 2, y + height / 2}; }
  bool empty() const { return width <= 0 || height <= 0; }
  // The left and upper edges belong to it, the right and lower ones don't, so a point on the
  // border between two neighbours lies in just one of them.
  bool contains(Point p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < bottom(); }

  // Empty rectangles count too: {5, 5, 2, 2} united with {0, 0, 0, 0} is {0, 0, 7, 7}.
  Rect united(const Rect& other) const {
    float left = std::min(x, other.x), top = std::min(y, other.y);
    return {left, top, std::max(right(), other.right()) - left, std::max(bottom(), other.bottom()) - top};
  }
  // Where the two don't meet, the size stops at 0 instead of turning negative, and empty() tells.
  Rect common(const Rect& other) const {
    float left = std::max(x, other.x), top = std::max(y, other.y);
    return {left, top, std::max(0.f, std::min(right(), other.right()) - left),
            std::max(0.f, std::min(bottom(), other.bottom()) - top)};
  }
  // Padding larger than the rectangle leaves a negative size, which empty() reports as well.
  Rect within(const Padding& room) const {
    return {x + room.left, y + room.top, width - room.left - room.right, height - room.top - room.bottom};
  }
};

// Where a point of one space lies in another: x' = a·x + c·y + tx, y' = b·x + d·y + ty.
struct Matrix {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

  bool operator==(const Matrix&) const = default;
  Point operator*(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  // The inner one is applied first: shift({10, 0}) * scale(2, 2) takes x = 3 to 16, the other
  // order to 26.
  Matrix operator*(const Matrix& inner) const {
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
  }
  float determinant() const { return a * d - b * c; }
  Matrix inverse() const {  // of a space squeezed to nothing: everything lies at its origin
    float det = determinant();
    if (det == 0) return {0, 0, 0, 0, 0, 0};
    // For twice the size and 10 to the right, a is 0.5 and tx is (0 - 2 * 10) / 4 = -5, so 30 goes
    // back to 10.
    return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
  }
  Rect around(const Rect& r) const {  // the smallest upright rectangle that holds the turned one
    // All four corners are needed, since a turn can make any of them the outermost: a quarter turn
    // with x' = -y, y' = x makes {-2, 0, 2, 4} of {0, 0, 4, 2}.
    Point p[] = {*this * Point{r.x, r.y}, *this * Point{r.right(), r.y}, *this * Point{r.x, r.bottom()},
                 *this * Point{r.right(), r.bottom()}};
    auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x, p[3].x});
    auto [top, bottom] = std::minmax({p[0].y, p[1].y, p[2].y, p[3].y});
    return {left, top, right - left, bottom - top};
  }
  static Matrix shift(Point by) { return {1, 0, 0, 1, by.x, by.y}; }
  static Matrix scale(float x, float y) { return {x, 0, 0, y, 0, 0}; }
};

using Color = uint32_t;  // 0xRRGGBB

inline constexpr Color WHITE = 0xFFFFFF;
inline constexpr Color BLACK = 0x000000;

inline Color mix(Color tint, Color other) {  // multiplies channel by channel: white changes nothing
  if (tint == WHITE) return other;
  auto channel = [&](int shift) {
    // The 127 rounds to the nearest step: 0x80 with 0x80 gives (16384 + 127) / 255 = 64.
    return ((tint >> shift & 255) * (other >> shift & 255) + 127) / 255 << shift;
  };
  return channel(16) | channel(8) | channel(0);
}
