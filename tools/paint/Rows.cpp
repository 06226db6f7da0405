/*
 * Reads tables of text into rows whose cells are found by column name. readRows() takes the names
 * from the first line that counts and gives each Row its file and line, so that number() and its
 * callers can say where a fault lies.
 */
#include "tools/paint/Rows.h"

#include <charconv>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace {

// An empty cell between two tabs is kept, but nothing follows a tab at the very end: "a\t" is one
// cell.
std::vector<std::string> cellsOf(const std::string& line) {
  std::vector<std::string> cells;
  std::istringstream rest(line);
  for (std::string cell; std::getline(rest, cell, '\t');) cells.push_back(cell);
  return cells;
}

}  // namespace

// The empty text is static, so the reference stays valid when there is no such column.
const std::string& Row::operator[](std::string_view column) const {
  static const std::string none;
  const auto cell = cells.find(column);
  return cell == cells.end() ? none : cell->second;
}

// The whole cell has to be a number: "12px" stops before its end and throws, and so does an empty
// cell.
double Row::number(std::string_view column) const {
  const std::string& text = (*this)[column];
  double value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size())
    throw std::runtime_error(place + ": \"" + text + "\" is no " + std::string(column));
  return value;
}

// Only an empty cell gets the substitute; one with a wrong text still throws.
double Row::number(std::string_view column, double missing) const {
  return (*this)[column].empty() ? missing : number(column);
}

std::vector<Row> readRows(const std::filesystem::path& file) {
  std::ifstream text(file, std::ios::binary);
  if (!text) throw std::runtime_error(file.string() + " is missing");
  std::vector<std::string> columns;
  std::vector<Row> rows;
  int number = 0;
  for (std::string line; std::getline(text, line);) {
    // Skipped lines count too, so that the number matches what an editor shows.
    ++number;
    if (line.empty() || line[0] == '#') continue;
    const auto cells = cellsOf(line);
    if (columns.empty()) {
      columns = cells;
      continue;
    }
    const std::string place = file.filename().string() + ", line " + std::to_string(number);
    if (cells.size() > columns.size()) throw std::runtime_error(place + " has more cells than columns");
    std::map<std::string, std::string, std::less<>> named;
    for (std::size_t i = 0; i < cells.size(); ++i) named[columns[i]] = cells[i];
    rows.emplace_back(std::move(named), place);
  }
  return rows;
}
