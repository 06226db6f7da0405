#include "game/core/Table.h"

struct KIVBuyInfo : Row {
  static constexpr auto TABLE = "kivbuyInfo";
  int id = column("id");
};

template const Table<KIVBuyInfo>& table();  // no screen asks for it yet
