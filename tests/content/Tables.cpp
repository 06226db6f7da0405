/*
 * Runs rules over the cells of the content tables and collects what breaks them. A table is loaded
 * when first asked for and then kept, and so is the set of its keys. Rules on a column go through
 * each(), which gives them the cell and a way to complain that already knows table, row and
 * column. A rule that needs a second column counts the rows itself. faults() joins these
 * complaints with those of the loaded sheets, so it should be asked last.
 */
#include "tests/content/Tables.h"

#include <algorithm>

#include "game/core/Split.h"

// Takes runs of digits only, as text: "12.5%" gives "12" and "5", and a minus sign is left out.
std::vector<std::string> numbersIn(const std::string& text) {
  std::vector<std::string> numbers;
  constexpr auto DIGITS = "0123456789";
  for (auto begin = text.find_first_of(DIGITS), end = begin; begin != text.npos;
       begin = text.find_first_of(DIGITS, end)) {
    // A number at the very end of the text has nothing after it; npos then becomes the text's
    // size.
    end = std::min(text.find_first_not_of(DIGITS, begin), text.size());
    numbers.push_back(text.substr(begin, end - begin));
  }
  return numbers;
}

// The place is written table/key/column, as in vip/3/moneyTreeNum, and the first row with that key
// counts. A full stop at the end is dropped so that the cell can be quoted in the middle of a
// sentence. Any other number of parts, or an unknown key, gives an empty text.
std::string Tables::quoted(const std::string& place) {
  const std::vector<std::string_view> parts = split(place, '/');
  if (parts.size() != 3) return "";
  Sheet& lines = sheet(std::string(parts[0]));
  for (std::size_t i = 0; i < lines.size(); ++i) {
    if (lines.key(i) != parts[1]) continue;
    std::string text = lines.cell(i, parts[2]);
    constexpr std::string_view STOP = "。";
    if (text.ends_with(STOP)) text.resize(text.size() - STOP.size());
    return text;
  }
  return "";
}

Sheet& Tables::sheet(const std::string& table) {
  // An empty pointer marks a table not loaded yet. As the Sheet lives behind it, references that
  // callers hold stay good while further tables are loaded.
  auto& sheet = sheets[table];
  if (!sheet) sheet = std::make_unique<Sheet>(table);
  return *sheet;
}

std::vector<std::string> Tables::faults() const {
  std::vector<std::string> all = found;
  for (const auto& [name, sheet] : sheets) std::ranges::copy(sheet->faults(), std::back_inserter(all));
  return all;
}

const std::set<std::string>& Tables::keys(const std::string& table) {
  // Only the first call for a table fills the set, so a key that is there twice is reported once,
  // however many rules ask.
  const auto [known, isNew] = keysOf.try_emplace(table);
  if (!isNew) return known->second;
  Sheet& lines = sheet(table);
  for (std::size_t i = 0; i < lines.size(); ++i)
    if (!known->second.emplace(lines.key(i)).second)
      fault(table, i, ": the key " + std::string(lines.key(i)) + " is there twice");
  return known->second;
}

void Tables::each(const std::string& table, const std::string& column,
                  const std::function<void(Cell, const Complain&)>& rule) {
  Sheet& lines = sheet(table);
  // The complaint refers to i and to the caller's names, so a rule must use it before it returns
  // and not keep it.
  for (std::size_t i = 0; i < lines.size(); ++i)
    rule(lines.cell(i, column),
         [&](const std::string& what) { fault(table, i, ", column " + column + ": " + what); });
}

void Tables::fault(const std::string& table, std::size_t line, const std::string& what) {
  fault("tables/" + table + ".tsv, line " + std::to_string(line + 2) + what);
}

