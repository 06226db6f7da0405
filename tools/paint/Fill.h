#pragma once

#include <map>
#include <string>

// What a drawing leaves open: sizes, captions, colours, the names of its pieces.
using Values = std::map<std::string, std::string, std::less<>>;

// Puts the values into the places of a drawing: {caption} is a text, {width-4}, {(height+2)/2} or
// {9*sin(turn)} a number, and {robe.dark}, {robe.light} or {skin.warm} a shade of a colour, {robe.dark.dark}
// a deeper one. Throws when nobody said what a place holds.
std::string fill(const std::string& drawing, const Values& values);

Values readValues(const std::string& words);  // "colour=jade piece=coin"

std::string shortNumber(double value);  // "12.5", never "12.500000"
