#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/core/Cell.h"

// The text of one table, assets/tables/<name>.tsv. The first line names the columns, every other line
// is a record, a tab stands between two cells, and the first column is the key. What a spreadsheet puts
// around that, such as Windows' line ends, doesn't count. Whatever is missing is 0 or empty.
class Sheet {
 public:
  explicit Sheet(std::string_view name);
  Sheet(const Sheet&) = delete;
  Sheet& operator=(const Sheet&) = delete;

  void sort();  // by the keys: first numbers, then texts
  std::size_t size() const { return lines.size(); }
  Cell cell(std::size_t line, std::string_view column);
  std::string_view key(std::size_t line) const { return lines[line].front(); }

  std::vector<std::string_view> unread() const;  // columns that nobody has asked for
  bool isMissing() const { return missing; }     // the whole file
  std::vector<std::string> faults() const;       // also numbers and lists that could not be read

 private:
  struct Column {
    std::string_view name;
    bool read = false;
  };

  std::string text;
  std::string file;
  std::string ownKey;  // what the table that the game was built with calls its first column
  std::vector<Column> columns;
  std::vector<std::vector<std::string_view>> lines;
  std::vector<std::string_view> unreadable;
  std::vector<std::string> found;
  bool missing = false;
};
