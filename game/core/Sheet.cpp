/*
 * Turns the text of a tab-separated table into rows of views that point into `text` instead of
 * copying it, so that string must stay as it is once the constructor is done. The constructor
 * takes the first of the files that readEach() gives and uses the last only to learn the key's
 * name, then moves the key column to the front, in the header and in each row alike. Lookups mark
 * their column as read and pass on the list of unreadable cells, whose line and column faults()
 * works out from where they lie in the text.
 */
#include "game/core/Sheet.h"

#include <algorithm>
#include <charconv>
#include <set>
#include <tuple>

#include "engine/platform/Files.h"
#include "game/core/Split.h"

namespace {

std::vector<std::string_view> linesOf(std::string_view text) {
  constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";
  // Left in place, the mark would become part of the first column's name, and no lookup would find
  // that column.
  if (text.starts_with(BYTE_ORDER_MARK)) text.remove_prefix(BYTE_ORDER_MARK.size());
  auto lines = split(text, '\n');
  for (std::string_view& line : lines)
    if (line.ends_with('\r')) line.remove_suffix(1);
  return lines;
}

// Spreadsheets put a cell with a comma or a quotation mark into marks, and write those inside twice.
void unquote(std::string_view& cell, std::string& text) {
  if (cell.size() < 2 || cell.front() != '"' || cell.back() != '"') return;
  const std::size_t begin = cell.data() - text.data(), last = begin + cell.size() - 1;
  std::size_t end = begin;
  // Works in place, as the result is never longer: "5"" x" becomes 5" x. Writing stays behind
  // reading, and a doubled mark is written once and its twin skipped. No tab or line end is
  // touched, so faults() can still count them.
  for (std::size_t i = begin + 1; i < last; ++i) {
    text[end++] = text[i];
    if (text[i] == '"') ++i;
  }
  cell = std::string_view(text).substr(begin, end - begin);
}

std::vector<std::string_view> columnsOf(std::string_view text) {
  const auto lines = linesOf(text.substr(0, text.find('\n')));
  return lines.empty() ? std::vector<std::string_view>() : split(lines.front(), '\t');
}

bool tellsRowsApart(const std::vector<std::string_view>& records, std::size_t column) {
  std::set<std::string_view> values;
  // Fails at the first row that repeats a value or is too short to have the column.
  return std::all_of(records.begin() + 1, records.end(), [&](std::string_view record) {
    const auto cells = split(record, '\t');
    return column < cells.size() && values.insert(cells[column]).second;
  });
}

// A newer table may have its key anywhere, or call it otherwise: then it is what the own one doesn't know,
// and another in each row.
std::size_t placeOfKey(const std::vector<std::string_view>& records,
                       const std::vector<std::string_view>& own) {
  const auto columns = split(records.front(), '\t');
  const auto key = std::ranges::find(columns, own.front());
  if (key != columns.end()) return key - columns.begin();
  // With own columns id and name, a newer header of name and code gives 1, if code differs in each
  // row.
  for (std::size_t i = 0; i < columns.size(); ++i)
    if (!std::ranges::count(own, columns[i]) && tellsRowsApart(records, i)) return i;
  return 0;
}

void putFirst(auto& cells, std::size_t place) {
  // Place 2 turns a b c d into c a b d: the others keep their order.
  std::rotate(cells.begin(), cells.begin() + place, cells.begin() + place + 1);
}

}  // namespace

Sheet::Sheet(std::string_view name) : file("tables/" + std::string(name) + ".tsv") {
  std::vector<std::string> all = readEach(file);
  if (all.empty()) {
    missing = true;
    found.push_back(file + " is missing");
    return;
  }
  text = all.front();
  auto records = linesOf(text);
  if (records.empty() || records.front().empty()) {
    missing = true;  // as good as
    found.push_back(file + " is empty");
    return;
  }
  if (records.back().empty())
    records.pop_back();
  else  // the last line ends too, unless the file has been cut
    found.push_back(file + ", line " + std::to_string(records.size()) + ": breaks off");
  const auto names = columnsOf(text);
  for (const auto column : names) columns.push_back({column});
  const auto own = columnsOf(all.back());
  ownKey = own.empty() ? "" : own.front();
  const std::size_t key = own.empty() ? 0 : placeOfKey(records, own);
  putFirst(columns, key);
  for (std::size_t i = 1; i < records.size(); ++i) {
    auto cells = split(records[i], '\t');
    if (cells.size() != columns.size())
      found.push_back(file + ", line " + std::to_string(i + 1) + ": " + std::to_string(cells.size()) +
                      " cells for " + std::to_string(columns.size()) + " columns");
    for (std::string_view& cell : cells) unquote(cell, text);
    // Before the key is moved: in a row shorter than the key's place, putFirst() would run past
    // the end. Surplus cells are dropped, so each one left has a column.
    cells.resize(columns.size());
    putFirst(cells, key);
    lines.push_back(std::move(cells));
  }
}

void Sheet::sort() {
  // False sorts before true, so keys that are numbers throughout come first: 2, 10, then 3b, for
  // which reading stops at the b.
  const auto rank = [](const auto& line) {
    const std::string_view key = line.front();
    int number = 0;
    const auto end = std::from_chars(key.data(), key.data() + key.size(), number).ptr;
    return std::tuple(end != key.data() + key.size(), number, key);
  };
  if (!std::ranges::is_sorted(lines, {}, rank)) std::ranges::stable_sort(lines, {}, rank);
}

Cell Sheet::cell(std::size_t line, std::string_view name) {
  auto column = std::ranges::find(columns, name, &Column::name);
  // A newer table may have renamed its key; the old name still leads to the first column, where
  // the constructor put it.
  if (column == columns.end() && name == ownKey) column = columns.begin();
  if (column != columns.end()) {
    column->read = true;
    return Cell(lines[line][column - columns.begin()], &unreadable);
  }
  // Noted for the first row only, or a column that is missing would be reported once for each row.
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
  // Read from the text again, since `columns` has the key moved to the front and the tabs are
  // counted in the file's order.
  const auto names = columnsOf(text);
  auto cells = unreadable;
  std::ranges::sort(cells, {}, &std::string_view::data);  // as they stand there
  for (const auto cell : cells) {
    const std::string_view before(text.data(), cell.data() - text.data());
    const auto line = std::ranges::count(before, '\n') + 1;
    const auto column = std::ranges::count(before.substr(before.rfind('\n') + 1), '\t');
    all.push_back(file + ", line " + std::to_string(line) + ", column " + std::string(names[column]) +
                  ": cannot read \"" + std::string(cell) + "\"");
  }
  return all;
}
