#pragma once

#include <string>
#include <vector>

struct Spot {
  double x = 0, y = 0;
};

double distance(const Spot& a, const Spot& b);

// "12,40 80,60": places in a landscape.
std::vector<Spot> spots(const std::string& text);

// Soft lines, in steps so small that nobody sees them: a river cuts the corners of its course, a road leads
// through each of its points.
std::vector<Spot> riverAlong(const std::vector<Spot>& course);
std::vector<Spot> roadThrough(const std::vector<Spot>& points);

std::string pathAlong(const std::vector<Spot>& way);  // for SVG
