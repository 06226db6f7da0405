#include <cstdio>

#include "tools/compose/Score.h"

// compose SCORES OUT: plays every score of the table SCORES into an MP3 in the folder OUT.
int main(int count, char** words) {
  if (count != 3) {
    std::fputs("compose SCORES OUT\n", stderr);
    return 2;
  }
  try {
    const std::filesystem::path out = words[2];
    create_directories(out);
    for (const auto& [name, sound] : compose(readRows(words[1]))) save(sound, out / (name + ".mp3"));
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
