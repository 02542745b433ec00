// pack-levels LEVELS PACKS packs the levels for the game. The build runs it, see
// assets/levels/CMakeLists.txt.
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
