#include "game/core/Table.h"

#include <cxxabi.h>

#include <cstdlib>

#include "engine/platform/Log.h"

void traceUnread(const Sheet& sheet, const char* rowType) {
  if (sheet.size() == 0) return;
  char* name = abi::__cxa_demangle(rowType, nullptr, nullptr, nullptr);
  for (const auto column : sheet.unread())
    trace("数据解析：静态数据类" + std::string(name) + "中缺少表字段：" + std::string(column));
  std::free(name);
}

void traceMissing(std::string_view table, std::string_view key) {
  trace(std::string(table) + " has no row " + std::string(key));
}