void Tables::keepWord(const std::string& table, const std::string& sentence,
                      const std::vector<std::string>& columns) {
  Sheet& lines = sheet(table);
  std::size_t line = 0;
  each(table, sentence, [&](Cell cell, const Complain& complain) {
    // Compared as text, and one fitting column is enough: "30" is kept by a cell "30" but not by
    // "30.0". A sentence without numbers passes.
    for (const std::string& number : numbersIn(cell))
      if (std::ranges::none_of(columns, [&](const std::string& column) {
            return std::string(lines.cell(line, column)) == number;
          }))
        complain("says " + number + ", but no number keeps that");
    ++line;
  });
}

void Tables::refer(const std::string& table, const std::string& column, const std::string& target) {
  const auto& known = keys(target);
  each(table, column, [&](Cell cell, const Complain& complain) {
    // 0 means that nothing is referred to, so it needs no row.
    for (const std::string& key : Listed<std::string>(cell))
      if (key != "0" && !known.contains(key)) complain(key + " has no row in " + target);
  });
}

void Tables::referToItems(const std::string& table, const std::string& column) {
  const auto& known = keys("heroUpItem");
  each(table, column, [&](Cell cell, const Complain& complain) {
    const std::vector<ItemCount> items = cell;
    // A cell that can't be read gives no items, just like an empty one, so only "" and "{}" may
    // come out empty.
    if (items.empty() && std::string(cell) != "" && std::string(cell) != "{}") complain("unreadable items");
    for (const auto& [id, count] : items)
      if (!known.contains(std::to_string(id)) || count < 1)
        complain(std::to_string(count) + " of item " + std::to_string(id));
  });
}

void Tables::equallyLong(const std::string& table, const std::vector<std::string>& columns) {
  Sheet& lines = sheet(table);
  std::size_t line = 0;
  // The first column sets the length for the others, so the list of columns must not be empty.
  each(table, columns.front(), [&](Cell first, const Complain& complain) {
    const std::size_t length = Listed<std::string>(first).size();
    for (const auto& column : columns)
      if (Listed<std::string>(lines.cell(line, column)).size() != length)
        complain(std::to_string(length) + " elements, but another number in " + column);
    ++line;
  });
}

void Tables::has(const std::string& table, int key) {
  if (!keys(table).contains(std::to_string(key)))
    fault("tables/" + table + ".tsv has no row " + std::to_string(key));
}

void Tables::shareOut(const std::string& table, const std::string& column, const std::string& target) {
  refer(table, column, target);
  // Shared by all rows, so a key is reported if it comes again in the same cell or in a later one.
  // Together with the last loop this means that each row of the target is named exactly once.
  std::set<std::string> named;
  each(table, column, [&](Cell cell, const Complain& complain) {
    for (const std::string& key : Listed<std::string>(cell))
      if (!named.insert(key).second) complain(key + " is there twice");
  });
  for (const std::string& key : keys(target))
    if (!named.contains(key)) fault("tables/" + table + ".tsv: no " + column + " names " + key);
}

void Tables::rising(const std::string& table, const std::string& column) {
  // Carried from row to row, and equal numbers may follow each other. After a drop the lower
  // number counts: 1, 5, 3, 4 is reported once, at 3.
  int last = 0;
  each(table, column, [&](Cell cell, const Complain& complain) {
    for (const int number : Listed<int>(cell)) {
      if (number < last) complain(std::to_string(number) + " after " + std::to_string(last));
      last = number;
    }
  });
}

void Tables::filled(const std::string& table, const std::string& column) {
  each(table, column, [](Cell cell, const Complain& complain) {
    if (std::string(cell).empty()) complain("nothing there");
  });
}

void Tables::distinct(const std::string& table, const std::string& column) {
  // Cells are compared as text, and two empty ones count as the same.
  std::set<std::string> known;
  each(table, column, [&](Cell cell, const Complain& complain) {
    if (!known.insert(cell).second) complain(std::string(cell) + " is there twice");
  });
}

std::set<std::string> Tables::values(const std::string& table, const std::string& column) {
  std::set<std::string> all;
  each(table, column, [&](Cell cell, const Complain&) { all.insert(cell); });
  return all;
}
