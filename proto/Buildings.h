#pragma once

// BuildingResMsg.itemId: what a building yields
namespace Building {
enum { Coin = 1, Anima = 2, Merit = 3, BookFragments = 4, StrengthenStones = 5 };
}
