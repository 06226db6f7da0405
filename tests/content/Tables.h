#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/core/Sheet.h"

std::vector<std::string> numbersIn(const std::string& text);

// The tables as they stand in their files, for rules that look for faults in them. A fault names the
// file, the line and the column.
class Tables {
 public:
  // Takes what is wrong with the cell that it is called for.
  using Complain = std::function<void(const std::string& what)>;

  // Calls the rule for the cell of this column in every line.
  void each(const std::string& table, const std::string& column,
            const std::function<void(Cell, const Complain&)>& rule);

  // Each number that a sentence in this column names stands in one of the others of its line.
  void keepWord(const std::string& table, const std::string& sentence,
                const std::vector<std::string>& columns);

  // What stands at hero/9/heroName, without a full stop; empty: nothing.
  std::string quoted(const std::string& place);

  // Every key that a list in this column names has a row in the target; 0 and an empty cell name none.
  void refer(const std::string& table, const std::string& column, const std::string& target);
  // The same for items with their counts.
  void referToItems(const std::string& table, const std::string& column);
  // The lists in these columns are equally long, line by line.
  void equallyLong(const std::string& table, const std::vector<std::string>& columns);
  void has(const std::string& table, int key);
  // The lists in this column name every row of the target, each once.
  void shareOut(const std::string& table, const std::string& column, const std::string& target);
  // From the first line to the last, and in a list from left to right, the numbers never fall.
  void rising(const std::string& table, const std::string& column);
  void filled(const std::string& table, const std::string& column);
  void distinct(const std::string& table, const std::string& column);

  Sheet& sheet(const std::string& table);
  const std::set<std::string>& keys(const std::string& table);  // complains of those that are there twice
  std::set<std::string> values(const std::string& table, const std::string& column);
  std::vector<std::string> faults() const;
  void fault(const std::string& what) { found.push_back(what); }
  void fault(const std::string& table, std::size_t line, const std::string& what);

 private:
  std::map<std::string, std::unique_ptr<Sheet>> sheets;
  std::map<std::string, std::set<std::string>> keysOf;
  std::vector<std::string> found;
};
