#pragma once

// What the money tree gives for so many exchanges: later ones cost more gold, and bring a few coins more.
inline int coinsOfTree(int exchanges, int gold, int level) {
  return static_cast<int>(exchanges * (8500 + 250 * level) +
                          (10000 + 250 * level) * (gold / 5.0 - exchanges) * 0.05);
}
