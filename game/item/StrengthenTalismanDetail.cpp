/*
 * Fills the panel of one talisman: its face and name, then four rows, each with a bonus and the
 * gems it takes. show() writes all rows anew, and runs again when the server tells of this
 * talisman.
 */
#include "game/item/StrengthenTalismanDetail.h"

#include "game/item/ItemDetails.h"
#include "game/item/ItemFace.h"
#include "game/item/ItemModel.h"

StrengthenTalismanDetail::StrengthenTalismanDetail(const ItemVo& item) : View(UI_NAME) {
  // Keeps the number rather than the item, which may have changed by the time of the tap.
  btn_xiangqianbsbutton.onTap([id = item.signalId] { embedGems(model<ItemModel>().getItem(id)); });
  show(item);
  on<UpdateTalismanTip>([this, id = item.signalId](const UpdateTalismanTip& changed) {
    const ItemVo* now = model<ItemModel>().getItem(id);
    // The event comes for other talismans too, and this one may have left the player meanwhile.
    if (changed.signalId == id && now) show(*now);
  });
}

void StrengthenTalismanDetail::show(const ItemVo& item) {
  con_4.removeChildren();
  con_4.add<ItemFace>(item);
  showName(lb_talisman_name, item);
  const TalismanVo* state = model<ItemModel>().talismans.find(item.signalId);
  for (int row = 0; row < ROWS; ++row) {
    // Rows without a bonus are written too, with null, so that old text and gems go away. All are
    // blank while the state is not known.
    const bool isThere = state && row < std::ssize(state->bonuses);
    write(row, isThere ? &state->bonuses[static_cast<size_t>(row)] : nullptr);
  }
}

// A colour that is not needed has a grey gem.
void StrengthenTalismanDetail::write(int row, const TalismanBonus* bonus) {
  constexpr uint32_t ACTIVE = 0x41F015, INACTIVE = 0x999999;
  const uint32_t color = bonus && bonus->isActive ? ACTIVE : INACTIVE;
  const std::string number = std::to_string(row + 1);
  const auto tell = [&](const std::string& name, const std::string& text) {
    Label& label = element<Label>((name + number).c_str());
    label.text(text);
    label.color(color);
  };
  tell("lb_property", bonus ? getGemstonePropertyName(bonus->type) + " +" + valueOf(*bonus) : "");

  struct Colour {
    const char* name;
    int TalismanBonus::*count;
  };
  // Grey pictures are numbered through all rows: row 1 has img_hui4 to img_hui6, in the order of
  // the list below.
  int grey = row * 3;
  for (const Colour& each : {Colour{"zi", &TalismanBonus::purple}, Colour{"cheng", &TalismanBonus::orange},
                             Colour{"lan", &TalismanBonus::blue}}) {
    const int count = bonus ? bonus->*each.count : 0;
    tell(std::string("lb_") + each.name, bonus ? std::to_string(count) : "");
    // A count above 0 shows the coloured picture, 0 the grey one; without a bonus neither shows.
    element<Node>((std::string("img_") + each.name + number).c_str()).visible(count > 0);
    element<Node>(("img_hui" + std::to_string(++grey)).c_str()).visible(bonus && count == 0);
  }
}
