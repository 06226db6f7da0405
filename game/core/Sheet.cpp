#include "game/core/Sheet.h"

#include <algorithm>

#include "engine/platform/Files.h"
#include "game/core/Split.h"

namespace {

std::vector<std::string_view> linesOf(std::string_view text) {
  constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";
  if (text.starts_with(BYTE_ORDER_MARK)) text.remove_prefix(BYTE_ORDER_MARK.size());
  auto lines = split(text, '\n');
  for (std::string_view& line : lines)
    if (line.ends_with('\r')) line.remove_suffix(1);
  return lines;
}

}  // namespace

Sheet::Sheet(std::string_view name) : file("tables/" + std::string(name) + ".tsv") {
  auto content = readFile(file);
  if (!content) {
    missing = true;
    found.push_back(file + " is missing");
    return;
  }
  text = std::move(*content);
  auto records = linesOf(text);
  if (records.empty()) {
    found.push_back(file + " is empty");
    return;
  }
  if (records.back().empty())
    records.pop_back();
  else  // the last line ends too, unless the file has been cut
    found.push_back(file + ", line " + std::to_string(records.size()) + ": breaks off");
  for (const auto column : split(records.front(), '\t')) columns.push_back({column});
  for (std::size_t i = 1; i < records.size(); ++i) {
    auto cells = split(records[i], '\t');
    if (cells.size() != columns.size())
      found.push_back(file + ", line " + std::to_string(i + 1) + ": " + std::to_string(cells.size()) +
                      " cells for " + std::to_string(columns.size()) + " columns");
    cells.resize(columns.size());
    lines.push_back(std::move(cells));
  }
}

Cell Sheet::cell(std::size_t line, std::string_view name) {
  const auto column = std::ranges::find(columns, name, &Column::name);
  if (column != columns.end()) {
    column->read = true;
    return Cell(lines[line][column - columns.begin()], &unreadable);
  }
  if (line == 0) found.push_back(file + " has no column \"" + std::string(name) + "\"");
  return Cell();
}

std::vector<std::string_view> Sheet::unread() const {
  std::vector<std::string_view> names;
  for (const auto& column : columns)
    if (!column.read) names.push_back(column.name);
  return names;
}

std::vector<std::string> Sheet::faults() const {
  std::vector<std::string> all = found;
  for (const auto cell : unreadable) {
    const std::string_view before(text.data(), cell.data() - text.data());
    const auto line = std::ranges::count(before, '\n') + 1;
    const auto column = std::ranges::count(before.substr(before.rfind('\n') + 1), '\t');
    all.push_back(file + ", line " + std::to_string(line) + ", column " + std::string(columns[column].name) +
                  ": cannot read \"" + std::string(cell) + "\"");
  }
  return all;
}
