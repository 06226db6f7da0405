#pragma once

#include <algorithm>
#include <charconv>
#include <limits>
#include <map>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "game/core/Sheet.h"

// A row type is a struct whose members name their columns:
//
//   struct BuildingInfo : Row {
//     static constexpr auto TABLE = "building";
//     int id = column("id");
//     Listed<int> productId = column("productId");
//   };
//
// and everybody finds its rows so:
//
//   const BuildingInfo* farm = table<BuildingInfo>().find(2);
//   for (const BuildingInfo& building : table<BuildingInfo>()) …
//
// Rows come by their keys, wherever they stand in the file. Where its order counts, the row type says so:
//   static constexpr bool AS_IN_FILE = true;

// One record while it is read.
struct TableLine {
  Sheet& sheet;
  std::size_t number;
};

// Where the members of a row find their cells. A row made by hand has empty ones, and a copy keeps
// the values, not the line they came from.
class Row {
 public:
  Row() = default;
  Row(const TableLine& line) : line(&line) {}
  Row(const Row&) {}
  Row& operator=(const Row&) { return *this; }

 protected:
  Cell column(std::string_view name) const { return line ? line->sheet.cell(line->number, name) : Cell(); }

  // Columns numbered from 1: columns("level", 3) are level1, level2 and level3.
  template <class Value = std::string>
  Listed<Value> columns(const std::string& name, int count) const {
    Listed<Value> values;
    for (int i = 1; i <= count; ++i) values.push_back(column(name + std::to_string(i)));
    return values;
  }

  // Members that several row types share stand in a row type of their own.
  template <class Part>
  Part part() const {
    return line ? Part{*line} : Part{};
  }

 private:
  const TableLine* line = nullptr;
};

// All rows of a table. A key is a number or a text, and 5 finds "5".
template <class RowType>
class Table {
 public:
  Table();

  const RowType* find(std::string_view key) const;  // null: there is no such row, as the log says once
  const RowType* find(int key) const {
    const RowType* row = ifAny(key);
    return row ? row : find(std::to_string(key));
  }
  // The same for one that need not be there, such as the level after the player's own.
  const RowType* ifAny(int key) const {
    const auto place = numbers.find(key);
    return place == numbers.end() ? nullptr : &rows[place->second];
  }

  auto begin() const { return rows.begin(); }
  auto end() const { return rows.end(); }
  std::size_t size() const { return rows.size(); }
  const RowType& operator[](std::size_t place) const { return rows[place]; }  // an empty row behind the last
  const RowType& highest() const { return rows[top]; }  // of all keys, wherever it stands

  const std::vector<std::string>& faults() const { return found; }  // what is wrong with the file
  bool isMissing() const { return missing; }                        // there is no file

 private:
  Listed<RowType> rows;
  std::map<std::string, std::size_t, std::less<>> places;
  std::unordered_map<int, std::size_t> numbers;  // the same for keys that are one: a fight asks for thousands
  std::size_t top = 0;
  std::vector<std::string> found;
  bool missing = false;
};

// The one table of this row type, read when it is first asked for.
template <class RowType>
const Table<RowType>& table();

// Reads every table that anything in this program asks for. Says what is wrong, a line for each fault, and
// first which files are missing: without the rest the game can go on.
struct TableFaults {
  std::string missing, others;
};
TableFaults checkTables();

struct ReadTable {
  const std::vector<std::string>& faults;
  bool isMissing;
};
bool checkAtStart(ReadTable (*read)());

// A table is checked because somebody asks for it: nobody lists them.
template <class RowType>
const bool CHECKED_AT_START = checkAtStart([] {
  return ReadTable{table<RowType>().faults(), table<RowType>().isMissing()};
});

template <class RowType>
const Table<RowType>& table() {
  static_cast<void>(&CHECKED_AT_START<RowType>);
  static const Table<RowType> rows;
  return rows;
}

// Says once for each column that the row type has no member for it.
void traceUnread(const Sheet& sheet, const char* rowType);
void traceMissing(std::string_view table, std::string_view key);  // likewise; on any thread

template <class RowType>
Table<RowType>::Table() {
  Sheet sheet(RowType::TABLE);
  if constexpr (!requires { RowType::AS_IN_FILE; }) sheet.sort();
  rows.reserve(sheet.size());
  for (std::size_t i = 0; i < sheet.size(); ++i) {
    const TableLine line{sheet, i};
    const auto [place, isNew] = places.try_emplace(std::string(sheet.key(i)), rows.size());
    if (isNew)
      rows.push_back(RowType{line});
    else
      rows.at(place->second) = RowType{line};  // the later record wins
  }
  int most = std::numeric_limits<int>::min();
  for (const auto& [key, place] : places) {
    int number = 0;
    std::from_chars(key.data(), key.data() + key.size(), number);
    if (std::to_string(number) != key) continue;
    numbers[number] = place;
    if (number >= most) top = place;
    most = std::max(most, number);
  }
  traceUnread(sheet, typeid(RowType).name());
  found = sheet.faults();
  missing = sheet.isMissing();
}

template <class RowType>
const RowType* Table<RowType>::find(std::string_view key) const {
  const auto place = places.find(key);
  if (place != places.end()) return &rows[place->second];
  if (key != "0") traceMissing(RowType::TABLE, key);
  return nullptr;
}
