/*
 * Collects the readers of tables that register before main(), runs them to join the faults of
 * their tables, and traces unread columns and missing rows.
 */
#include "game/core/Table.h"

#include <cxxabi.h>

#include <cstdlib>

#include "engine/platform/Log.h"

namespace {

using Read = ReadTable (*)();

std::vector<Read>& checked() {
  // A static inside the function is built at the first call, so registrations from other files
  // find it ready in whatever order they run.
  static std::vector<Read> tables;  // which ask to be in it before main() begins
  return tables;
}

}  // namespace

bool checkAtStart(Read read) {
  checked().push_back(read);
  return true;
}

TableFaults checkTables() {
  TableFaults all;
  for (const Read read : checked()) {
    const ReadTable table = read();
    for (const std::string& fault : table.faults)
      (table.isMissing ? all.missing : all.others) += fault + "\n";
  }
  return all;
}

void traceUnread(const Sheet& sheet, const char* rowType) {
  if (sheet.size() == 0) return;
  // The demangler allocates the name with malloc, so it is freed here.
  char* name = abi::__cxa_demangle(rowType, nullptr, nullptr, nullptr);
  for (const auto column : sheet.unread())
    trace("数据解析：静态数据类" + std::string(name) + "中缺少表字段：" + std::string(column));
  std::free(name);
}

void traceMissing(std::string_view table, std::string_view key) {
  traceOnce(std::string(table) + " has no row " + std::string(key));
}
