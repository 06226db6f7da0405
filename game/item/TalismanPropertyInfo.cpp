#include "game/core/Table.h"

struct TalismanPropertyInfo : Row {
  static constexpr auto TABLE = "protectItemAttribute";
  std::string id = column("id");
};

template const Table<TalismanPropertyInfo>& table();  // no screen asks for it yet
