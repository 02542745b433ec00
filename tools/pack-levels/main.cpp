// Converts the level files in the folder LEVELS to the files that the game reads, and writes them to the
// folder PACKS. The build runs this program, see assets/levels/CMakeLists.txt.
#include <cstdio>
#include <exception>

#include "tools/pack-levels/level_packer.h"

int main(int count, char** words) {
  if (count != 3) {
    std::fputs("Usage: pack-levels LEVELS PACKS\n", stderr);
    return 2;
  }
  try {
    pack_levels::PackLevels(words[1], words[2]);
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    return 1;
  }
}
