#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// One line of a painter's table: its cells by the names of the columns.
class Row {
 public:
  Row(std::map<std::string, std::string, std::less<>> cells, std::string place)
      : cells(std::move(cells)), place(std::move(place)) {}

  const std::string& operator[](std::string_view column) const;  // an empty text when the line ends before it
  double number(std::string_view column) const;                  // throws, with the place, when it is none
  double number(std::string_view column, double missing) const;
  const std::string& where() const { return place; }
  const auto& all() const { return cells; }

 private:
  std::map<std::string, std::string, std::less<>> cells;
  std::string place;
};

// A table: tabs between the cells, the first line names the columns. Empty lines and those that begin
// with # are for the people who read the table.
std::vector<Row> readRows(const std::filesystem::path& file);
