#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <glm/glm.hpp>
#include <vector>

// A place or direction in centimetres: x to the body's left, y up, z forward.
using Vector = glm::dvec3;

inline Vector Unit(const Vector& vector) {
  double length = glm::length(vector);
  return length > 0 ? vector / length : vector;
}

struct Box {
  Vector low{1e9}, high{-1e9};

  void Add(const Vector& point, double margin = 0) {
    low = glm::min(low, point - margin);
    high = glm::max(high, point + margin);
  }
  double Distance(const Vector& point) const {
    return glm::length(glm::max(glm::max(low - point, point - high), 0.0));
  }
};

// What is described in a frame is turned and moved with it. Its axes are named after the standing
// body: lateral, along (up) and forward.
struct Frame {
  Vector origin{0}, lateral{1, 0, 0}, along{0, 1, 0}, forward{0, 0, 1};

  Vector Direction(const Vector& local) const {
    return lateral * local.x + along * local.y + forward * local.z;
  }
  Vector Out(const Vector& local) const { return origin + Direction(local); }
  Vector In(const Vector& point) const {
    Vector way = point - origin;
    return {glm::dot(way, lateral), glm::dot(way, along), glm::dot(way, forward)};
  }
};

// The nearest place on the line from a to b, from 0 to 1.
inline double Nearest(const Vector& point, const Vector& a, const Vector& b) {
  return std::clamp(glm::dot(point - a, b - a) / std::max(glm::dot(b - a, b - a), 1e-12), 0.0, 1.0);
}

// Joins two distances with a fillet of the given size.
inline double Join(double a, double b, double size) {
  double near = std::max(size - std::abs(a - b), 0.0) / std::max(size, 1e-9);
  return std::min(a, b) - near * near * near * size / 6;
}
inline double Cut(double a, double b, double size) { return -Join(-a, -b, size); }

// A natural cubic spline through rows whose first column is their position, sampled at even steps.
template <size_t N>
std::vector<std::array<double, N>> Spline(const std::vector<std::array<double, N>>& rows,
                                          int steps) {
  size_t count = rows.size();
  std::vector<std::array<double, N>> bend(count), right(count), samples(steps + 1);
  std::vector<double> diagonal(count, 1);
  auto gap = [&](size_t row) { return rows[row + 1][0] - rows[row][0]; };
  for (size_t i = 1; i + 1 < count; i++) {
    double factor = i > 1 ? gap(i - 1) / diagonal[i - 1] : 0;
    diagonal[i] = 2 * (gap(i - 1) + gap(i)) - factor * gap(i - 1);
    for (size_t c = 1; c < N; c++) {
      double before = (rows[i][c] - rows[i - 1][c]) / gap(i - 1);
      double after = (rows[i + 1][c] - rows[i][c]) / gap(i);
      right[i][c] = 6 * (after - before) - factor * right[i - 1][c];
    }
  }
  for (size_t i = count - 1; i-- > 1;)
    for (size_t c = 1; c < N; c++)
      bend[i][c] = (right[i][c] - gap(i) * bend[i + 1][c]) / diagonal[i];

  for (size_t sample = 0, i = 0; sample < samples.size(); sample++) {
    double at = rows[0][0] + (rows.back()[0] - rows[0][0]) * double(sample) / steps;
    while (i + 2 < count && at > rows[i + 1][0]) i++;
    double width = gap(i), y = (at - rows[i][0]) / width, x = 1 - y;
    samples[sample][0] = at;
    for (size_t c = 1; c < N; c++)
      samples[sample][c] =
          x * rows[i][c] + y * rows[i + 1][c] +
          width * width / 6 * ((x * x * x - x) * bend[i][c] + (y * y * y - y) * bend[i + 1][c]);
  }
  return samples;
}
